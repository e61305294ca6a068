#include <algorithm>
#include <stdexcept>
#include <utility>

#include "game/battle/fight/turn.h"

namespace {

constexpr float StartX = 3;
constexpr int SlowFinish = 27, Conclusion = 75, Pause = 60;
constexpr int RunOff = 30, Fade = 6, RunIn = 12;  // from wave to wave

const std::vector<FighterData>& Team(const Battle& battle, int side) { return battle.Start->Teams[side]; }

// Also drops the overdrives that wait or play.
void WaitIn(Battle& battle, BattleState state, int steps) {
  battle.Overdrives.clear();
  battle.Invoker = -1;
  battle.CutIn = 0;
  battle.State = state;
  battle.Wait = std::int16_t(steps);
  battle.Waited = 0;
  battle.BeginsRound = false;
}

void Tell(Battle& battle, Event::Kind kind, int side, int id = 0) { Turn(battle, side).Tell(kind, id); }

bool Fallen(const Battle& battle, int side) { return HpOf(battle, side) < 1; }

void BringIn(Battle& battle, int side, int member, float x) {
  for (Shot& shot : battle.Shots)
    if (shot.Side == side) shot = {};
  Fighter& fighter = battle.Fighters[side] = {};
  fighter.Member = std::int8_t(member);
  fighter.X = x;
  const FighterData& data = Team(battle, side)[member];
  battle.Hp[side][member] = data.MaxHp;
  fighter.Burst = data.BurstStart * data.BurstMax;
  Tell(battle, Event::Entered, side, member);
}

void Open(Battle& battle, int steps) {
  WaitIn(battle, BattleState::Start, steps);
  for (int side : {0, 1}) {
    Turn turn(battle, side);
    CheckAbilities(turn);
  }
  Tell(battle, Event::Opens, 0, battle.Round);
}

// The player's fighter runs in from the left, and its chain of hits starts anew.
void RunIntoWave(Battle& battle) {
  Turn mine(battle, 0);
  mine.Me.X = -10;
  mine.Me.Combo = mine.Me.Hits = 0;
  mine.Me.Counted = -1;
  Enter(mine, Motion::Step);
  Push(mine, 10 - StartX, RunIn);
}

void StartRound(Battle& battle) {
  const Rules& rules = battle.Start->Rules;
  const bool runs = battle.Round > 0 && !rules.Pairs;
  if (!runs) BringIn(battle, 0, battle.Round, -StartX);
  if (runs && Fallen(battle, 0)) BringIn(battle, 0, battle.Fighters[0].Member + 1, -StartX);
  BringIn(battle, 1, battle.Round, StartX);
  if (runs) RunIntoWave(battle);
  if (battle.Round == 0 || rules.LimitPerRound) battle.Rest = rules.Limit;
  const bool boss = battle.Round < int(battle.Start->Boss.size()) && battle.Start->Boss[std::size_t(battle.Round)];
  Open(battle, (runs ? RunIn : OpeningSteps) + (boss ? BossSteps : 0));
  battle.BeginsRound = true;
}

void LookAtEachOther(Battle& battle) {
  for (Fighter& fighter : battle.Fighters) fighter.Seen = {fighter.X, fighter.Touchable};
}

// Burst mode is not used up on the way to the next wave.
bool IsBetweenWaves(const Battle& battle) {
  return battle.State == BattleState::WaveMove || (battle.State == BattleState::Start && battle.BeginsRound);
}

void Live(Battle& battle, const std::array<CmdType, 2>& commands) {
  LookAtEachOther(battle);
  for (int i : {0, 1}) {
    const int side = i ^ battle.Start->Rules.First;
    Turn turn(battle, side, commands[side]);
    Fighter& me = turn.Me;
    Act(turn);
    Advance(turn);
    if (me.Bursting && !IsBetweenWaves(battle) && (me.Burst -= turn.Data.BurstDrain) <= 0) FinishBurst(turn);
    if (me.Recast > 0) --me.Recast;
    MovePush(turn);
    if (me.Stop > 0) --me.Stop;
    if (std::exchange(me.ShotWish, false)) Shoot(turn);
    MoveShots(turn);
  }
}

void Body(Turn& turn) {
  Advance(turn);
  MovePush(turn);
  if (turn.Me.Stop > 0) --turn.Me.Stop;
}

// A step during an overdrive: first the cut-in, in which nothing moves, then the invoker's move. The opponent stands
// still until it is struck. Time, gauges, recasts and the opponent's shots are paused.
void Hold(Battle& battle) {
  Turn invoker(battle, battle.Invoker), other = invoker.Other();
  if (battle.CutIn > 0) {
    if (--battle.CutIn > 0) return;
    invoker.Me.Stop = 0;  // the hit stop of the blow before ends here
    EnterAttack(invoker, AttackType::BurstAttack, 1);
    return;
  }
  LookAtEachOther(battle);
  Body(invoker);
  MoveShots(invoker);
  // The opponent still lands, stands up or ends its step back, so it does not stay out of reach. After the last blow it
  // stays on the ground until the move is over.
  const AttackData* attack = invoker.Attack(invoker.Me.Attack);
  if (attack && invoker.Me.NextCue == int(attack->Cues.size()) && other.Me.Motion == Motion::Ground) other.Me.Time = 0;
  const bool moves = other.Me.Action == ActionState::DamageOver || other.Me.Action == ActionState::BackStep;
  if (moves) Act(other);
  if (moves || other.Me.Action == ActionState::Damage) Body(other);
  if (invoker.Me.Motion == Motion::Attack) return;
  battle.Invoker = -1;
  FinishBurst(invoker);
  invoker.Tell(Event::OverdriveEnds);
}

void StartNextOverdrive(Battle& battle) {
  if (battle.Overdrives.empty()) return;
  battle.Invoker = battle.Overdrives.front();
  battle.CutIn = CutInSteps;
  battle.Overdrives.erase(battle.Overdrives.begin());
  Tell(battle, Event::CutIn, battle.Invoker);
}

// In a match a round may be drawn. In a quest the last wave is won when its enemy falls, even if the player's fighter
// falls too; any other wave only when the player's fighter still stands.
int Winner(const Battle& battle) {
  const Rules& rules = battle.Start->Rules;
  const int mine = HpOf(battle, 0), other = HpOf(battle, 1);
  if (rules.ByHp) return mine == other ? -1 : mine < other;
  if (IsMatch(rules)) return Fallen(battle, 0) == Fallen(battle, 1) ? -1 : Fallen(battle, 0);
  return IsFinalRound(battle) ? !Fallen(battle, 1) : Fallen(battle, 0);
}

void Conclude(Battle& battle, bool won, bool otherWon) {
  const auto status = [](bool wins) { return wins ? BattleResultStatus::Win : BattleResultStatus::Lose; };
  battle.Results = {status(won), status(otherWon)};
  WaitIn(battle, BattleState::Conclusion, Conclusion);
  Tell(battle, Event::Concludes, 0);
}

void JudgeMatch(Battle& battle) {
  if (!IsFinalRound(battle)) return WaitIn(battle, BattleState::WaveMove, Pause);
  const auto most = [&](int side) {
    return std::count(battle.Winners.begin(), battle.Winners.end(), side) * 2 > int(battle.Winners.size());
  };
  Conclude(battle, most(0), most(1));
}

void MoveOn(Battle& battle) {
  WaitIn(battle, BattleState::WaveMove, Pause + (battle.Start->Rules.Pairs ? 0 : RunOff) + Fade);
}

// Decides what follows a round: the next one, a replacement, or the end of the battle.
void Judge(Battle& battle) {
  const Rules& rules = battle.Start->Rules;
  const int winner = Winner(battle);
  if (IsMatch(rules) || winner == 0) battle.Winners.push_back(std::int8_t(winner));
  if (IsMatch(rules)) return JudgeMatch(battle);
  if (winner == 0) {
    if (IsFinalRound(battle)) return Conclude(battle, true, false);
    return MoveOn(battle);
  }
  ++battle.Tally.Downs;
  if (!HasReplacement(battle)) return Conclude(battle, false, true);
  if (Fallen(battle, 1)) return MoveOn(battle);
  WaitIn(battle, BattleState::PlayerChange, Pause);
}

// The slow finishing blow: in every round of a match, else only where the battle may end.
bool HasFinish(const Battle& battle) {
  const Rules& rules = battle.Start->Rules;
  return IsFinalRound(battle) || IsMatch(rules) || (rules.LossEnds && Fallen(battle, 0));
}

void TimeUp(Battle& battle) {
  Tell(battle, Event::TimeUp, 0);
  if (IsMatch(battle.Start->Rules)) return Judge(battle);
  Turn mine(battle, 0);
  mine.Hp = 0;
  ++battle.Tally.Downs;
  mine.Me.Damage = {};
  Change(mine, ActionState::DamageOver, true);
  Conclude(battle, false, true);
}

// From wave to wave the fighter runs off to the right, past the fallen enemy.
void RunOffAfterPause(Battle& battle) {
  if (battle.State != BattleState::WaveMove || battle.Start->Rules.Pairs || battle.Waited != Pause || Fallen(battle, 0))
    return;
  Turn mine(battle, 0);
  Enter(mine, Motion::Step);
  Push(mine, 20 - mine.Me.X, RunOff);
}

void Play(Battle& battle, const std::array<CmdType, 2>& commands) {
  if (battle.Invoker >= 0) {
    Hold(battle);
  } else {
    Live(battle, commands);
    if (battle.Rest > 0) --battle.Rest;
  }
  ResolveHits(battle);
  if (battle.Invoker >= 0) return;
  if (Fallen(battle, 0) || Fallen(battle, 1)) {
    if (!HasFinish(battle)) return Judge(battle);
    WaitIn(battle, BattleState::Finish, SlowFinish);
    return Tell(battle, Event::Finishes, Fallen(battle, 0));
  }
  if (battle.Rest == 0) return TimeUp(battle);
  StartNextOverdrive(battle);
}

// After a lost battle the first member comes back, in a series the one of the lost round, to the same enemy.
void Continue(Battle& battle) {
  const Rules& rules = battle.Start->Rules;
  if (battle.State != BattleState::End || battle.Results[0] != BattleResultStatus::Lose || IsMatch(rules)) return;
  battle.Results = {};
  battle.Rest = rules.Limit;
  BringIn(battle, 0, rules.Pairs ? battle.Round : 0, -StartX);
  battle.Fighters[0].Burst = DataOf(battle, 0).BurstMax;
  battle.Fighters[1].X = StartX;
  Open(battle, battle.Round == 0 || rules.Pairs ? OpeningSteps : 1);
}

void Obey(Battle& battle, Order order) {
  Turn mine(battle, 0);
  switch (order) {
    case Order::None:
      return;
    case Order::Retire:
      if (battle.State == BattleState::Play) Conclude(battle, false, true);
      return;
    case Order::FillGauge:
      mine.Me.Burst = mine.Data.BurstMax;
      return;
    case Order::Finisher:
      mine.Me.Deadly = true;
      return;
    case Order::Continue:
      return Continue(battle);
  }
}

// Enters the next state when the time of a waiting one is over.
void Next(Battle& battle) {
  switch (battle.State) {
    case BattleState::Start:
      battle.State = BattleState::Play;
      return Tell(battle, Event::Fight, 0);
    case BattleState::Finish:
      return Judge(battle);
    case BattleState::Conclusion:
      battle.State = BattleState::End;
      return Tell(battle, Event::Ended, 0);
    case BattleState::WaveMove:
      ++battle.Round;
      return StartRound(battle);
    case BattleState::PlayerChange:
      BringIn(battle, 0, battle.Fighters[0].Member + 1, battle.Fighters[0].X);
      return Open(battle, OpeningSteps);
    default:
      return;
  }
}

}  // namespace

