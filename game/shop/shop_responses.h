// The answers of the shop's calls.
#pragma once
#include "game/player/user_login_bonus_model.h"
#include "game/rewards/present_manager.h"
#include "game/shop/shop_rules.h"

struct ShopPurchaseResponse : UserResponse {
  RECORD_OF(UserResponse, (std::vector<UserPurchaseHistoryModel>, PurchaseHistories, "purchaseHistories"),
            (std::vector<std::shared_ptr<UserLoginBonusModel>>, UserLoginBonuses, "userLoginBonuses"),
            (::Presents, Presents, "presents"))  // the delivered goods
};

struct ShopGetUserDataResponse : UserResponse {
  RECORD_OF(UserResponse, (std::vector<UserPurchaseHistoryModel>, PurchaseHistories, "purchaseHistories"))
};

// A purchase that is paid but not delivered.
struct PendingPurchase {
  RECORD((std::string, ShopId, "shopId"), (int, Amount, "amount"), (std::string, Receipt, "receipt"))
};

// An entry of the history of gems.
struct UserGemTransaction {
  RECORD((std::string, Action, "act"), (int, Amount, "cnt"), (std::string, Reason, "rsn"),
         (std::int64_t, CreatedAt, "cat"),  // unix seconds
         (int, EntryNum, "etn"))            // the next page starts after this number
  bool IsPaid() const { return Action == "Purchase" || Action == "PaidSpend"; }
};

struct ShopStoneHistoryResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (std::vector<UserGemTransaction>, GemTransactions, "gemTransactions"))
};
