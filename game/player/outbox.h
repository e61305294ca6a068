// What the player has chosen and the server has yet to learn: of each kind the newest value. It lies in this device's
// save store until the server has answered, so neither a broken line nor the end of the program loses it.
#pragma once
#include "game/core/feature_manager.h"
#include "game/net/call.h"

enum class Outgoing { Teams, Settings, AutoApproval };  // each has its call in outbox.cpp

class Outbox : public FeatureManager {
 public:
  // Takes the place of an older value. It is sent after two quiet seconds, and again until the server has answered.
  void Put(Outgoing what, const Params& value);
  // Then what is held here is newer than any answer.
  bool Holds(Outgoing what) const;
  // Sends at once whatever waits. False when something still does.
  Task<bool> Flush(int flags = 0);
  Task<> LoadUserData(int) override;

 private:
  Task<> SendSoon();
  Task<> SendAll(int flags);
  TaskSlot _soon, _sending;
};
