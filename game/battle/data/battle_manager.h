// What the player asks of the server about quest battles.
#pragma once
#include "game/battle/data/battle_result_model.h"
#include "game/battle/data/battle_start_model.h"

class BattleManager : public Manager {
 public:
  // Pays for the battle and hands it over to the battle screen. Of a failure the player has been told.
  Task<bool> StartBattle(int episodeId, std::shared_ptr<UserDeckModel> deck);
  Task<bool> RetryBattle();  // the same once more
  // Nothing when it could not be told to the server.
  Task<std::optional<BattleResultModel>> EndBattle(BattleResultStatus status, std::vector<int> missionIds);
  void Reset() override { _start = {}, _deck.reset(); }

 private:
  BattleStartModel _start;
  std::shared_ptr<UserDeckModel> _deck;
};
