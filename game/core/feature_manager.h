// The base of all managers with data of the signed-in player. They are called in the order of the list in
// game/flow/user_data.cpp.
#pragma once
#include "engine/scene/app.h"
#include "game/core/caller.h"

struct UserResponse;

class FeatureManager : public Manager {
 public:
  // Called after each login, and by the game itself when a new day begins. Data without which the game cannot go on are
  // requested with SendNeeded.
  virtual Task<> LoadUserData(Caller) { co_return; }
  // Updates the data from the answer to any call.
  virtual void Merge(const UserResponse&) {}
};
