#include "game/battle/fight/ai.h"

#include <cmath>
#include <utility>

#include "game/battle/fight/turn.h"

namespace {

CmdType CommandOf(AttackType type) {
  constexpr CmdType Commands[] = {CmdType::TapRight,  CmdType::FlickRight, CmdType::LongPress, CmdType::Skill,
                                  CmdType::Overdrive, CmdType::PressLeft,  CmdType::FlickLeft, CmdType::PressLeft};
  return Commands[int(type)];
}
// True when no blow follows at once.
bool IsSpent(const Fighter& foe, const FighterData& data) {
  if (foe.Motion != Motion::Attack) return true;
  const AttackData& now = data.Attacks[std::size_t(foe.Attack)];
  return !StrikesYet(foe, data) && (FindAttack(data, now.Type, now.Motion + 1) < 0 || foe.Time * 100 > now.Length * 65);
}
bool Attacks(CmdType command) { return command != CmdType::PressLeft && command != CmdType::FlickLeft; }

}  // namespace

struct AIController::Sight {
  Sight(const ::Battle& battle, int side)
      : Me(battle.Fighters[std::size_t(side)]),
        Foe(battle.Fighters[std::size_t(1 - side)]),
        Data(DataOf(battle, side)),
        FoeData(DataOf(battle, 1 - side)) {}
  bool Rests() const { return Me.Motion == Motion::Wait; }
  bool HasRoomBehind() const { return (Me.X < Foe.X ? Wall + Me.X : Wall - Me.X) > 1; }
  bool IsFull() const { return !Me.Bursting && Me.Burst >= Data.BurstMax; }
  bool HasOverdrive() const { return Me.Bursting && FindAttack(Data, AttackType::BurstAttack, 1) >= 0; }
  int LongestChain() const {
    const AttackType type = Me.Bursting ? AttackType::NormalAttackBurst : AttackType::NormalAttack;
    int longest = 0;
    for (const AttackData& attack : Data.Attacks)
      if (attack.Type == type) longest = std::max<int>(longest, attack.Motion);
    return longest;
  }

  const Fighter &Me, &Foe;
  const FighterData &Data, &FoeData;
};

CmdType AIController::Next(const Battle& battle) {
  const Sight sight(battle, _side);
  _command = CmdType::None;
  if (_member != sight.Me.Member) {
    *this = AIController(_side, std::uint32_t(_random()));
    _member = sight.Me.Member;
    Prepare(Start, sight);
  }
  if (sight.Data.Ai.Response <= 0) return _command;
  for (const Event& event : battle.Events) {
    if (event.What == Event::Fight) {
      Change(AIState::Wait, sight);
      Prepare(Start, sight);
    }
    if (event.What != Event::Strikes || event.Side != _side) continue;
    _struck = event.Id;
    _hit = event.Value == sight.Data.Attacks[std::size_t(event.Id)].Hits;
  }
  // Waits for the last blow of a skill, which the player may have started with AUTO on.
  if (battle.State == BattleState::Play && battle.Invoker < 0 && !StrikesWithSkill(battle, _side)) Think(sight);
  // Reacts to the blows of the last step only after this command, as a person needs a moment.
  for (const Event& event : battle.Events) {
    if (event.Side != _side) continue;
    if (event.What == Event::Guarded && IsSwing(sight.FoeData.Attacks[std::size_t(event.Id)])) {
      if (_trigger == Guarded) _trigger = None;  // the last blow of a chain is the one to answer
      Prepare(Guarded, sight);
    }
    if (event.What == Event::Struck) {
      if (_state != AIState::Damage) _again = std::exchange(_opener, event.Id) == event.Id;
      Change(AIState::Damage, sight);
    }
  }
  return _command;
}

