// For developers: repeats a skill or an overdrive in a fight without other attacks. `--open InGame:5040`; -5040 uses it
// from the right. F3 opens the tools; while they are open, one plays by hand against the computer.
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