void Turn::Tell(Event event) const {
  event.Side = std::int8_t(Side);
  if (Battle.Events.size() < Battle.Events.capacity()) Battle.Events.push_back(event);
}

Battle::Battle(std::shared_ptr<const BattleStart> data) : Start(std::move(data)) {
  for (std::size_t side : {0, 1}) {
    const std::vector<FighterData>& team = Start->Teams[side];
    if (team.empty() || team.size() > TeamMax) throw std::length_error("a team has 1 to 16 fighters");
    for (std::size_t i = 0; i < team.size(); ++i) Hp[side][i] = team[i].MaxHp;
  }
}

void Step(Battle& battle, const Input& input) {
  battle.Events.clear();
  if (battle.Step++ == 0) return StartRound(battle);  // not in the constructor, whose events would be lost
  Obey(battle, input.Order);
  if (battle.Wait > 0) {  // first, so that no event of this step is about a fighter that has been replaced
    ++battle.Waited;
    if (--battle.Wait == 0) Next(battle);
  }
  if (battle.State == BattleState::Play) return Play(battle, input.Commands);
  RunOffAfterPause(battle);
  Live(battle, {});
  battle.Hits.clear();
}

bool IsMatch(const Rules& rules) { return rules.Pairs && !rules.LossEnds; }

