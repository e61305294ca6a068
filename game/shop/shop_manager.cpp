#include "game/shop/shop_manager.h"

#include <algorithm>

#include "engine/base/counted.h"
#include "engine/device/device.h"
#include "game/core/attribution_analyzer.h"
#include "game/gui/dialogs.h"
#include "game/net/api_client.h"
#include "game/player/banner_manager.h"
#include "game/player/user_info_model.h"
#include "game/player/user_manager.h"
#include "game/quest/quest_manager.h"
#include "game/rewards/login_bonus_manager.h"
#include "game/shop/shop_errors.h"

using Ending = PurchaseResult::Ending;
using FailureReason = IAPManager::FailureReason;

namespace {

constexpr Call<UserResponse> PreCheckPurchase{"shop", "preCheckPurchase", ShopErrors, Quiet};
constexpr Call<ShopPurchaseResponse> PurchaseCall{"shop", "purchase", ShopErrors, Quiet | AnyStatus},
    PendingCall{"shop", "pending", ShopErrors, Quiet | AnyStatus}, AdsCall{"shop", "ads", ShopErrors};

// Whether the shop has refused the purchase for a reason. Other errors may be temporary.
bool IsRefusal(int status) { return std::ranges::find(ShopErrors, status, &ErrorRow::Status) != std::end(ShopErrors); }

const ShopModel* ProductOf(const IAPManager::Purchase& purchase) {
  return ShopMap.Find(std::atoi(purchase.ProductId.c_str()));
}

Contents GoodsIn(const ShopPurchaseResponse& answer) {
  Contents goods;
  for (const auto& present : answer.Presents) goods.push_back(ContentOf(*present));
  return goods;
}

// After a crash during a purchase, the crash report lists the steps before it.
void Note(const char* step) { App::Get<CrashLog>().Add(step); }

void Track(const ShopModel* shop, const std::string& transactionId) {
  if (shop) AttributionAnalyzer::TrackPurchaseEvent(shop->AttributionEventToken, shop->PurchasePrice, transactionId);
}

}  // namespace

Buyer ShopManager::Buyer() const {
  const UserInfoModel& info = *App::Get<UserManager>().GetUser().Info;
  ::Buyer buyer{.Level = info.Level(),
                .QuestSeries = LatestQuestSeries(App::Get<QuestManager>().Records()),
                .TutorialCompleteDate = info.TutorialCompleteDate(),
                .Bought = _histories};
  for (const auto& bonus : App::Get<LoginBonusManager>().GetBonuses()) buyer.LoginBonuses.insert(bonus->LoginBonusId);
  return buyer;
}

bool ShopManager::MustTellAge() const {
  return NeedUpdateAgeLimit(App::Get<UserManager>().GetUser().Info->PurchaseLimit);
}

// Registers the products that cost money with the store.
Task<> ShopManager::LoadUserData(Caller) {
  std::vector<IAPManager::Product> products;
  for (const ShopModel& shop : ShopMap) {
    if (shop.PurchaseAds == 0) products.push_back({std::to_string(shop.ShopId), shop.ShopName, shop.PurchasePrice});
  }
  Note("InitializeIAPManager");
  App::Get<IAPManager>().InitializePurchasing(std::move(products));
  co_return;
}

void ShopManager::Reset() {
  _histories.clear();
  _refused.clear();
}

Task<PurchaseResult> ShopManager::Purchase(int shopId) {
  const Counted running(_running);
  const int status = (co_await Send(PreCheckPurchase, {{"shopId", shopId}})).Status;
  if (status == Status::OverLimitCount) {  // the shop does not show this limit elsewhere
    co_await Tell("購入制限エラー",
                  "お客様の購入制限を超えております。\nお支払いには、毎月1日に5,000円ぶんが届き、\n"
                  "10,000円ぶんまでためられます。\n16歳未満のお客様は、月5,000円までです。");
    co_return {};
  }
  if (IsRefusal(status)) {
    co_await ShowError(status, ShopErrors);
    co_return {};
  }
  if (status != Status::Success) {
    const auto reason = status == Status::OverLimitedDuration          ? FailureReason::LimitedDuration
                        : status == Status::PrepareServicesInAmazonApi ? FailureReason::PrepareApi
                                                                       : FailureReason::Error;
    co_return {.End = Ending::Failed, .Reason = reason};
  }
  Note("ShopManager BuyConsumable");
  auto& store = App::Get<IAPManager>();
  const IAPManager::Payment payment = co_await store.BuyConsumable(std::to_string(shopId));
  if (payment.Failure != FailureReason::None) co_return {.End = Ending::Failed, .Reason = payment.Failure};
  co_return co_await SendReceipt(payment.Bought);
}

Task<PurchaseResult> ShopManager::RetrySendReceipt(IAPManager::Purchase purchase) {
  const Counted running(_running);
  Note("ShopManager RetrySendReceipt");
  co_return co_await SendReceipt(std::move(purchase));
}

