// A match against the computer, which plays a resident's team: three rounds, each between a fighter of both sides. In
// the A league the player's own fighters know what to do.
#pragma once
#include "game/battle/fight/ai.h"
#include "game/battle/show/battle_mode.h"
#include "game/pvp/pvp_battle_start_model.h"

class LocalPvpController : public BattleMode {
 public:
  Task<> Initialize() override;

 protected:
  void FirstShown() override { Run(Play()); }

 private:
  Task<> Play();
  Task<> Surrender();
  std::vector<std::string> Winners() const;

  AIController _enemy{1, 1}, _self{0, 2};
  std::shared_ptr<const PvpBattleStartModel> _match;
  bool _isAuto = false, _hasQuestion = false, _wantsOut = false, _hasRetired = false;
};
