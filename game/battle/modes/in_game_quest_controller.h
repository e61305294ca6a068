// A quest: the waves of an episode against the player's cards, one after another.
#pragma once
#include "engine/base/task.h"
#include "engine/scene/parts.h"
#include "game/battle/data/battle_start_model.h"
#include "game/battle/fight/ai.h"

class InGameScene;

class InGameQuestController : public Node {
 public:
  Task<> Initialize();  // gets ready what is to be fought; its screen is still covered

 protected:
  void FirstShown() override;

 private:
  InGameScene& Scene() const;
  Task<BattleStartModel> Model();
  Task<> Play();
  Task<> Menu();
  void SetAuto(bool isAuto);

  AIController _enemy{1, 1}, _self{0, 2};
  BattleStartModel _model;
  Order _order = Order::None;
  bool _isAuto = false, _hasBattle = false, _hasMenu = false;
};
