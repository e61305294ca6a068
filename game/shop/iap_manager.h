// The platform's store: takes the payment in a popup of its own and signs a receipt. A purchase stays pending until the
// game confirms its delivery, so that nothing is lost when the program ends in between.
//
// This class is for platforms without a store: it costs no money and keeps the pending purchases in a file. A platform
// with a store derives from it and registers its class with Provide.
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
    WaitsForApproval,  // for instance of a parent; once approved, it is among the pending purchases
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
    Purchase Bought = {};  // set when Failure is None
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
