#include <algorithm>
#include <cmath>

#include "game/battle/fight/turn.h"

namespace {
constexpr float Wall = 10, Body = 0.6f;  // half the arena; half a body's width
bool Touches(const Turn& turn, float from, float to) {
  return turn.Foe.Touchable && std::max(from, to) >= turn.Foe.X - Body && std::min(from, to) <= turn.Foe.X + Body;
}
}  // namespace

// One hit of the motion that plays: a box from the fighter forward. A miss counts as a hit of the motion, too.
void Reach(Turn& turn, const MoveCue&) {
  Fighter& me = turn.Me;
  ++me.HitIndex;
  const AttackData& attack = turn.Data.Attacks[me.CurrentAttack];
  if (!Touches(turn, turn.Me.X, turn.Me.X + turn.Facing * attack.Reach) || turn.Battle.Hits.size() == 8) return;
  turn.Battle.Hits.push_back({std::int8_t(turn.Side), me.CurrentAttack, me.HitIndex});
  turn.Tell(Event::Strikes, me.CurrentAttack, me.HitIndex);
}

void Place(Turn& turn, float x) {  // nobody leaves the arena or passes the opponent
  x = turn.Side == 0 ? std::min(x, turn.Foe.X) : std::max(x, turn.Foe.X);
  turn.Me.X = std::clamp(x, -Wall, Wall);
}

void Push(Turn& turn, float forward, int steps) {
  if (forward == 0) return;
  const float from = turn.Me.X;
  Place(turn, from + turn.Facing * forward);
  turn.Me.PushEnd = turn.Me.X, turn.Me.X = from;
  turn.Me.PushSteps = std::int16_t(std::max(1, steps)), turn.Me.PushSpeed = forward * turn.Facing / turn.Me.PushSteps;
}

void MovePush(Turn& turn) {
  Fighter& me = turn.Me;
  if (me.PushSteps == 0) return;
  Place(turn, --me.PushSteps == 0 ? me.PushEnd : me.X + me.PushSpeed);
}

void Shoot(Turn& turn) {
  for (Shot& shot : turn.Battle.Shots) {
    if (shot.Side >= 0) continue;
    shot = {std::int8_t(turn.Side), 0, turn.Battle.Invoker == turn.Side, 0, turn.Me.X, turn.Facing};
    return turn.Tell(Event::ShotFlies, int(&shot - turn.Battle.Shots.data()));
  }
}

void MoveShots(Turn& turn) {
  for (Shot& shot : turn.Battle.Shots) {
    if (shot.Side != turn.Side) continue;
    const ShotData& data = shot.Burst ? turn.Data.BurstShot : turn.Data.SkillShot;
    const bool armed = shot.Hits == 0 || shot.Age >= data.Every;
    if (armed && Touches(turn, shot.X - data.Reach, shot.X + data.Reach) && turn.Battle.Hits.size() < 8) {
      ++shot.Hits, shot.Age = 0;
      const int attack = FindAttack(turn.Data, shot.Burst ? AttackType::BurstAttack : AttackType::SkillAttack, 1);
      turn.Battle.Hits.push_back({std::int8_t(turn.Side), std::int8_t(attack), shot.Hits});
      turn.Tell(Event::Strikes, attack, shot.Hits);
    }
    if (shot.Hits == data.Hits || ++shot.Age > data.Life) {
      shot.Side = -1;
      turn.Tell(Event::ShotEnds, int(&shot - turn.Battle.Shots.data()));
      continue;
    }
    shot.X += shot.Facing * data.Speed / 30 * (shot.Hits ? data.Damping : 1);
  }
}
