// Buys: from the question whether the server would deliver, through the store's payment, to the goods. The server gives
// them for a receipt, each once, and only then is the purchase closed in the store. Whatever is cut off in between goes
// on later, from the home screen.
#pragma once
#include "engine/base/signal.h"
#include "game/core/feature_manager.h"
#include "game/shop/iap_manager.h"
#include "game/shop/shop_responses.h"

// How a purchase ended.
struct PurchaseResult {
  enum class Ending {
    Delivered,
    Unsettled,  // paid, and the server did not say whether it has delivered: the receipt can be sent again
    Failed,     // nothing was paid
    Refused,    // the player has read why
  };
  Ending End = Ending::Refused;
  Contents Goods = {};
  IAPManager::Purchase Open = {};
  IAPManager::FailureReason Reason = IAPManager::FailureReason::None;
};

class ShopManager : public FeatureManager {
 public:
  Signal<> OnUpdatePurchaseHistoires;
  ::Buyer Buyer() const;  // the player, as the rules of the shop see them
  bool MustTellAge() const;

  Task<PurchaseResult> Purchase(int shopId);
  Task<PurchaseResult> RetrySendReceipt(IAPManager::Purchase purchase);
  Task<PurchaseResult> RequestPurchaseForAds(int shopId);  // once an advertisement was watched to its end
  bool HasPendingReceipts() const;                         // of purchases that were cut off
  // Settles the first purchase that was cut off, and gives the name of its product; nothing when there is none.
  Task<std::optional<std::string>> CheckPendingProduct();

  Task<bool> GetPurchaseHistory(Caller by = Caller::Player);  // all of it
  Task<bool> UpdateAgeLimit(ShopEnums::PurchaseAgeLimitType type);
  Task<Answer<ShopStoneHistoryResponse>> GetStoneHistory(int lastEntryNum);

  Task<> LoadUserData(Caller) override;
  void Reset() override;

 private:
  Task<PurchaseResult> SendReceipt(IAPManager::Purchase purchase);
  Task<PurchaseResult> Settle(IAPManager::Purchase purchase, Answer<ShopPurchaseResponse> answer);
  Task<> Cancel(IAPManager::Purchase purchase);
  void AddPurchaseHistories(const std::vector<UserPurchaseHistoryModel>& news);

  std::map<int, UserPurchaseHistoryModel> _histories;
  std::set<std::string> _refused;  // receipts that the server does not want; asked again after the next login
  int _running = 0;                // purchases under way
};
