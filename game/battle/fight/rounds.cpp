#include <algorithm>

#include "game/battle/fight/turn.h"

namespace {

constexpr float StartX = 3;
constexpr int Opening = 45, CutIn = 25, SlowFinish = 27, Conclusion = 75, Pause = 60, RunOff = 36, RunIn = 12,
              Boss = 60;

const std::vector<FighterData>& Team(const Battle& battle, int side) { return battle.Start->Teams[side]; }

void WaitIn(Battle& battle, BattleState state, int steps) {
  battle.State = state, battle.Wait = std::int16_t(steps), battle.Waited = 0;
}

void Tell(Battle& battle, Event::Kind kind, int side, int id = 0) { Turn(battle, side).Tell(kind, id); }

void BringIn(Battle& battle, int side, int member, float x) {
  for (Shot& shot : battle.Shots)
    if (shot.Side == side) shot = {};
  Fighter& fighter = battle.Fighters[side] = {};
  fighter.Member = std::int8_t(member), fighter.X = x;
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

void StartRound(Battle& battle) {
  const Rules& rules = battle.Start->Rules;
  if (battle.Round == 0 || rules.Pairs)
    BringIn(battle, 0, rules.Pairs ? battle.Round : 0, -StartX);
  else
    battle.Fighters[0].X = -StartX;
  BringIn(battle, 1, battle.Round, StartX);
  if (battle.Round == 0 || rules.LimitPerRound) battle.Rest = rules.Limit;
  const bool boss = battle.Round < int(battle.Start->Boss.size()) && battle.Start->Boss[battle.Round];
  Open(battle, (battle.Round == 0 || rules.Pairs ? Opening : RunIn) + (boss ? Boss : 0));
}

void Live(Battle& battle, const std::array<CmdType, 2>& commands) {
  for (int i : {0, 1}) {
    const int side = i ^ battle.Start->Rules.First;
    Turn turn(battle, side, commands[side]);
    Fighter& me = turn.Me;
    Act(turn);
    Advance(turn);
    if (me.Bursting && (me.Burst -= turn.Data.BurstDrain) <= 0) FinishBurst(turn);
    if (me.Recast > 0) --me.Recast;
    MovePush(turn);
    if (me.Stop > 0) --me.Stop;
    MoveShots(turn);
  }
}

// While an overdrive holds the fight: first the cut-in, in which all stands still, then the invoker's move. Its
// opponent stands until it is struck. Time, gauges and recasts rest.
void Hold(Battle& battle) {
  if (battle.CutIn > 0) {
    if (--battle.CutIn > 0) return;
    Turn invoker(battle, battle.Invoker);
    EnterAttack(invoker, AttackType::BurstAttack, 1);
    return;
  }
  for (int side : {0, 1}) {
    Turn turn(battle, side);
    if (side == battle.Invoker || turn.Me.Action == ActionState::Damage || turn.Me.Action == ActionState::DamageOver) {
      Advance(turn), MovePush(turn), MoveShots(turn);
      if (turn.Me.Stop > 0) --turn.Me.Stop;
    }
  }
  Turn invoker(battle, battle.Invoker);
  if (invoker.Me.Motion == Motion::Attack) return;
  battle.Invoker = -1;
  FinishBurst(invoker);
  invoker.Tell(Event::OverdriveEnds);
}

void StartNextOverdrive(Battle& battle) {
  if (battle.Invoker >= 0 || battle.Overdrives.empty()) return;
  battle.Invoker = battle.Overdrives.front(), battle.CutIn = CutIn;
  battle.Overdrives.erase(battle.Overdrives.begin());
  Tell(battle, Event::CutIn, battle.Invoker);
}

bool Fallen(const Battle& battle, int side) { return battle.Hp[side][battle.Fighters[side].Member] < 1; }

int Winner(const Battle& battle) {
  const int mine = battle.Hp[0][battle.Fighters[0].Member], other = battle.Hp[1][battle.Fighters[1].Member];
  if (battle.Start->Rules.ByHp) return mine == other ? -1 : mine < other;
  return Fallen(battle, 0) == Fallen(battle, 1) ? -1 : Fallen(battle, 0);
}

void Conclude(Battle& battle, bool won, bool otherWon) {
  const auto status = [](bool wins) { return wins ? BattleResultStatus::Win : BattleResultStatus::Lose; };
  battle.Results = {status(won), status(otherWon)};
  WaitIn(battle, BattleState::Conclusion, Conclusion);
  Tell(battle, Event::Concludes, 0);
}

// A round is over: who goes on, or how does it all end?
void Judge(Battle& battle) {
  const Rules& rules = battle.Start->Rules;
  const int winner = Winner(battle);
  if (rules.Pairs) {
    battle.Winners.push_back(std::int8_t(winner));
    if (winner != 0 && rules.LossEnds) return Conclude(battle, false, true);
    if (!IsFinalRound(battle)) return WaitIn(battle, BattleState::WaveMove, Pause);
    const auto most = [&](int side) {
      return std::count(battle.Winners.begin(), battle.Winners.end(), side) * 2 > int(battle.Winners.size());
    };
    return Conclude(battle, most(0), most(1));
  }
  if (Fallen(battle, 0)) {
    ++battle.Tally.Downs;
    if (battle.Fighters[0].Member + 1 >= int(Team(battle, 0).size())) return Conclude(battle, false, true);
    return WaitIn(battle, BattleState::PlayerChange, Pause);
  }
  if (IsFinalRound(battle)) return Conclude(battle, true, false);
  WaitIn(battle, BattleState::WaveMove, Pause + RunOff);
}

// The slow finishing blow: in every round of a match, else only where the battle ends.
bool HasFinish(const Battle& battle) {
  const Rules& rules = battle.Start->Rules;
  return IsFinalRound(battle) || (rules.Pairs && (!rules.LossEnds || Fallen(battle, 0)));
}

void TimeUp(Battle& battle) {
  Tell(battle, Event::TimeUp, 0);
  if (battle.Start->Rules.Pairs && !battle.Start->Rules.LossEnds) return Judge(battle);
  Turn mine(battle, 0);
  mine.Hp = 0, mine.Me.Damage = {};
  Change(mine, ActionState::DamageOver, true);
  Conclude(battle, false, true);
}

void Play(Battle& battle, const std::array<CmdType, 2>& commands) {
  if (battle.Invoker >= 0) {
    Hold(battle);
  } else {
    Live(battle, commands);
    if (battle.Rest > 0) --battle.Rest;
    StartNextOverdrive(battle);
  }
  ResolveHits(battle);
  if (battle.Invoker >= 0) return;
  if (Fallen(battle, 0) || Fallen(battle, 1)) {
    if (!HasFinish(battle)) return Judge(battle);
    WaitIn(battle, BattleState::Finish, SlowFinish);
    battle.Overdrives.clear();
    Tell(battle, Event::Finishes, Fallen(battle, 0));
  } else if (battle.Rest == 0) {
    TimeUp(battle);
  }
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
    case Order::Show:
      battle.Invoker = 0, battle.CutIn = 1;
      return;
    case Order::Continue:
      if (battle.State != BattleState::End) return;
      battle.Results = {}, battle.Rest = battle.Start->Rules.Limit;
      if (battle.Start->Rules.Pairs) battle.Winners.pop_back();
      BringIn(battle, 0, battle.Start->Rules.Pairs ? battle.Round : 0, -StartX);
      battle.Fighters[0].Burst = Team(battle, 0)[battle.Fighters[0].Member].BurstMax;
      battle.Fighters[1].X = StartX;
      return Open(battle, Opening);
  }
}

// What follows a state that only waits.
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
      return Open(battle, Opening);
    default:
      return;
  }
}

}  // namespace

