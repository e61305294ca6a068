// What the player asks of the server about the leagues and the battleship. The player's records of them lie with the
// player (UserInfoModel); each result brings them up to date.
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

  // Places in both leagues, not older than five minutes or than the last match. Nothing for who has never played, or
  // when it failed.
  Task<std::optional<PvpGetCurrentRankingsResponse>> GetCurrentRanking();
  // Nothing when they fail, of which the player has been told, unless the game asks by itself.
  Task<std::optional<PvpTopResponse>> GetTop(MiscEnums::LeagueType league, Caller by = Caller::Player);
  Task<std::optional<PvpPreviousSeasonResponse>> GetPreviousSeason(MiscEnums::LeagueType league);

  // What a match has brought: one against a resident, of which the server hears here, or one against a player, of which
  // it knows from both. `winners`: by round.
  Task<std::optional<PvpGetBattleResultResponse>> GetResult(PvpBattleStartModel match,
                                                            std::vector<std::string> winners);
  // Settles a match that was left before its end, or that the line has cut. Nothing when there was none.
  Task<std::optional<PvpGetBattleResultResponse>> RequestResumeEndBattle();

  Task<std::optional<PvpTopResponse>> RequestBattleShipTop(int battleShipId, Caller by = Caller::Player);
  Task<int> RequestBattleShipRank(int battleShipId);  // below 1: none
  Task<bool> RequestSetBattleShipDeck(int deckId);
  Task<int> RequestSyncBattleShip();  // the place in an event that has ended, from 0; below 0: there is nothing to tell

  void Reset() override { _rankings.reset(); }

 private:
  void UpdateRecords(const PvpGetBattleResultResponse& result);
  std::optional<PvpGetCurrentRankingsResponse> _rankings;
  double _rankingsFrom = 0;
};
