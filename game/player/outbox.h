// Choices of the player that the server does not know yet: the newest value of each kind. It is stored on this device
// until the server has answered, so it outlives a lost connection and the end of the program.
#pragma once
#include <limits>
#include <string>

#include "game/core/feature_manager.h"
#include "game/net/call.h"

// A kind of choice. Its constant stands beside the manager that puts its values here, and in the list of outbox.cpp.
struct OutboxEntry {
  std::string_view Name;  // of its file; must never change, as a value may wait there
  Call<UserResponse> Save;
  void (*Restore)(const Params& value);  // writes it into the player's record
};
extern const OutboxEntry TeamsEntry;

class Outbox : public FeatureManager {
 public:
  // Replaces an older value. It is sent after two quiet seconds, and again until the server has answered.
  void Put(const OutboxEntry& what, const Params& value);
  bool Holds(const OutboxEntry& what) const;
  bool HasToDeliver() const;  // a value that is lost when the program ends, because the disk is full
  // Sends all waiting values without dialogs, and returns after a few seconds at the latest. Needs a session.
  Task<> Flush();
  // Sends waiting teams: after the player has formed them, and before a match, whose opponent gets them from the
  // server. After a failure the player tries again or returns to the title.
  Task<> SendTeams();
  bool HasFormedTeam() const { return _hasFormedTeam; }  // since the login
  // Drops all waiting values. False when there was none.
  bool Forget();

  Task<> LoadUserData(Caller) override;
  void Merge(const UserResponse&) override;
  void Reset() override;

 private:
  Task<> KeepSending();
  Task<> FlushTimeout();
  Task<> SendAll();
  Task<> SendOne(OutboxEntry what, Caller by);
  Task<int> Deliver(OutboxEntry what, Caller by);  // gives the status of a refusal, or Success
  Task<> AskToSendAgain(int status);

  static constexpr double Never = std::numeric_limits<double>::infinity();
  TaskSlot _loop;
  double _next = Never;  // when the loop sends
  int _sending = 0;      // one value at a time, so that an older one never overtakes a newer one
  bool _hasFormedTeam = false;
};