void AIController::Prepare(Trigger trigger, const Sight& sight) {
  if (_trigger != None) return;
  _trigger = trigger;
  _waited = 0;
  const AILevel& ai = sight.Data.Ai;
  _delay = trigger & (BeforeAction | AfterAction | OverdriveFlag) ? ai.Before : ai.After;
  if (trigger == Guarded) _delay = ai.GuardMin + Random(std::max(0, ai.GuardMax - ai.GuardMin) + 1);
  if (trigger == Start) _delay += Random(12);  // two equal fighters do not start in the same step
}

void AIController::Change(AIState next, const Sight& sight) {
  if (_state == next) return;
  if (_state != AIState::Wait && _state != AIState::Damage) _trigger = None;
  _state = next;
  _waited = 0;
  switch (next) {
    case AIState::Wait:
      _idle = 0;
      _hit = false;
      return;
    case AIState::Attacking:
      _alert = false;
      _struck = _shown = -1;
      _combo = 0;
      _canCombo = _answers || Random(1000) < sight.Data.Ai.Combo;
      _command = _last;
      return;
    case AIState::Damage:
      _alert = true;
      _trigger = None;
      return Prepare(Damaged, sight);
    case AIState::Guard:
      _idle = 0;
      return;
    case AIState::BackStep:
      _command = CmdType::FlickLeft;
      return;
    case AIState::Overdrive:
      _command = CmdType::Overdrive;
      return;
  }
}

void AIController::Think(const Sight& sight) {
  switch (_state) {
    case AIState::Wait:
      return Watch(sight);
    case AIState::Attacking:
      return GoOnAttacking(sight);
    case AIState::Damage:
      if (Braces(sight)) return;
      if (sight.Me.Action != ActionState::Damage && sight.Me.Action != ActionState::DamageOver)
        Change(AIState::Wait, sight);
      return;
    case AIState::Guard:
      return GoOnGuarding(sight);
    case AIState::BackStep:
      return sight.Rests() ? Change(AIState::Wait, sight) : void();
    case AIState::Overdrive:
      return Change(AIState::Wait, sight);
  }
}

// After a hit, guards or steps back from the next attack without delay. Returns whether it did.
bool AIController::Braces(const Sight& sight) {
  if (!_alert || !sight.Rests() || sight.Foe.Motion != Motion::Attack) return false;
  _alert = false;
  Draw(BeforeAction, sight);
  return _state == AIState::Guard || _state == AIState::BackStep;
}

void AIController::Watch(const Sight& sight) {
  if (_again && Braces(sight)) return;
  if (ShowsDown(sight.Foe)) Prepare(AfterAction, sight);
  if (_trigger != None) return _waited++ < _delay ? void() : Draw(_trigger, sight);
  if (ShownAttack(sight.Foe) >= 0) return Prepare(BeforeAction, sight);
  if (sight.Foe.Settling > 0 && sight.Foe.Motion == Motion::Wait) return Prepare(AfterAction, sight);
  if (_idle++ < 15) return;
  _idle = 0;
  Prepare(Interval, sight);
}

