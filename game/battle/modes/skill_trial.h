// Plays a skill or an overdrive over and over in a fight in which nothing else happens, for those who write scenes:
// --open InGame:5040, and a skill from the right with -5040.
#pragma once
#include "game/battle/fight/battle.h"
#include "game/battle/show/battle_mode.h"

class SkillTrial : public BattleMode {
 public:
  Task<> Initialize() override;

 protected:
  void FirstShown() override;

 private:
  int _side = 0;
  bool _isOverdrive = false;
};
