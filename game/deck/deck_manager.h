// The player's teams. Screens change them here; they are saved when the player leaves the screen, or has made no change
// for a moment: a program may end at any time.
#pragma once
#include "engine/base/signal.h"
#include "game/core/feature_manager.h"
#include "game/deck/lineup.h"
#include "game/master/misc_enums.h"
#include "game/net/call.h"

using UserDeckPtr = std::shared_ptr<UserDeckModel>;

class DeckManager : public FeatureManager {
 public:
  // As many as the player may have. Those that were never saved start with the leader of the first one.
  const std::vector<UserDeckPtr>& Decks();
  UserDeckPtr GetDeck(int deckId);  // or null
  Lineup LineupOf(const UserDeckModel& deck) const;
  Lineup LineupOf(int deckId);  // nobody when there is none

  void ChangeLineup(int deckId, const Lineup& lineup);
  void ChangeName(int deckId, std::string name);
  // One team serves a league.
  void SetLeagueType(int deckId, MiscEnums::LeagueType league);
  int GetDeckIdForLeague(MiscEnums::LeagueType league);  // the first team, when none was chosen

  // Saves what has changed since the last time. False when the server refuses, of which the player has been told.
  Task<bool> RequestUpdateDeck(int flags = 0);
  // Before the title or the end forgets them: what can still be saved, without a word.
  Task<> SaveAtLast(int flags = Silent);

  Task<> LoadUserData() override;
  void Merge(const UserResponse& news) override;
  void Reset() override { _soon.End(), _isChanged = _isRefused = false, _saving = 0, _pause = 0; }

 private:
  bool IsSaving() const { return _saving > 0; }
  void Changed();
  Task<> SaveAfter(float seconds);
  Only _soon;
  bool _isChanged = false;
  bool _isRefused = false;  // by the server, as they are: then its own teams count
  int _saving = 0;
  float _pause = 0;  // after the last try, when it failed
};
