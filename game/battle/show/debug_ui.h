// Tools for developers: shows what both fighters do and the damage, and has switches to change the fight.
#pragma once
#include "engine/ui/gauge.h"
#include "engine/ui/text.h"
#include "engine/ui/toggle.h"
#include "game/battle/build/battle_builder.h"

class DebugUI : public Node {
  PARTS(Many<Text>, info)  // by side

 public:
  PARTS(Toggle, noDamage, stopEnemy)
  PARTS(Slider, pace, gauge, place)
  PARTS(Button, win, lose, draw, save, restore, reset)

  void AfterStep(const Battle& battle, const BattleLooks& looks);

 private:
  struct DisplayInfo {
    std::string Motion;
    int TotalDamage = 0;  // of a chain of hits
    bool IsChainOver = false;
  };
  void Hear(const Battle& battle, const BattleLooks& looks, const Event& event);
  std::array<DisplayInfo, 2> _shown;
};
