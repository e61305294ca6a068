// The exchange shops as the player finds them.
#pragma once
#include "game/collection/user_exchange_model.h"
#include "game/core/feature_manager.h"
#include "game/master/shop_rows.h"

class ExchangeManager : public FeatureManager {
 public:
  std::vector<UserExchangeModel> Exchanges;

  Task<bool> AddCardFrame(ExchangeShopProductModel product);  // more room for cards

  Task<> LoadUserData() override;
  void Merge(const UserResponse& news) override;
  void Reset() override { Exchanges.clear(); }
};