bool IsFinalRound(const Battle& battle) {
  const std::size_t mine = Team(battle, 0).size(), other = Team(battle, 1).size();
  return battle.Round + 1 >= int(battle.Start->Rules.Pairs ? std::min(mine, other) : other);
}

bool HasReplacement(const Battle& battle) {
  const Rules& rules = battle.Start->Rules;
  return !rules.Pairs && !rules.LossEnds && battle.Fighters[0].Member + 1 < int(Team(battle, 0).size());
}

bool IsDecided(const Battle& battle) {
  using enum BattleState;
  return battle.State == Finish || battle.State == Conclusion || battle.State == End;
}

float Tempo(const Battle& battle) { return battle.State == BattleState::Finish ? FinishTempo : 1; }

std::uint64_t Digest(const Battle& battle) {
  std::uint64_t hash = 14695981039346656037ull;
  const auto mix = [&](const auto&... parts) {
    const auto bytes = [&](const void* data, std::size_t size) {
      for (std::size_t i = 0; i < size; ++i)
        hash = (hash ^ static_cast<const std::uint8_t*>(data)[i]) * 1099511628211ull;
    };
    (bytes(&parts, sizeof parts), ...);
  };
  mix(battle.Step, battle.State, battle.Wait, battle.Round, battle.Hp, battle.Rest, battle.Invoker, battle.CutIn);
  // Seen from the other side a zero may be negative: added to 0 it is one again.
  for (const Fighter& f : battle.Fighters)
    mix(f.Member, f.Action, f.Motion, f.Attack, f.Time, f.Settling, f.ComboWish, f.Bursting, f.Touchable, f.HitIndex,
        f.Counter, f.Stop, f.Recast, f.X + 0.0f, f.Burst, f.PushSteps, f.PushEnd + 0.0f, f.Combo, f.Hits, f.Received,
        f.AttackBoost, f.DefenseBoost, f.GaugeBoost);
  for (const Shot& shot : battle.Shots)
    if (shot.Side >= 0) mix(shot.Side, shot.Hits, shot.Age, shot.X + 0.0f, shot.Y);
  return hash;
}
