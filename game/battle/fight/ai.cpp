#include "game/battle/fight/ai.h"

#include <cmath>

#include "game/battle/fight/turn.h"

namespace {

CmdType CommandOf(AttackType type) {
  constexpr CmdType Commands[] = {CmdType::TapRight,  CmdType::FlickRight, CmdType::LongPress, CmdType::Skill,
                                  CmdType::Overdrive, CmdType::PressLeft,  CmdType::FlickLeft, CmdType::PressLeft};
  return Commands[int(type)];
}
bool Attacks(CmdType command) { return command != CmdType::PressLeft && command != CmdType::FlickLeft; }

}  // namespace

CmdType AIController::Next(const Battle& battle) {
  const Fighter& me = battle.Fighters[_side];
  if (_level.Response <= 0 || battle.State != BattleState::Play) return CmdType::None;
  const FighterData& data = battle.Start->Teams[_side][me.Member];
  bool struck = false;
  for (const Event& event : battle.Events) {
    if (event.What == Event::Strikes && event.Side == _side) _hit = event.Value == data.Attacks[event.Id].Hits;
    if (event.What == Event::Struck && event.Side == _side) struck = true;
    if (event.What == Event::Guarded && event.Side == _side) Arm(Guarded);
  }
  const CmdType command = Think(battle);
  if (struck) _state = AIState::Damage, _drawn = false, _trigger = None, Arm(Damaged);
  return command;
}

void AIController::Arm(Trigger trigger) {
  if (_trigger != None) return;
  _trigger = trigger, _elapsed = 0;
  _delay = trigger & (BeforeAction | AfterAction | OverdriveFlag) ? _level.Before : _level.After;
}

CmdType AIController::Think(const Battle& battle) {
  const Fighter &me = battle.Fighters[_side], &foe = battle.Fighters[1 - _side];
  const bool rests = me.Motion == Motion::Wait;
  switch (_state) {
    case AIState::Attacking:
      return Attacking(battle);
    case AIState::Damage:
      if (me.Action == ActionState::DamageOver && !_drawn) {
        _drawn = true;
        return Draw(battle, BeforeAction);
      }
      if (me.Action != ActionState::Damage && me.Action != ActionState::DamageOver) _state = AIState::Wait;
      return CmdType::None;
    case AIState::Guard:
      if (me.Motion == Motion::Guard && !ShowsAttack(foe) && ++_elapsed > 2) _state = AIState::Wait, _trigger = None;
      return CmdType::PressLeft;
    case AIState::BackStep:
    case AIState::Overdrive:
      if (rests) _state = AIState::Wait, _trigger = None;
      return CmdType::None;
    case AIState::Wait:
      break;
  }
  if (_trigger != None) {
    if (_elapsed++ < _delay) return CmdType::None;
    _elapsed = 0;
    return Draw(battle, _trigger);
  }
  if (ShowsAttack(foe))
    Arm(BeforeAction);
  else if (foe.Settling > 0 && foe.Motion == Motion::Wait)
    Arm(AfterAction);
  else if (++_seen >= 15)
    _seen = 0, Arm(Interval);
  return CmdType::None;
}

CmdType AIController::Draw(const Battle& battle, Trigger trigger) {
  const Fighter &me = battle.Fighters[_side], &foe = battle.Fighters[1 - _side];
  const FighterData& data = battle.Start->Teams[_side][me.Member];
  _trigger = None;
  if (Random(1000) >= _level.Response) return CmdType::None;
  const float distance = std::fabs(me.X - foe.X);
  const auto weight = [&](const AttackData& attack) {
    const bool fits = attack.Motion <= 1 && (attack.AiTriggers & trigger) && attack.AiDistance >= distance &&
                      !(ShowsDown(foe) && Attacks(CommandOf(attack.Type)));
    return !fits ? 0 : me.Bursting ? attack.AiWeightOnBoost : attack.AiWeight;
  };
  int total = 0;
  for (const AttackData& attack : data.Attacks) total += weight(attack);
  if (total == 0) return CmdType::None;
  int pick = Random(total);
  const AttackData* chosen = nullptr;
  for (const AttackData& attack : data.Attacks)
    if ((pick -= weight(attack)) < 0) {
      chosen = &attack;
      break;
    }
  _last = CommandOf(chosen->Type);
  if (!me.Bursting && me.Burst >= data.BurstMax) _last = CmdType::Overdrive;
  _elapsed = 0, _hit = false, _combo = 0, _canCombo = Random(1000) < _level.Combo;
  _state = _last == CmdType::PressLeft   ? AIState::Guard
           : _last == CmdType::FlickLeft ? AIState::BackStep
           : _last == CmdType::Overdrive ? AIState::Overdrive
                                         : AIState::Attacking;
  return _last;
}

CmdType AIController::Attacking(const Battle& battle) {
  const Fighter &me = battle.Fighters[_side], &foe = battle.Fighters[1 - _side];
  if (_hit && !_canCombo) {
    _state = AIState::Wait;
    return CmdType::None;
  }
  if (_hit && ShowsAttack(me)) {
    if (_last == CmdType::TapRight) ++_combo;
    _canCombo = Random(1000) < _level.Combo;
    _hit = false;
    return _last = NextOfCombo(battle);
  }
  if (ShowsDown(foe) || (me.Motion == Motion::Wait && ++_elapsed > 2)) _state = AIState::Wait;
  return CmdType::None;
}

CmdType AIController::NextOfCombo(const Battle& battle) const {
  const Fighter& me = battle.Fighters[_side];
  const FighterData& data = battle.Start->Teams[_side][me.Member];
  const bool skill = me.Recast == 0;
  if (_last != CmdType::TapRight)
    return _last != CmdType::FlickRight && me.Bursting ? CmdType::Overdrive : CmdType::TapRight;
  const AttackType chain = me.Bursting ? AttackType::NormalAttackBurst : AttackType::NormalAttack;
  const int next = me.CurrentAttack < 0 ? -1 : FindAttack(data, chain, data.Attacks[me.CurrentAttack].Motion + 1);
  const bool last = next < 0, fells = !last && data.Attacks[next].Reaction == DamageType::HitOver;
  if (last || fells) return skill ? CmdType::Skill : me.Bursting ? CmdType::Overdrive : CmdType::TapRight;
  return CmdType::TapRight;
}
