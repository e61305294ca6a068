// The exchange shops as the player finds them.
#pragma once
#include "engine/scene/app.h"
#include "game/collection/user_exchange_model.h"

class ExchangeManager : public Manager {
 public:
  std::vector<UserExchangeModel> Exchanges;
  void Reset() override { Exchanges.clear(); }
};
