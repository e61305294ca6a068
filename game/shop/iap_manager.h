// The platform's store: it takes money in a window of its own and signs a receipt. A purchase stays open there until
// the game has said that it was delivered, so that nothing is lost when the program ends in between.
//
// This one is for machines without such a store. It charges nobody and keeps its open purchases in a file; a platform
// that has a real one Provides it.
#pragma once
#include <string>
#include <vector>

#include "engine/base/record.h"
#include "engine/scene/app.h"

class IAPManager : public Manager {
 public:
  enum class FailureReason {
    None,
    Error,
    SystemError,
    NotInitialized,
    InvalidProductId,
    NetworkUnavailable,
    UserCanceled,
    PurchasingUnavailable,
    NotSupported,
    LimitedDuration,
    TokenExpired,
    PrepareApi,
    MaintenanceApi,
    Unknown,
    WaitsForApproval,  // somebody else still has to agree; then it is among the pending ones
  };
  struct Product {
    std::string Id, Name;
    int Price = 0;  // yen
  };
  struct Purchase {
    std::string TransactionId, ProductId, Receipt;
  };
  struct Payment {
    FailureReason Failure = FailureReason::None;
    Purchase Bought = {};  // when it has not failed
  };

  virtual void InitializePurchasing(std::vector<Product> products);
  virtual Task<Payment> BuyConsumable(std::string productId);
  virtual std::vector<Purchase> GetPendingProducts();  // paid and not confirmed, the oldest first
  virtual void ConfirmPendingPurchase(const std::string& transactionId);

  static constexpr int SecondsToApprove = 20, DaysToRefund = 3;

 private:
  std::vector<Product> _products;
};
const char* ToString(IAPManager::FailureReason reason);
