// The base of every manager that holds something of the signed-in player. The list in flow/user_data.cpp calls them, in
// its order.
#pragma once
#include "engine/scene/app.h"

struct UserResponse;

class FeatureManager : public Manager {
 public:
  // After each login, and by itself when a new day begins: its calls have these flags. A manager that the game cannot
  // do without asks with SendNeeded.
  virtual Task<> LoadUserData(int) { co_return; }
  // Takes over what an answer to any call tells of the player.
  virtual void Merge(const UserResponse&) {}
};