void Turn::Tell(Event::Kind kind, int id, int value) const {
  if (Battle.Events.size() < Battle.Events.capacity())
    Battle.Events.push_back({kind, std::int8_t(Side), std::int16_t(id), value});
}

Battle::Battle(std::shared_ptr<const BattleStart> data) : Start(std::move(data)) {
  for (int side : {0, 1})
    for (std::size_t i = 0; i < Start->Teams[side].size(); ++i) Hp[side][i] = Start->Teams[side][i].MaxHp;
}

void Step(Battle& battle, const Input& input) {
  battle.Events.clear();
  if (battle.Step++ == 0) return StartRound(battle);  // not in the constructor: nobody would hear its events
  Obey(battle, input.Order);
  if (battle.Wait > 0 && (++battle.Waited, --battle.Wait == 0))
    Next(battle);  // first: no event of this step speaks of a fighter who has left
  if (battle.State == BattleState::Play) return Play(battle, input.Commands);
  Live(battle, {});
  battle.Hits.clear();
}

bool IsFinalRound(const Battle& battle) { return battle.Round + 1 >= int(battle.Start->Teams[1].size()); }
float Tempo(const Battle& battle) { return battle.State == BattleState::Finish ? 0.3f : 1; }

std::uint64_t Digest(const Battle& battle) {
  std::uint64_t hash = 14695981039346656037ull;
  const auto mix = [&](const void* data, std::size_t size) {
    for (std::size_t i = 0; i < size; ++i) hash = (hash ^ static_cast<const std::uint8_t*>(data)[i]) * 1099511628211ull;
  };
  mix(&battle.Hp, sizeof battle.Hp), mix(&battle.Rest, sizeof battle.Rest), mix(&battle.State, 1);
  for (const Fighter& f : battle.Fighters)
    mix(&f.X, 4), mix(&f.Burst, 4), mix(&f.Action, 1), mix(&f.Motion, 1), mix(&f.Time, 2);
  return hash;
}
