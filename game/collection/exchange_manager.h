// The exchange shops as the player finds them.
#pragma once
#include "game/collection/user_exchange_model.h"
#include "game/core/feature_manager.h"

class ExchangeManager : public FeatureManager {
 public:
  std::vector<UserExchangeModel> Exchanges;

  Task<> LoadUserData() override;
  void Merge(const UserResponse& news) override;
  void Reset() override { Exchanges.clear(); }
};
