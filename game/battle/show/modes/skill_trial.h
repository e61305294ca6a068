// Plays a skill or an overdrive over and over in a fight in which nothing else happens, for those who write scenes:
// --open InGame:5040, and a skill from the right with -5040. F3 opens the tools; as long as they are open the fight is
// theirs: one plays by hand against the computer.
#pragma once
#include "game/battle/fight/ai.h"
#include "game/battle/show/battle_mode.h"
#include "game/battle/show/debug_ui.h"

class SkillTrial : public BattleMode {
  PARTS(DebugUI, tools)

 public:
  Task<> Initialize() override;

 protected:
  void FirstShown() override;

 private:
  std::optional<Input> Next(const Battle& battle);
  void BindTools();
  int _side = 0;
  bool _isOverdrive = false;
  AIController _enemy{1, 1};
  std::shared_ptr<BattleStart> _start;
  BattleLooks _looks;
  std::optional<Battle> _first, _saved;
};
