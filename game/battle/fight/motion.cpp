#include <algorithm>

#include "game/battle/fight/turn.h"

namespace {

struct Basic {
  std::int16_t Length;
  Motion Next;
};  // length 0: plays until something else is entered
// The lengths are balanced: after a light hit a fighter recovers before a second single swing can land, but not before
// the next swing of a chain, and a guard ends before the attacker is free.
constexpr Basic Basics[] = {{0, Motion::Wait},  {0, Motion::Step},   {10, Motion::Wait}, {0, Motion::Guard},
                            {4, Motion::Guard}, {0, Motion::Charge}, {15, Motion::Wait}, {7, Motion::Wait},
                            {0, Motion::Fall},  {3, Motion::GetUp},  {9, Motion::Wait}};
static_assert(std::size(Basics) == std::size_t(Motion::Attack));  // an attack has its own length
constexpr int Blend = 2;

constexpr int HeavyHurt = 16;  // a heavy reaction lasts longer: long enough for a skill to follow

int Length(const Turn& turn) {
  const DamageType reaction = turn.Me.Damage.Reaction;
  const bool isHeavy = reaction == DamageType::LowerHeavy || reaction == DamageType::UpperHeavy;
  if (turn.Me.Motion == Motion::Hurt && isHeavy) return HeavyHurt;
  return turn.Me.Motion == Motion::Attack ? turn.Data.Attacks[turn.Me.Attack].Length
                                          : Basics[int(turn.Me.Motion)].Length;
}

void Play(Turn& turn, Motion motion, int attack) {
  Fighter& me = turn.Me;
  me.Old = me.Motion;
  me.OldAttack = me.Attack;
  me.OldTime = me.Time;
  me.Settling = Blend;
  me.Motion = motion;
  me.Attack = std::int8_t(attack);
  me.Time = me.NextCue = 0;
  me.ComboWish = false;
  turn.Tell(Event::MotionStarts, int(motion));
}

// While bursting, the swings of burst mode if the fighter has any.
AttackType SwingOf(const Turn& turn) {
  const bool burst = turn.Me.Bursting && FindAttack(turn.Data, AttackType::NormalAttackBurst, 1) >= 0;
  return burst ? AttackType::NormalAttackBurst : AttackType::NormalAttack;
}

// A queued tap goes on with the next swing once two thirds of this one are over and all its hits are done, and starts
// the first one from rest.
void FollowCombo(Turn& turn) {
  Fighter& me = turn.Me;
  if (!me.ComboWish) return;
  if (me.Motion == Motion::Wait) {
    me.ComboWish = false;
    EnterAttack(turn, SwingOf(turn), 1);
  } else if (me.Motion == Motion::Attack && me.Time * 100 >= Length(turn) * 65 && !StrikesYet(me, turn.Data)) {
    const AttackData& now = turn.Data.Attacks[me.Attack];
    EnterAttack(turn, SwingOf(turn), IsSwing(now) ? now.Motion + 1 : 1);
  }
}

void PassCues(Turn& turn) {
  if (IsDecided(turn.Battle)) return;
  Fighter& me = turn.Me;
  const int attack = me.Attack;
  while (me.Motion == Motion::Attack && me.Attack == attack &&
         me.NextCue < int(turn.Data.Attacks[attack].Cues.size())) {
    const MoveCue& cue = turn.Data.Attacks[attack].Cues[me.NextCue];
    if (cue.At > me.Time) return;
    ++me.NextCue;
    if (cue.What == MoveCue::Hit)
      Reach(turn);
    else if (cue.What == MoveCue::Shot && turn.Battle.Invoker == turn.Side)
      Shoot(turn);
    else if (cue.What == MoveCue::Shot)
      me.ShotWish = true;  // it leaves from where the fighter stands at the end of its turn
    else if (cue.Who == 0)
      Lunge(turn, cue.Value, cue.Steps);
    else {
      Turn other = turn.Other();
      Push(other, cue.Value, cue.Steps);
    }
  }
}

}  // namespace

void Enter(Turn& turn, Motion motion) { Play(turn, motion, -1); }

int FindAttack(const FighterData& data, AttackType type, int motion) {
  for (std::size_t i = 0; i < data.Attacks.size(); ++i)
    if (data.Attacks[i].Type == type && data.Attacks[i].Motion == motion) return int(i);
  return -1;
}

bool EnterAttack(Turn& turn, AttackType type, int motion) {
  const int index = FindAttack(turn.Data, type, motion);
  if (index < 0) return false;
  Play(turn, Motion::Attack, index);
  turn.Me.CurrentAttack = std::int8_t(index);
  turn.Me.HitIndex = 0;
  turn.Me.Counted = -1;  // an attack that is repeated counts again
  if (type == AttackType::SkillAttack || type == AttackType::BurstAttack) turn.Me.ShotHits = 0;
  turn.Tell(Event::AttackStarts, index);
  return true;
}

void Advance(Turn& turn) {
  Fighter& me = turn.Me;
  FollowCombo(turn);
  if (me.Stop > 0) return;  // hit stop: the motion stands, commands still queue
  if (me.Settling > 0) --me.Settling;
  if (me.Motion == Motion::Step && me.Action != ActionState::Step && me.PushSteps == 0) Enter(turn, Motion::Wait);
  PassCues(turn);
  if (const int length = Length(turn); length == 0 || ++me.Time < length) return;
  if (me.Motion == Motion::Ground && turn.Hp < 1) return;
  if (me.Motion == Motion::Attack)
    Enter(turn, Motion::Wait);
  else
    Enter(turn, Basics[int(me.Motion)].Next);
}

bool StrikesYet(const Fighter& fighter, const FighterData& data) {
  if (fighter.Motion != Motion::Attack) return false;
  const std::vector<MoveCue>& cues = data.Attacks[fighter.Attack].Cues;
  return std::any_of(cues.begin() + fighter.NextCue, cues.end(),
                     [](const MoveCue& cue) { return cue.What == MoveCue::Hit || cue.What == MoveCue::Shot; });
}

bool StrikesWithSkill(const Battle& battle, int side) {
  const Fighter& fighter = battle.Fighters[std::size_t(side)];
  const FighterData& data = DataOf(battle, side);
  return StrikesYet(fighter, data) && data.Attacks[std::size_t(fighter.Attack)].Type == AttackType::SkillAttack;
}

int ShownAttack(const Fighter& fighter) { return fighter.Settling > 0 ? fighter.OldAttack : fighter.Attack; }
bool ShowsDown(const Fighter& fighter) {
  const Motion shown = fighter.Settling > 0 ? fighter.Old : fighter.Motion;
  return shown == Motion::Fall || shown == Motion::Ground || shown == Motion::GetUp;
}
