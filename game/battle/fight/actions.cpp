#include <algorithm>
#include <cmath>

#include "game/battle/fight/turn.h"

namespace {

bool Rests(const Turn& turn) { return turn.Me.Motion == Motion::Wait; }

void StartSkill(Turn& turn) {
  if (turn.Me.Recast > 0 || !EnterAttack(turn, AttackType::SkillAttack, 1)) return;
  turn.Me.Recast = turn.Data.Recast;
  if (turn.Side == 0) ++turn.Battle.Tally.Skills;
}

// Enters burst mode with a full gauge; while bursting, asks for the overdrive.
void StartOverdrive(Turn& turn) {
  auto& queue = turn.Battle.Overdrives;
  if (turn.Me.Bursting && FindAttack(turn.Data, AttackType::BurstAttack, 1) >= 0) {
    if (std::find(queue.begin(), queue.end(), turn.Side) != queue.end()) return;
    queue.push_back(std::int8_t(turn.Side));
    if (turn.Side == 0) ++turn.Battle.Tally.Overdrives;
  } else if (turn.Me.Burst >= turn.Data.BurstMax) {
    Change(turn, ActionState::Burst);
  }
}

void QueueCombo(Turn& turn) {
  const Fighter& me = turn.Me;
  if (me.Motion == Motion::Attack && me.Time * 100 > turn.Data.Attacks[me.Attack].Length * 65) return;
  turn.Me.ComboWish = true;
}

void WaitStep(Turn& turn) {
  switch (turn.Command) {
    case CmdType::TapRight:
      return Change(turn, ActionState::Attack);
    case CmdType::FlickRight:
      return Rests(turn) ? Change(turn, ActionState::Step) : void();
    case CmdType::FlickLeft:
      return Rests(turn) ? Change(turn, ActionState::BackStep) : void();
    case CmdType::PressLeft:
      return Rests(turn) ? Change(turn, ActionState::Guard) : void();
    case CmdType::LongPress:
      return Change(turn, ActionState::Charge);
    case CmdType::Skill:
      return StartSkill(turn);
    case CmdType::Overdrive:
      return StartOverdrive(turn);
    default:
      return;
  }
}

void WaitEnter(Turn& turn) {
  turn.Me.Touchable = true;
  turn.Foe.Combo = turn.Foe.Hits = 0, turn.Foe.Counted = -1;  // the opponent's chain is over
  turn.Me.ComboWish = false;
  WaitStep(turn);  // a tap in a motion's last step goes on at once
}

void AttackEnter(Turn& turn) {
  if (turn.Command == CmdType::TapRight) QueueCombo(turn);
  if (turn.Command == CmdType::Skill) StartSkill(turn);
  if (turn.Command == CmdType::Overdrive) StartOverdrive(turn);
}
void AttackStep(Turn& turn) {
  AttackEnter(turn);
  if (turn.Me.Action == ActionState::Attack && Rests(turn) && !turn.Me.ComboWish) Change(turn, ActionState::Wait);
}

void StepEnter(Turn& turn) { Enter(turn, Motion::Step), turn.Me.Moved = 0; }
void StepStep(Turn& turn) {
  const float before = turn.Me.X, front = turn.Foe.X - turn.Facing * 2;
  Place(turn, turn.Me.X + turn.Facing * turn.Data.StepSpeed);
  turn.Me.Moved += std::fabs(turn.Me.X - before);
  const bool there = std::fabs(front - turn.Me.X) <= 1 || std::fabs(turn.Foe.X - turn.Me.X) <= 3;
  if (!there && turn.Me.Moved < turn.Data.StepMax) return;
  Enter(turn, Motion::Wait);
  Change(turn, ActionState::Wait);
  EnterAttack(turn, AttackType::StepAttack, 1);
}

void BackEnter(Turn& turn) {
  Enter(turn, Motion::BackStep);
  turn.Me.Touchable = false, turn.Me.Counter = 0;
}
void BackStep(Turn& turn) {
  Fighter& me = turn.Me;
  const int all = turn.Data.BackSteps;
  if (me.Counter < all) {  // fast first: the share of the way grows as 1 - (1 - t)²
    const float left = float(all - me.Counter) / all, next = float(all - me.Counter - 1) / all;
    Place(turn, me.X - turn.Facing * turn.Data.BackDistance * (left * left - next * next));
    ++me.Counter;
  } else if (Rests(turn)) {
    Change(turn, ActionState::Wait);
  }
}
void BackExit(Turn& turn) { turn.Me.Touchable = true; }

void GuardEnter(Turn& turn) { Enter(turn, Motion::Guard); }
void GuardStep(Turn& turn) {
  if (turn.Hp < 1) return Change(turn, ActionState::DamageOver);
  if (turn.Me.Motion != Motion::Guard || turn.Command == CmdType::PressLeft) return;
  Enter(turn, Motion::Wait);
  Change(turn, turn.Command == CmdType::FlickLeft ? ActionState::BackStep : ActionState::Wait);
}

void ChargeEnter(Turn& turn) { Enter(turn, Motion::Charge), turn.Me.Counter = 0; }
void ChargeStep(Turn& turn) {
  if (turn.Command != CmdType::Release && ++turn.Me.Counter < 18) return;
  Change(turn, ActionState::ChargeAttack);
  EnterAttack(turn, AttackType::ChargeAttack, 1);
}
void BackToRest(Turn& turn) {
  if (Rests(turn)) Change(turn, ActionState::Wait);
}

void DamageEnter(Turn& turn) {
  Fighter& me = turn.Me;
  const DamageData& by = me.Damage;
  me.Counter = 0, me.Stop = by.Stop;
  AddBurst(turn, by.Burst / 2);
  if (by.Reaction == DamageType::HitOver || turn.Hp < 1) return Change(turn, ActionState::DamageOver, true);
  Enter(turn, Motion::Hurt);
  Push(turn, -by.Knockback, 3);
}
void DamageStep(Turn& turn) {
  if (++turn.Me.Counter >= turn.Me.Damage.Stop && Rests(turn)) Change(turn, ActionState::Wait);
}

void OverEnter(Turn& turn) {
  const DamageData& by = turn.Me.Damage;
  turn.Me.Touchable = false;
  Enter(turn, Motion::Fall);
  Push(turn, -turn.Data.Flight * (by.Flight > 0 ? by.Flight : 1),
       by.FlightSteps > 0 ? by.FlightSteps : turn.Data.FlightSteps);
}
void OverStep(Turn& turn) {
  if (turn.Me.Stop > 0) return;
  if (turn.Me.Motion == Motion::Fall && turn.Me.PushSteps == 0) {
    Enter(turn, Motion::Ground);
    turn.Tell(Event::Down, turn.Hp < 1);
  }
  if (turn.Hp > 0 && Rests(turn)) Change(turn, ActionState::Wait);
}

void BurstEnter(Turn& turn) { Enter(turn, Motion::Burst), turn.Me.Counter = 0; }
void BurstStep(Turn& turn) {
  if (++turn.Me.Counter < 15) return;
  if (turn.Me.Burst >= turn.Data.BurstMax) {
    turn.Me.Bursting = true;
    turn.Tell(Event::Boosted);
    const float d = std::fabs(turn.Foe.X - turn.Me.X), t = std::min(1.f, d * d / 100);
    Turn other = turn.Other();
    Push(other, -5 * (1 - t), 3);
  }
  Change(turn, ActionState::Wait);
}

struct Action {
  void (*Begin)(Turn&);
  void (*Go)(Turn&);
  void (*End)(Turn&) = nullptr;
};
constexpr Action Actions[] = {{WaitEnter, WaitStep},           {AttackEnter, AttackStep}, {StepEnter, StepStep},
                              {BackEnter, BackStep, BackExit}, {GuardEnter, GuardStep},   {ChargeEnter, ChargeStep},
                              {nullptr, BackToRest},           {DamageEnter, DamageStep}, {OverEnter, OverStep},
                              {BurstEnter, BurstStep}};

}  // namespace

void Act(Turn& turn) { Actions[int(turn.Me.Action)].Go(turn); }

void Change(Turn& turn, ActionState next, bool force) {
  if (turn.Me.Action == next && !force) return;
  if (auto* end = Actions[int(turn.Me.Action)].End) end(turn);
  turn.Me.Action = next;
  if (auto* begin = Actions[int(next)].Begin) begin(turn);
}

void FinishBurst(Turn& turn) {
  turn.Me.Bursting = false, turn.Me.Burst = 0;
  turn.Tell(Event::BoostEnded);
}
