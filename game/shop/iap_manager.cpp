#include "game/shop/iap_manager.h"

#include <algorithm>

#include "engine/device/random.h"
#include "engine/device/store.h"
#include "game/core/server_timer.h"
#include "game/core/settings.h"
#include "game/gui/payment_popup.h"
#include "game/net/login.h"
#include "game/shop/store_receipt.h"

namespace {

struct Transaction {
  RECORD((std::string, Id, "id"), (std::string, ProductId, "product"), (std::int64_t, BegunAt, "begunAt"),
         (bool, WaitsForApproval, "waits"), (std::string, UserId, "user"))
};
using Transactions = std::vector<Transaction>;

struct Ledger : Store {
  Ledger() : Store("purchases") {}
  Transactions Open() const {
    const auto text = Find("open");
    return text ? FromMessagePack<Transactions>(*text).value_or(Transactions()) : Transactions();
  }
  bool Keep(const Transactions& open) { return SetText("open", ToMessagePack(open)); }
};

std::string Buyer() { return App::Get<AuthManager>().Store().UserId(); }
std::int64_t Now() { return App::Get<ServerTimer>().GetServerTimeNowUnixTime(); }

IAPManager::Purchase PurchaseOf(const Transaction& one) {
  return {one.Id, one.ProductId,
          SignReceipt({.TransactionId = one.Id, .ProductId = one.ProductId}, Settings().Plain().StoreSecret)};
}

constexpr const char* Reasons[] = {"None",
                                   "Error",
                                   "SystemError",
                                   "NotInitialized",
                                   "InvalidProductId",
                                   "NetworkUnavailable",
                                   "UserCanceled",
                                   "PurchasingUnavailable",
                                   "NotSupported",
                                   "LimitedDuration",
                                   "TokenExpired",
                                   "PrepareApi",
                                   "MaintenanceApi",
                                   "Unknown",
                                   "WaitsForApproval"};
static_assert(std::size(Reasons) == std::size_t(IAPManager::FailureReason::WaitsForApproval) + 1);

}  // namespace

const char* ToString(IAPManager::FailureReason reason) { return Reasons[int(reason)]; }

void IAPManager::InitializePurchasing(std::vector<Product> products) { _products = std::move(products); }

Task<IAPManager::Payment> IAPManager::BuyConsumable(std::string productId) {
  if (_products.empty() || Settings().Plain().StoreSecret.empty()) co_return {FailureReason::NotInitialized};
  const auto product = std::ranges::find(_products, productId, &Product::Id);
  if (product == _products.end()) co_return {FailureReason::InvalidProductId};
  const auto answer = co_await Open<PaymentPopup>(product->Name, product->Price);
  if (!answer) co_return {FailureReason::UserCanceled};
  const bool isPaid = *answer == PaymentPopup::Choice::Pay;
  auto& ledger = App::Get<Ledger>();
  const Transactions before = ledger.Open();
  Transactions open = before;
  open.push_back(
      {.Id = RandomUuid(), .ProductId = productId, .BegunAt = Now(), .WaitsForApproval = !isPaid, .UserId = Buyer()});
  if (!ledger.Keep(open)) {  // without a record of the purchase nothing is paid
    ledger.Keep(before);
    co_return {FailureReason::Error};
  }
  if (!isPaid) co_return {FailureReason::WaitsForApproval};
  co_return {.Bought = PurchaseOf(open.back())};
}

// Leaves out purchases of other accounts on this device. A purchase that is not delivered within some days is refunded.
std::vector<IAPManager::Purchase> IAPManager::GetPendingProducts() {
  constexpr std::int64_t patience = DaysToRefund * 24 * 60 * 60;
  auto& ledger = App::Get<Ledger>();
  Transactions open = ledger.Open();
  if (std::erase_if(open, [](const Transaction& one) { return one.BegunAt + patience < Now(); }) > 0) ledger.Keep(open);
  std::vector<Purchase> pending;
  for (const Transaction& one : open) {
    if (!one.UserId.empty() && one.UserId != Buyer()) continue;
    if (!one.WaitsForApproval || one.BegunAt + SecondsToApprove <= Now()) pending.push_back(PurchaseOf(one));
  }
  return pending;
}

void IAPManager::ConfirmPendingPurchase(const std::string& transactionId) {
  auto& ledger = App::Get<Ledger>();
  Transactions open = ledger.Open();
  std::erase_if(open, [&](const Transaction& one) { return one.Id == transactionId; });
  ledger.Keep(open);
}
