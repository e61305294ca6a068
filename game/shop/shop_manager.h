// Runs a purchase: asks the server whether it would deliver, has the store take the payment, and sends the receipt.
// Only after the server has delivered is the purchase confirmed in the store. An interrupted purchase is finished
// later, from the home screen.
#pragma once
#include "engine/base/signal.h"
#include "game/core/feature_manager.h"
#include "game/shop/iap_manager.h"
#include "game/shop/shop_responses.h"

// How a purchase ended.
struct PurchaseResult {
  enum class Ending {
    Delivered,
    Unsettled,  // paid, but the server's answer is missing: the receipt can be sent again
    Failed,     // nothing was paid
    Refused,    // the player has read the reason
  };
  Ending End = Ending::Refused;
  Contents Goods = {};
  IAPManager::Purchase Open = {};
  IAPManager::FailureReason Reason = IAPManager::FailureReason::None;
};

class ShopManager : public FeatureManager {
 public:
  Signal<> OnUpdatePurchaseHistoires;
  ::Buyer Buyer() const;  // what the shop's rules need to know of the player
  bool MustTellAge() const;

  Task<PurchaseResult> Purchase(int shopId);
  Task<PurchaseResult> RetrySendReceipt(IAPManager::Purchase purchase);
  Task<PurchaseResult> RequestPurchaseForAds(int shopId);  // after a whole advertisement
  bool HasPendingReceipts() const;                         // of interrupted purchases
  // Finishes the first interrupted purchase and returns the name of its product; null when there is none.
  Task<std::optional<std::string>> CheckPendingProduct();

  Task<bool> GetPurchaseHistory(Caller by = Caller::Player);  // loads the whole history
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
  std::set<std::string>
      _refused;      // transactions whose receipts the server has refused; tried again after the next login
  int _running = 0;  // number of running purchases
};
