// How far the player has come with each login bonus.
#pragma once
#include "engine/scene/app.h"
#include "game/core/diff.h"
#include "game/rewards/user_login_bonus_model.h"

class LoginBonusManager : public Manager {
 public:
  Held<UserLoginBonusModel> UserLoginBonuses;
  void Reset() override { UserLoginBonuses.reset(); }
};
