// The calls of the leagues and the battleship. The player's records are part of UserInfoModel; each result updates
// them.
#pragma once
#include "game/core/feature_manager.h"
#include "game/player/pvp_records.h"
#include "game/pvp/pvp_battle_start_model.h"
#include "game/pvp/pvp_responses.h"

struct LeagueRankModel;

class PvpManager : public FeatureManager {
 public:
  const UserLeagueModel* GetUserLeagueBy(MiscEnums::LeagueType league) const;  // null: never played
  const LeagueRankModel& GetCurrentLeagueRank(MiscEnums::LeagueType league) const;

  // Returns the places in both leagues, not older than five minutes or than the last match. Nothing when the player has
  // never played, or when the call fails.
  Task<std::optional<PvpGetCurrentRankingsResponse>> GetCurrentRanking();
  // Nothing when the call fails. The player has been told then, unless the game made the call by itself.
  Task<std::optional<PvpTopResponse>> GetTop(MiscEnums::LeagueType league, Caller by = Caller::Player);
  Task<std::optional<PvpPreviousSeasonResponse>> GetPreviousSeason(MiscEnums::LeagueType league);

  // Returns the rewards and records of a match. The server gets the result of a match against a resident from this
  // call, and that of a match against a player from its room. `winners`: by round.
  Task<std::optional<PvpGetBattleResultResponse>> GetResult(PvpBattleStartModel match,
                                                            std::vector<std::string> winners);
  // Settles a match that was left or lost its connection. Nothing when there was none.
  Task<std::optional<PvpGetBattleResultResponse>> RequestResumeEndBattle();

  Task<std::optional<PvpTopResponse>> RequestBattleShipTop(int battleShipId, Caller by = Caller::Player);
  Task<int> RequestBattleShipRank(int battleShipId);  // below 1: none
  Task<bool> RequestSetBattleShipDeck(int deckId);
  // The place in an event that has ended, from 0; below 0: there is nothing to tell. Asks the server once for each
  // event that the player has taken part in.
  Task<int> RequestSyncBattleShip();

  void Reset() override { _rankings.reset(), _syncedShip = 0; }

 private:
  void UpdateRecords(const PvpGetBattleResultResponse& result);
  std::optional<PvpGetCurrentRankingsResponse> _rankings;
  double _rankingsFrom = 0;
  int _syncedShip = 0;
};