// Picks one of the fighter's first motions by weight, or does nothing.
void AIController::Draw(Trigger trigger, const Sight& sight) {
  const float distance = std::fabs(sight.Me.X - sight.Foe.X);
  const auto weight = [&](const AttackData& attack) {
    const bool fits = attack.Motion <= 1 && (attack.AiTriggers & trigger) && attack.AiDistance >= distance &&
                      !(ShowsDown(sight.Foe) && Attacks(CommandOf(attack.Type))) &&
                      !(attack.Type == AttackType::SkillAttack && sight.Me.Recast > 0) &&
                      !(attack.Type == AttackType::BackStep && !sight.HasRoomBehind());
    return !fits ? 0 : sight.Me.Bursting ? attack.AiWeightOnBoost : attack.AiWeight;
  };
  int total = 0;
  for (const AttackData& attack : sight.Data.Attacks) total += weight(attack);
  // Entering burst mode takes time, so it never starts under attack, and always starts in a free moment.
  const bool pressed = trigger == Guarded || (trigger == Damaged && _again) ||
                       (trigger == BeforeAction && sight.Foe.Motion == Motion::Attack);
  const bool bursts = sight.IsFull() && !(pressed && total > 0);
  if (total == 0 && !bursts && ShowsDown(sight.Foe)) return;  // until the opponent stands up
  const bool responds = trigger == Guarded || bursts || Random(1000) < sight.Data.Ai.Response;
  _trigger = None;
  _waited = 0;
  _answers = trigger == Guarded;
  if (!responds) return;
  if (bursts) return Change(AIState::Overdrive, sight);
  if (total == 0) return;
  int pick = Random(total);
  const AttackData* chosen = sight.Data.Attacks.data();
  while ((pick -= weight(*chosen)) >= 0) ++chosen;
  // After the same attack has hit twice, waits for the next one instead of dashing into it.
  if (trigger == AfterAction && _again && !_alert && chosen->Type == AttackType::StepAttack) {
    _alert = true;
    return Prepare(AfterAction, sight);
  }
  _last = CommandOf(chosen->Type);
  Change(_last == CmdType::Overdrive   ? AIState::Overdrive
         : _last == CmdType::PressLeft ? AIState::Guard
         : _last == CmdType::FlickLeft ? AIState::BackStep
                                       : AIState::Attacking,
         sight);
}

void AIController::GoOnAttacking(const Sight& sight) {
  const bool falls = sight.Foe.Action == ActionState::DamageOver;
  // A fighter that is being struck cannot interrupt the change to burst mode.
  const AIState next =
      sight.IsFull() && (falls || sight.Foe.Action == ActionState::Damage) ? AIState::Overdrive : AIState::Wait;
  if (falls) return Change(next, sight);
  const int shown = ShownAttack(sight.Me);
  if (_hit) {
    if (!_canCombo) return Change(next, sight);
    if (shown >= 0 && shown != _shown) {
      _shown = shown;
      _canCombo = _answers || Random(1000) < sight.Data.Ai.Combo;
      if (_last == CmdType::TapRight) ++_combo;
    }
    if (_canCombo && shown >= 0) {
      _command = _last = NextOfCombo(sight);
      _hit = false;
    }
  }
  if (sight.Rests()) Change(AIState::Wait, sight);
}

CmdType AIController::NextOfCombo(const Sight& sight) const {
  const bool skill = sight.Me.Recast == 0 && FindAttack(sight.Data, AttackType::SkillAttack, 1) >= 0,
             bursting = sight.HasOverdrive();
  if (_last == CmdType::FlickRight) return CmdType::TapRight;
  if (_last != CmdType::TapRight) return bursting ? CmdType::Overdrive : CmdType::TapRight;
  const int longest = sight.LongestChain();
  const CmdType finish = skill ? CmdType::Skill : bursting ? CmdType::Overdrive : CmdType::TapRight;
  if (_combo >= longest) return finish;
  if (_struck < 0) return CmdType::TapRight;
  const AttackData& now = sight.Data.Attacks[std::size_t(_struck)];
  if (!IsSwing(now) || now.Motion == longest) return CmdType::TapRight;
  for (const AttackData& next : sight.Data.Attacks)  // a blow that fells the opponent would end the combo
    if (next.Motion == now.Motion + 1 && (bursting || next.Type == now.Type))
      return next.Reaction == DamageType::HitOver || (next.Hits > 1 && next.LastReaction == DamageType::HitOver)
                 ? finish
                 : CmdType::TapRight;
  return CmdType::TapRight;
}

// Strikes back after the opponent's chain if the delay has passed by then, else stops guarding.
void AIController::GoOnGuarding(const Sight& sight) {
  _command = CmdType::PressLeft;
  const bool ready = sight.Me.Motion == Motion::Guard;
  if (_trigger == Guarded && ++_waited >= _delay && ready && IsSpent(sight.Foe, sight.FoeData))
    return Draw(Guarded, sight);
  if (ready && ShownAttack(sight.Foe) < 0 && _idle++ >= 2) Change(AIState::Wait, sight);
}
