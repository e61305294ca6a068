#include <algorithm>
#include <cmath>

#include "game/battle/fight/turn.h"

namespace {

bool Rests(const Turn& turn) { return turn.Me.Motion == Motion::Wait; }

void StartSkill(Turn& turn) {
  if (turn.Me.Recast > 0 || !EnterAttack(turn, AttackType::SkillAttack, 1)) return;
  turn.Me.Recast = std::int16_t(turn.Data.Recast + 1);  // this step already counts: the button starts with all of it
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
    case CmdType::LongPress:  // does not interrupt a skill or the blow after a dash
      return turn.Me.Motion == Motion::Step || StrikesYet(turn.Me, turn.Data) ? void()
                                                                              : Change(turn, ActionState::Charge);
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
  turn.Foe.Combo = turn.Foe.Hits = 0;  // the opponent's chain is over
  turn.Foe.Counted = -1;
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

void StepEnter(Turn& turn) {
  Enter(turn, Motion::Step);
  turn.Me.Counter = 0;
  turn.Me.Moved = 0;
  turn.Me.To = turn.Foe.Seen.X - turn.Facing * Near;  // just in front of the opponent, where it stands now
}
void StepStep(Turn& turn) {
  Fighter& me = turn.Me;
  const float before = me.X;
  Place(turn, me.X + turn.Facing * At(turn.Data.StepSpeeds, me.Counter++));
  me.Moved += std::fabs(me.X - before);
  const bool there = std::fabs(me.To - me.X) <= 1 || std::fabs(turn.Foe.Seen.X - me.X) <= 3;
  if (!there && me.Moved < turn.Data.StepMax) return;
  Change(turn, ActionState::Wait);        // the motion is still Step, so nothing that needs rest can start here
  if (me.Motion != Motion::Step) return;  // it has begun its skill, or burst mode
  if (!EnterAttack(turn, AttackType::StepAttack, 1)) Enter(turn, Motion::Wait);
}

void BackEnter(Turn& turn) {
  Fighter& me = turn.Me;
  Enter(turn, Motion::BackStep);
  me.Touchable = false;
  me.Counter = 0;
  me.From = me.X;
  Place(turn, me.From - turn.Facing * turn.Data.BackDistance);
  me.To = me.X;
  me.X = me.From;
}
void BackStep(Turn& turn) {
  Fighter& me = turn.Me;
  const std::vector<float>& ease = turn.Data.BackEase;
  if (me.Counter < int(ease.size())) {
    Place(turn, me.From + (me.To - me.From) * ease[std::size_t(me.Counter++)]);
  } else if (Rests(turn)) {
    Change(turn, ActionState::Wait);
  }
}
void BackExit(Turn& turn) { turn.Me.Touchable = true; }

void GuardEnter(Turn& turn) { Enter(turn, Motion::Guard); }
void GuardStep(Turn& turn) {
  if (turn.Hp < 1) return Change(turn, ActionState::DamageOver);
  if (Rests(turn)) return Enter(turn, Motion::Guard);  // an overdrive has interrupted it
  if (turn.Me.Motion != Motion::Guard || turn.Command == CmdType::PressLeft) return;
  Enter(turn, Motion::Wait);
  if (turn.Command == CmdType::FlickLeft) return Change(turn, ActionState::BackStep);
  if (turn.Command == CmdType::FlickRight) turn.Command = CmdType::None;  // a dash starts from rest only
  Change(turn, ActionState::Wait);
}

void ChargeEnter(Turn& turn) {
  Enter(turn, Motion::Charge);
  turn.Me.Counter = 0;
}
void ChargeStep(Turn& turn) {
  if (turn.Command != CmdType::Release && ++turn.Me.Counter < 18) return;
  Change(turn, ActionState::ChargeAttack);
  if (!EnterAttack(turn, AttackType::ChargeAttack, 1)) Enter(turn, Motion::Wait);
}
void BackToRest(Turn& turn) {
  if (Rests(turn)) Change(turn, ActionState::Wait);
}

void DamageEnter(Turn& turn) {
  Fighter& me = turn.Me;
  const DamageData& by = me.Damage;
  me.Counter = 0;
  me.Stop = by.Stop;
  AddBurst(turn, by.Burst / 2);
  if (by.Reaction == DamageType::HitOver || turn.Hp < 1) return Change(turn, ActionState::DamageOver, true);
  Enter(turn, Motion::Hurt);
  Push(turn, -by.Knockback, 3);
}
void DamageStep(Turn& turn) {
  if (++turn.Me.Counter >= turn.Me.Damage.Stop && Rests(turn)) Change(turn, ActionState::Wait);
}

int FlightSteps(const FighterData& data, const DamageData& by) {
  return std::max(1, int(std::ceil(float(data.FlightSteps) * by.FlightTime)));
}

void OverEnter(Turn& turn) {
  const DamageData& by = turn.Me.Damage;
  turn.Me.Touchable = false;
  if (turn.Hp < 1 && turn.Me.Bursting) FinishBurst(turn);  // a felled fighter leaves burst mode
  Enter(turn, Motion::Fall);
  Push(turn, -turn.Data.Flight * by.Flight, FlightSteps(turn.Data, by));
}
void OverStep(Turn& turn) {
  if (turn.Me.Stop > 0) return;
  if (turn.Me.Motion == Motion::Fall && turn.Me.PushSteps == 0) {
    Enter(turn, Motion::Ground);
    turn.Tell(Event::Down, turn.Hp < 1);
  }
  if (turn.Hp > 0 && Rests(turn)) Change(turn, ActionState::Wait);
}

void BurstEnter(Turn& turn) {
  Enter(turn, Motion::Burst);
  turn.Me.Counter = 0;
}
void BurstStep(Turn& turn) {
  if (++turn.Me.Counter < 15) return;
  if (turn.Battle.State == BattleState::Play && turn.Me.Burst >= turn.Data.BurstMax) {
    turn.Me.Bursting = true;
    turn.Tell(Event::Boosted);
    const float distance = turn.Distance();
    const float spared = std::min(1.0f, distance * distance / 100);
    Turn other = turn.Other();
    Push(other, -5 * (1 - spared), 3);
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
static_assert(std::size(Actions) == std::size_t(ActionState::Burst) + 1);

}  // namespace

float FlightHeight(const Battle& battle, int side) {
  const Fighter& fighter = battle.Fighters[std::size_t(side)];
  if (fighter.Motion != Motion::Fall) return 0;
  const FighterData& data = DataOf(battle, side);
  const float left = float(fighter.PushSteps) / float(FlightSteps(data, fighter.Damage));
  return 4 * left * (1 - left) * data.FlightHeight * fighter.Damage.Flight;
}

void Act(Turn& turn) { Actions[int(turn.Me.Action)].Go(turn); }

void Change(Turn& turn, ActionState next, bool force) {
  if (turn.Me.Action == next && !force) return;
  if (auto* end = Actions[int(turn.Me.Action)].End) end(turn);
  turn.Me.Action = next;
  if (auto* begin = Actions[int(next)].Begin) begin(turn);
}

void FinishBurst(Turn& turn) {
  turn.Me.Bursting = false;
  turn.Me.Burst = 0;
  turn.Tell(Event::BoostEnded);
}
