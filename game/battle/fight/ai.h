// The computer player of one fighter: reads the battle and returns one command a step. It stays outside the battle, so
// online only its commands are sent, and a recording needs no random numbers.
#pragma once

#include <random>

#include "game/battle/fight/battle.h"

class AIController {
 public:
  AIController(int side, std::uint32_t seed) : _side(side), _random(seed) {}

  // Call it once before every step. Its state starts anew with each fighter; FighterData::Ai sets how well it plays.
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
  // std::uniform_int_distribution gives other numbers with another standard library.
  int Random(int below) { return int(_random() % std::uint32_t(below)); }

  int _side, _member = -1;
  std::mt19937 _random;
  AIState _state = AIState::Wait;
  Trigger _trigger = None;  // a chance to act that waits for its reaction delay
  int _delay = 0, _waited = 0, _idle = 0;
  CmdType _command = CmdType::None, _last = CmdType::None;
  int _combo = 0, _struck = -1, _shown = -1;  // taps of the running combo; the attack that hit last; the one seen last
  int _opener = -1;                           // the attack that last interrupted it
  bool _hit = false, _canCombo = false;
  bool _alert = false;                    // reacts to the next attack without delay
  bool _again = false, _answers = false;  // the same attack interrupted it twice; its own attack follows a guard
};
