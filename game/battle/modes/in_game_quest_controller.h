// A quest: the waves of an episode against the player's cards, one after another.
#pragma once
#include "game/battle/data/battle_start_model.h"
#include "game/battle/fight/ai.h"
#include "game/battle/show/battle_mode.h"

class InGameQuestController : public BattleMode {
 public:
  Task<> Initialize() override;

 protected:
  void FirstShown() override;

 private:
  Task<BattleStartModel> Model();
  Task<> Play();
  Task<> Menu();
  void SetAuto(bool isAuto);

  AIController _enemy{1, 1}, _self{0, 2};
  BattleStartModel _model;
  Order _order = Order::None;
  bool _isAuto = false, _hasBattle = false, _hasMenu = false;
};