Task<PurchaseResult> ShopManager::SendReceipt(IAPManager::Purchase purchase) {
  Note("ShopManager SendReceipt");
  const auto answer =
      co_await Send(PurchaseCall, {{"shopId", purchase.ProductId}, {"amount", 1}, {"receipt", purchase.Receipt}});
  const PurchaseResult result = co_await Settle(purchase, answer);
  if (result.End == Ending::Delivered) {
    AddPurchaseHistories(answer->PurchaseHistories);
    App::Get<BannerManager>().UpdateBannerStatusPerPurchase();
  }
  co_return result;
}

// AlreadyReceived counts as a success: the receipt had arrived, and only its answer was lost.
Task<PurchaseResult> ShopManager::Settle(IAPManager::Purchase purchase, Answer<ShopPurchaseResponse> answer) {
  if (IsRefusal(answer.Status)) {
    co_await ShowError(answer.Status, ShopErrors);
    co_return {};
  }
  const bool isSettled = answer.Status == Status::Success || answer.Status == Status::AlreadyReceived;
  if (!isSettled || !answer.Data) co_return {.End = Ending::Unsettled, .Open = std::move(purchase)};
  App::Get<IAPManager>().ConfirmPendingPurchase(purchase.TransactionId);
  Track(ProductOf(purchase), purchase.TransactionId);
  for (const auto& pass : answer->UserLoginBonuses) App::Get<LoginBonusManager>().AddUserLoginBonus(pass);
  co_return {.End = Ending::Delivered, .Goods = GoodsIn(*answer)};
}

// Ends a purchase that cannot be delivered, and tells the player.
Task<> ShopManager::Cancel(IAPManager::Purchase purchase) {
  App::Get<IAPManager>().ConfirmPendingPurchase(purchase.TransactionId);
  const ShopModel* shop = ProductOf(purchase);
  co_await Tell("購入の取り消し", Format("「{0}」は購入制限を超えるため、\n取り消されました。代金はいただきません。",
                                         shop ? shop->ShopName : ""));
}

// False while a purchase is running, which sends its receipt itself.
bool ShopManager::HasPendingReceipts() const {
  return _running == 0 && std::ranges::any_of(App::Get<IAPManager>().GetPendingProducts(), [&](const auto& purchase) {
           return !_refused.contains(purchase.TransactionId);
         });
}

// Sends the receipts one at a time. After a refused one it goes on with the next.
Task<std::optional<std::string>> ShopManager::CheckPendingProduct() {
  if (!HasPendingReceipts()) co_return std::nullopt;
  const Counted running(_running);
  Note("CheckPendingProduct");
  for (const IAPManager::Purchase& purchase : App::Get<IAPManager>().GetPendingProducts()) {
    if (_refused.contains(purchase.TransactionId)) continue;
    const std::vector<PendingPurchase> one = {{purchase.ProductId, 1, purchase.Receipt}};
    const auto answer = co_await Send(PendingCall, {{"purchases", ToJson(one)}});
    if (answer.Status ==
        Status::OverLimitCount) {  // the player has used up the limit before this purchase was approved
      co_await Cancel(purchase);
      continue;
    }
    const PurchaseResult result = co_await Settle(purchase, answer);
    if (result.End == Ending::Refused) _refused.insert(purchase.TransactionId);
    if (result.End == Ending::Unsettled) co_return std::nullopt;  // tried again when the home screen opens
    if (result.End != Ending::Delivered) continue;
    const ShopModel* shop = ProductOf(purchase);
    co_return shop ? shop->ShopName : "";
  }
  co_return std::nullopt;
}

Task<PurchaseResult> ShopManager::RequestPurchaseForAds(int shopId) {
  const auto answer =
      co_await Send(AdsCall, {{"shopId", shopId}, {"amount", 1}, {"receipt", R"({"TransactionID":"ads"})"}});
  if (!answer) co_return {};
  Track(ShopMap.Find(shopId), "mock");
  AddPurchaseHistories(answer->PurchaseHistories);
  co_return {.End = Ending::Delivered, .Goods = GoodsIn(*answer)};
}

Task<bool> ShopManager::GetPurchaseHistory(Caller by) {
  const auto answer = co_await Send(Call<ShopGetUserDataResponse>{"shop", "getUserData", ShopErrors, 0, by});
  if (!answer) co_return false;
  _histories.clear();
  AddPurchaseHistories(answer->PurchaseHistories);
  co_return true;
}

void ShopManager::AddPurchaseHistories(const std::vector<UserPurchaseHistoryModel>& news) {
  for (const UserPurchaseHistoryModel& one : news) _histories[one.ShopId] = one;
  OnUpdatePurchaseHistoires.Raise();
}

Task<bool> ShopManager::UpdateAgeLimit(ShopEnums::PurchaseAgeLimitType type) {
  co_return bool(co_await Send(Call<UserResponse>{"shop", "updateAgeLimit", ShopErrors}, {{"limitType", int(type)}}));
}

Task<Answer<ShopStoneHistoryResponse>> ShopManager::GetStoneHistory(int lastEntryNum) {
  return Send(Call<ShopStoneHistoryResponse>{"shop", "stoneHistory", ShopErrors}, {{"lastEntryNum", lastEntryNum}});
}
