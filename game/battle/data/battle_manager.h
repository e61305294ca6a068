// What the player asks of the server about quest battles.
#pragma once
#include "game/battle/data/battle_result_model.h"
#include "game/battle/data/battle_start_model.h"

class BattleManager : public Manager {
 public:
  // Pays for the battle and hands it over to the battle screen. Of a failure the player has been told.
  Task<bool> StartBattle(BattleStartModel start);
  // All cards of a team, without help and without items.
  Task<bool> StartBattle(int episodeId, std::shared_ptr<UserDeckModel> deck);
  Task<bool> RetryBattle(BattleStartModel start);  // the same once more, without the items

  Task<bool> Forfeit();  // the battle is lost, unless it is continued
  bool CanContinueEpisode() const;
  Task<bool> RequestContinue();
  // Nothing when it could not be told to the server.
  Task<std::optional<BattleResultModel>> EndBattle(BattleResultStatus status, std::vector<int> missionIds,
                                                   std::vector<int> secretMissionIds);
  void Reset() override { _start = {}; }

 private:
  BattleStartModel _start;
};
