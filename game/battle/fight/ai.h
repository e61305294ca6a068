// Plays one fighter like a person: sees the battle, gives one command a step. It is no part of the battle, so that
// online only its commands travel, and a recording needs no chance.
#pragma once

#include <random>

#include "game/battle/fight/battle.h"

class AIController {
 public:
  AIController(int side, std::uint32_t seed) : _side(side), _random(seed) {}

  // To be asked once before every step. It starts afresh with each fighter, whose FighterData::Ai says how good it is.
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
  struct Sight;

  void Think(const Sight& sight);
  void Change(AIState next, const Sight& sight);
  void Prepare(Trigger trigger, const Sight& sight);
  void Draw(Trigger trigger, const Sight& sight);
  bool Braces(const Sight& sight);
  void Watch(const Sight& sight);
  void GoOnAttacking(const Sight& sight);
  void GoOnGuarding(const Sight& sight);
  CmdType NextOfCombo(const Sight& sight) const;
  // The library's distributions differ by maker.
  int Random(int below) { return int(_random() % std::uint32_t(below)); }

  int _side, _member = -1;
  std::mt19937 _random;
  AIState _state = AIState::Wait;
  Trigger _trigger = None;  // a chance to act that waits for its reaction delay
  int _delay = 0, _waited = 0, _idle = 0;
  CmdType _command = CmdType::None, _last = CmdType::None;
  int _combo = 0, _struck = -1, _shown = -1;  // taps that went on; the attack that hit last, and the one seen last
  int _opener = -1;                           // the attack that broke in on it last
  bool _hit = false, _canCombo = false;
  bool _alert = false;                    // it expects an attack, and meets it without delay
  bool _again = false, _answers = false;  // the same attack broke in twice; this one follows a guard
};
