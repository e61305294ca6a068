// Plays one fighter like a person: sees the battle, gives one command a step. It is no part of the battle, so that
// online only its commands travel, and a recording needs no chance.
#pragma once

#include <random>

#include "game/battle/fight/battle.h"

// A row of m_ai_level, in steps and per mille.
struct AILevel {
  int Before = 4, After = 4, Response = 800, Combo = 700;
};

class AIController {
 public:
  AIController(const AILevel& level, int side, std::uint32_t seed) : _level(level), _side(side), _random(seed) {}
  CmdType Next(const Battle& battle);

 private:
  enum class AIState { Wait, Attacking, Damage, Guard, BackStep, Overdrive };
  enum Trigger : std::int16_t {
    None = 0,
    BeforeAction = 1,
    AfterAction = 2,
    Damaged = 4,
    Guarded = 8,
    Interval = 16,
    Start = 32,
    OverdriveFlag = 64
  };

  CmdType Think(const Battle& battle);
  CmdType Attacking(const Battle& battle);
  CmdType Draw(const Battle& battle, Trigger trigger);
  CmdType NextOfCombo(const Battle& battle) const;
  void Arm(Trigger trigger);
  int Random(int below) {
    return int(_random() % std::uint32_t(below));
  }  // the library's distributions differ by maker

  AILevel _level;
  int _side;
  std::mt19937 _random;
  AIState _state = AIState::Wait;
  Trigger _trigger = Start;
  int _delay = 0, _elapsed = 0, _combo = 0, _seen = -1;
  CmdType _last = CmdType::None;
  bool _hit = false, _canCombo = false, _drawn = false;
};
