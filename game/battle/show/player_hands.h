// What the player's fingers and keys want from the fighter: one command for each step.
#pragma once
#include "game/battle/fight/battle.h"
#include "game/battle/show/tap_area.h"

class PlayerHands {
 public:
  // A button of the screen, or its key. It waits until the fighter can obey it.
  void Push(const Battle& battle, CmdType button);
  void Flick(CmdType direction) { _flicked = direction; }  // by a key
  CmdType Next(const Battle& battle, TapArea& leftArea, TapArea& rightArea);

 private:
  CmdType Wanted(const Battle& battle, TapArea& leftArea, TapArea& rightArea);
  CmdType Pushed(const Battle& battle);
  CmdType _flicked = CmdType::None, _pushed = CmdType::None;
  CmdType _last = CmdType::None;     // of the step before
  int _patience = 0, _onTheWay = 0;  // steps that it still waits; that the one before may take to the fighter
};
