// The player's teams. Screens change them here.
#pragma once
#include "game/core/feature_manager.h"
#include "game/deck/lineup.h"
#include "game/enums/misc_enums.h"
#include "game/net/call.h"

using UserDeckPtr = std::shared_ptr<UserDeckModel>;

class DeckManager : public FeatureManager {
 public:
  // As many as the player may have. Those that were never saved start with the leader of the first one.
  const std::vector<UserDeckPtr>& Decks();
  UserDeckPtr GetDeck(int deckId);  // or null
  Lineup LineupOf(const UserDeckModel& deck) const;
  Lineup LineupOf(int deckId);  // without members when there is no such team

  void ChangeLineup(int deckId, const Lineup& lineup);
  void ChangeName(int deckId, std::string name);
  // One team serves a league.
  void SetLeagueType(int deckId, MiscEnums::LeagueType league);
  int GetDeckIdForLeague(MiscEnums::LeagueType league);    // the first team, when none was chosen
  void Restore(const std::vector<UserDeckModel>& chosen);  // what the server has yet to learn

  Task<> LoadUserData(Caller by) override;

 private:
  void Changed();
};
