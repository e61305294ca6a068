// A match against another player: three rounds of one against one, on two machines that run the same battle.
#pragma once
#include "game/battle/fight/ai.h"
#include "game/battle/show/battle_mode.h"
#include "game/battle/show/modes/in_game_network_controller.h"
#include "game/gui/loading.h"
#include "game/pvp/pvp_battle_start_model.h"

class InGamePvpController : public BattleMode {
 public:
  Task<> Initialize() override;

 protected:
  void FirstShown() override { Run(Play()); }

 private:
  Task<> Play();
  Task<> Meet();  // until both machines are ready
  Task<> Fight();
  Task<> Part();  // until the opponent or the server is lost
  void Report(const std::vector<std::string>& winners);
  Task<> ShowResult(std::vector<std::string> winners);  // as the server has it, once both players have reported
  std::optional<Input> Next(const Battle& battle);
  void ShowWaiting(bool isWaiting);
  Room::Loss Missed() const;  // None once the battle is decided
  std::vector<std::string> Winners() const;

  std::shared_ptr<const PvpBattleStartModel> _match;
  std::shared_ptr<Room> _room;
  InGameNetworkController* _network = nullptr;
  std::optional<AIController> _auto;  // plays for the player in the A league
  std::optional<ApiLoading> _lamps;
  int _standing = 0;  // turns without a step
  double _since = 0;  // when it was opened
};
