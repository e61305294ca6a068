// The calls of the leagues and the battleship event. Each result updates the player's records of them, which are part
// of UserInfoModel.
#pragma once
#include "game/core/feature_manager.h"
#include "game/player/pvp_records.h"
#include "game/pvp/pvp_battle_start_model.h"
#include "game/pvp/pvp_responses.h"

struct LeagueRankModel;

class PvpManager : public FeatureManager {
 public:
  const UserLeagueModel* GetUserLeagueBy(MiscEnums::LeagueType league) const;  // null: not played yet
  const LeagueRankModel& GetCurrentLeagueRank(MiscEnums::LeagueType league) const;

  // The player's places in both leagues, cached for five minutes or until the next match. Nothing before the first
  // match, or when the call failed.
  Task<std::optional<PvpGetCurrentRankingsResponse>> GetCurrentRanking();
  // Both return nothing when the call failed. The player has been told, unless the game asked by itself.
  Task<std::optional<PvpTopResponse>> GetTop(MiscEnums::LeagueType league, Caller by = Caller::Player);
  Task<std::optional<PvpPreviousSeasonResponse>> GetPreviousSeason(MiscEnums::LeagueType league);

  // Fetches the result of a match. `winners`, by round, tells the server how a match against a resident ended. It knows
  // the result of a match between players already.
  Task<std::optional<PvpGetBattleResultResponse>> GetResult(PvpBattleStartModel match,
                                                            std::vector<std::string> winners);
  // Ends a match that the player left or that a lost connection broke off. Nothing when there was none, or it does not
  // count.
  Task<std::optional<PvpGetBattleResultResponse>> RequestResumeEndBattle();

  Task<std::optional<PvpTopResponse>> RequestBattleShipTop(int battleShipId, Caller by = Caller::Player);
  Task<int> RequestBattleShipRank(int battleShipId);  // below 1: none
  Task<bool> RequestSetBattleShipDeck(int deckId);
  Task<int> RequestSyncBattleShip();  // the place in an ended event, from 0; below 0: no news

  void Reset() override { _rankings.reset(); }

 private:
  void UpdateRecords(const PvpGetBattleResultResponse& result);
  std::optional<PvpGetCurrentRankingsResponse> _rankings;
  double _rankingsFrom = 0;
};
