// The calls to the server for quest battles.
#pragma once
#include "game/battle/data/battle_result_model.h"
#include "game/battle/data/battle_start_model.h"

class BattleManager : public Manager {
 public:
  using Started = std::shared_ptr<const BattleStartModel>;

  // Pays for the battle. Returns what the battle screen is to be given, or null after telling the player why not.
  Task<Started> StartBattle(BattleStartModel start);
  // With all cards of a team, without help and without items.
  Task<Started> StartBattle(int episodeId, std::shared_ptr<UserDeckModel> deck);
  Task<Started> RetryBattle(BattleStartModel start);  // the same once more, without the items

  Task<bool> Forfeit();  // the battle is lost, unless it is continued
  bool CanContinueEpisode(int episodeId) const;
  Task<bool> RequestContinue(int episodeId);
  // Nothing when the server could not be told.
  Task<std::optional<BattleResultModel>> EndBattle(BattleStartModel start, BattleResultStatus status,
                                                   std::vector<int> missionIds, std::vector<int> secretMissionIds);
};
