// The player's teams. Screens change them here.
#pragma once
#include "game/core/feature_manager.h"
#include "game/deck/lineup.h"
#include "game/enums/misc_enums.h"
#include "game/net/call.h"

using UserDeckPtr = std::shared_ptr<UserDeckModel>;

class DeckManager : public FeatureManager {
 public:
  // All teams that the player may have. One that was never saved has only the leader of the first team.
  const std::vector<UserDeckPtr>& Decks();
  UserDeckPtr GetDeck(int deckId);  // or null
  Lineup LineupOf(const UserDeckModel& deck) const;
  Lineup LineupOf(int deckId);  // without members when there is no such team

  void ChangeLineup(int deckId, const Lineup& lineup);
  void ChangeName(int deckId, std::string name);
  // Makes this the team for the league, in place of the one before.
  void SetLeagueType(int deckId, MiscEnums::LeagueType league);
  int GetDeckIdForLeague(MiscEnums::LeagueType league);    // the first team, when none was chosen
  void Restore(const std::vector<UserDeckModel>& chosen);  // teams that the server does not know yet

  Task<> LoadUserData(Caller by) override;

 private:
  void Changed();
};
