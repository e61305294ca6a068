// Teaches the heavy attack when an opponent guards against the player's own blows, until the player has broken a guard
// with it. The fight stands until the player holds the attack button, and the guard stays up until it is broken.
#pragma once
#include "game/battle/fight/battle.h"
#include "game/core/preference.h"

class InGamePvpUI;

class GuardLesson {
 public:
  // Called before each step with the player's command. True while the fight has to stand.
  bool Teach(const Battle& battle, CmdType touched, InGamePvpUI& hud);
  void Stop();                            // hides the lesson for AUTO and for a pause; a guard brings it back
  bool HoldsGuard(const Battle& battle);  // true while the opponent has to go on guarding

 private:
  const Preference<int> _isKnown{"HEAVY_ATTACK_KNOWN"};
  int _guarded = 0;     // blows that the opponent has stopped in this fight
  int _guardSteps = 0;  // that the opponent still has to guard
  bool _isAsking = false;
};
