#include <algorithm>
#include <cmath>

#include "game/battle/fight/turn.h"

namespace {

constexpr float Body = 0.6f, Height = 2;  // half a body's width, and its height
constexpr float Apart = 2 * Body;         // the least distance between two fighters
constexpr float Stride = 1.5f;            // that a tap out of reach steps forward at most

bool Crosses(const Turn& turn, float from, float to) {
  return std::max(from, to) >= turn.Foe.Seen.X - Body && std::min(from, to) <= turn.Foe.Seen.X + Body;
}

bool Queue(Turn& turn, int attack, int index) {
  if (turn.Battle.Hits.size() == turn.Battle.Hits.capacity() || IsDecided(turn.Battle)) return false;
  turn.Battle.Hits.push_back({std::int8_t(turn.Side), std::int8_t(attack), std::int8_t(std::min(index, 127))});
  const AttackData& data = turn.Data.Attacks[std::size_t(attack)];
  turn.Tell({.What = Event::Strikes, .Id = std::int16_t(attack), .Value = index, .How = WeightOf(data, index)});
  return true;
}

struct Way {
  float X = 0, Y = 0;
  float Length() const { return std::sqrt(X * X + Y * Y); }
  Way Scaled(float length) const {
    const float now = Length();
    return now > 0 ? Way{X / now * length, Y / now * length} : Way{};
  }
};

const std::vector<ShotData>& Volley(const Turn& turn, bool burst) {
  return burst ? turn.Data.BurstShot : turn.Data.SkillShot;
}

// Moves the shot's count on. False after its last hit or at the end of its time.
bool Flies(Turn& turn, Shot& shot, const ShotData& data) {
  const bool armed = shot.Hits == 0 || shot.Age >= data.Every;
  const bool meets = turn.Foe.Seen.Touchable && std::fabs(shot.Y) <= Height + data.Reach &&
                     Crosses(turn, shot.X - data.Reach, shot.X + data.Reach);
  const int attack = FindAttack(turn.Data, shot.Burst ? AttackType::BurstAttack : AttackType::SkillAttack, 1);
  if (armed && meets && attack >= 0 && Queue(turn, attack, turn.Me.ShotHits + 1)) {
    ++turn.Me.ShotHits;
    shot.Age = 0;
    if (++shot.Hits == data.Hits) return false;
  }
  return shot.Age++ < data.Life;
}

void Move(const Turn& turn, Shot& shot, const ShotData& data) {
  const int step = shot.Age - 1;
  const float speed = At(data.Speeds, step) * (shot.Hits > 0 ? data.Damping : 1);
  Way way = Way{shot.SpeedX, shot.SpeedY}.Scaled(speed);
  shot.X += way.X / StepsASecond;
  shot.Y += way.Y / StepsASecond;
  if (!data.Turns.empty()) {  // pulled sideways, towards the target's chest
    const Way ahead = way.Scaled(1), target{turn.Foe.X - shot.X, -shot.Y};
    const float along = target.X * ahead.X + target.Y * ahead.Y;
    Way aside{target.X - ahead.X * along, target.Y - ahead.Y * along};
    if (aside.Length() > 1) aside = aside.Scaled(1);
    const float pull = At(data.Turns, step) / StepsASecond;
    way.X += aside.X * pull;
    way.Y += aside.Y * pull;
  }
  shot.SpeedX = way.X;
  shot.SpeedY = way.Y;
}

}  // namespace

// One hit of the motion that plays: a box from the fighter forward. A miss counts as a hit of the motion, too.
void Reach(Turn& turn) {
  Fighter& me = turn.Me;
  ++me.HitIndex;
  const AttackData& attack = turn.Data.Attacks[me.CurrentAttack];
  if (!Crosses(turn, me.X, me.X + turn.Facing * attack.Reach)) return;
  if (turn.Foe.Seen.Touchable) {
    Queue(turn, me.CurrentAttack, me.HitIndex);
  } else if (turn.Foe.Action == ActionState::BackStep) {  // dodged
    Turn other = turn.Other();
    AddBurst(other, attack.Burst / float(std::max<int>(1, attack.Hits)));
  }
}

// Keeps the fighter inside the arena and apart from the opponent, except on the way to the next wave.
void Place(Turn& turn, float x) {
  if (turn.Battle.State != BattleState::WaveMove) {
    const float before = turn.Foe.X - turn.Facing * Apart;
    x = std::clamp(turn.Side == 0 ? std::min(x, before) : std::max(x, before), -Wall, Wall);
  }
  turn.Me.X = x;
}

void Push(Turn& turn, float forward, int steps) {
  Fighter& me = turn.Me;
  const float from = me.X;
  Place(turn, from + turn.Facing * forward);
  me.PushEnd = me.X;
  me.X = from;
  me.PushSteps = std::int16_t(std::max(1, steps));
  me.PushSpeed = forward * turn.Facing / me.PushSteps;
}

// An attacker keeps its distance while it goes forward, and a swing that would end short of the opponent goes further.
void Lunge(Turn& turn, float forward, int steps) {
  const AttackData& attack = turn.Data.Attacks[std::size_t(turn.Me.CurrentAttack)];
  const float room = std::max(0.0f, turn.Distance() - Near), missing = turn.Distance() - attack.Reach;
  if (IsSwing(attack)) forward = std::max(forward, std::min(missing, Stride));
  Push(turn, std::min(forward, room), steps);
}

void MovePush(Turn& turn) {
  Fighter& me = turn.Me;
  if (me.PushSteps == 0 || me.Stop > 0) return;  // a push waits for the end of the hit stop
  Place(turn, --me.PushSteps == 0 ? me.PushEnd : me.X + me.PushSpeed);
}

void Shoot(Turn& turn) {
  const bool burst = turn.Battle.Invoker == turn.Side;
  const std::vector<ShotData>& volley = Volley(turn, burst);
  // With several Shot cues in a move, each sends the next shot of the volley; a single cue sends them all.
  const AttackData* attack = turn.Attack(turn.Me.Attack);
  const bool inTurn = attack && std::ranges::count(attack->Cues, MoveCue::Shot, &MoveCue::What) > 1;
  for (std::size_t kind = 0; kind < volley.size(); ++kind) {
    if (inTurn && kind != std::size_t(turn.Me.NextCue) % volley.size()) continue;
    const auto free = std::find_if(turn.Battle.Shots.begin(), turn.Battle.Shots.end(),
                                   [](const Shot& shot) { return shot.Side < 0; });
    if (free == turn.Battle.Shots.end()) return;
    const ShotData& data = volley[kind];
    *free = {.Side = std::int8_t(turn.Side),
             .Kind = std::int8_t(kind),
             .Burst = burst,
             .X = turn.Me.X,
             .SpeedX = data.Cos * turn.Facing,
             .SpeedY = data.Sin};
    turn.Tell(Event::ShotFlies, int(free - turn.Battle.Shots.begin()));
  }
}

void MoveShots(Turn& turn) {
  for (Shot& shot : turn.Battle.Shots) {
    if (shot.Side != turn.Side) continue;
    const ShotData& data = Volley(turn, shot.Burst)[std::size_t(shot.Kind)];
    if (Flies(turn, shot, data)) {
      Move(turn, shot, data);
    } else {
      shot.Side = -1;
      turn.Tell(Event::ShotEnds, int(&shot - turn.Battle.Shots.data()));
    }
  }
}
