// The base of every manager that holds something of the signed-in player. The list in flow/user_data.cpp calls them, in
// its order.
#pragma once
#include "engine/scene/app.h"
#include "game/core/caller.h"

struct UserResponse;

class FeatureManager : public Manager {
 public:
  // After each login by the player, and by the game itself when a new day begins. What the game cannot do without is
  // asked for with SendNeeded.
  virtual Task<> LoadUserData(Caller) { co_return; }
  // Takes over what an answer to any call tells of the player.
  virtual void Merge(const UserResponse&) {}
};
