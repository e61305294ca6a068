// Two machines fight one battle over a line that loses, delays, doubles and reorders their messages.
#include <gtest/gtest.h>

#include <algorithm>
#include <iostream>
#include <mutex>

#include "engine/base/files.h"
#include "game/pvp/online/lockstep.h"
#include "server/online/link_faults.h"
#include "tests/fight/play.h"

namespace {

constexpr double TurnTime = 1000.0 / 30;

struct Machine {
  Machine(const std::shared_ptr<BattleStart>& start, int player, unsigned seed)
      : Now(start), Hand(player, seed), Link(player) {}

  void Turn() {
    if (Link.HasRoom()) {
      Link.Give(Hand.Next(Now), Now.State == BattleState::Play);
      ++Given;
      if (Now.Step > 100 && Now.State == BattleState::Play) Delays.push_back(Given - Now.Step);
    }
    const auto both = Link.Take();
    if (!both || Now.State == BattleState::End) return;
    Step(Now, {.Commands = {(*both)[0].Cmd, (*both)[1].Cmd}});
    Digests.push_back(Digest(Now));
    for (const Event& event : Now.Events) ++Seen[event.What];
  }

  Battle Now;
  AIController Hand;
  Lockstep Link;
  std::multimap<double, std::string> Arrives, Pings;  // by arrival time in milliseconds
  double Next = 0;                                    // time of its next turn
  int Given = 0, Turns = 0;
  std::vector<int> Delays;  // steps until a command takes effect; 1: at once
  std::vector<std::uint64_t> Digests;
  std::map<Event::Kind, int> Seen;
};

struct Match {
  Match(const std::shared_ptr<BattleStart>& start, const LinkFaults& line, unsigned seed)
      : Machines{Machine(start, 0, seed), Machine(start, 1, seed % 3 == 0 ? seed : seed + 1000)} {
    std::mt19937 random(seed);
    Machines[1].Next = double(random() % 120);  // they start at different times
    while (Time < 1e6 && !(Machines[0].Link.IsSettled() && Machines[1].Link.IsSettled())) {
      const std::size_t who = Machines[0].Next <= Machines[1].Next ? 0 : 1;
      Machine &one = Machines[who], &other = Machines[1 - who];
      Time = one.Next;
      one.Next +=
          TurnTime + (++one.Turns % 900 == 0 && line.Loss > 0 ? 150 : 0);  // sometimes a machine hangs for a moment
      const auto arrived = one.Arrives.upper_bound(Time), pinged = one.Pings.upper_bound(Time);
      for (auto at = one.Arrives.begin(); at != arrived; ++at) one.Link.Hear(DecodeInput(at->second).value());
      for (auto at = one.Pings.begin(); at != pinged; ++at) one.Link.Hear(DecodePing(at->second).value());
      one.Arrives.erase(one.Arrives.begin(), arrived), one.Pings.erase(one.Pings.begin(), pinged);
      do one.Turn();
      while (one.Link.Hurries());
      if (one.Now.State == BattleState::End) one.Link.Suspend();
      const std::string datagram = Encode(one.Link.Outgoing());
      for (const int after : line.Arrivals(random)) other.Arrives.emplace(Time + after, datagram);
      if (one.Turns % 30 == 0) other.Pings.emplace(Time + 2 * line.Delay, Encode(one.Link.Ping()));
      if (one.Now.State != BattleState::End) Fought = Time;
    }
  }
  bool IsEqual() const {
    return Machines[0].Now.State == BattleState::End && Machines[0].Digests == Machines[1].Digests &&
           Machines[0].Now.Winners == Machines[1].Now.Winners && Machines[0].Now.Results == Machines[1].Now.Results;
  }
  double StepsASecond() const { return double(Machines[0].Digests.size()) * 1000 / Fought; }
  // The number of steps after which nearly all commands have taken effect.
  int Delay() const {
    int most = 0;
    for (const Machine& one : Machines) {
      std::vector<int> delays = one.Delays;
      std::ranges::sort(delays);
      most = std::max(most, delays.at(delays.size() * 99 / 100));
    }
    return most;
  }

  std::array<Machine, 2> Machines;
  double Time = 0, Fought = 0;
};

// In every third battle both fighters do the same and fall at the first blow, so that both may fall at once. Every
// fourth runs out of time.
std::shared_ptr<BattleStart> StartOf(unsigned seed) {
  static const Fighters fighters = ReadExampleFighters(ContentFolder() / "fighters.json");
  const int left = int(seed), right = seed % 3 == 0 ? left : int(seed / 6);
  auto start = StartOf(fighters, *ModeNamed("online"), {{{{left, left + 1, left + 2}, {right, right + 1, right + 2}}}});
  if (seed % 4 == 0) start->Rules.Limit = 20 * 30;
  for (auto& team : start->Teams) {
    for (FighterData& fighter : team) fighter.MaxHp = seed % 3 == 0 ? 1 : fighter.MaxHp;
  }
  return start;
}

TEST(LockstepSafety, BothMachinesFightTheSameBattle) {
  constexpr unsigned Count = 200;
  std::vector<int> seen(Event::Ended + 1);
  std::mutex lock;
  int equal = 0, doubleKnockOuts = 0;
  double slowest = 1000;
  PlayAll(Count, [&](unsigned seed) {
    const Match match(StartOf(seed), {.Loss = 10, .Doubled = 10, .Delay = 0, .Jitter = 80}, seed);
    const std::lock_guard guard(lock);
    equal += match.IsEqual();
    slowest = std::min(slowest, match.StepsASecond());
    const Battle& now = match.Machines[0].Now;
    for (std::size_t round = 0; round < now.Winners.size(); ++round)
      doubleKnockOuts += now.Hp[0][round] == 0 && now.Hp[1][round] == 0;
    for (const auto& [what, count] : match.Machines[0].Seen) seen[std::size_t(what)] += count;
    return Played();
  });
  EXPECT_EQ(equal, Count);
  EXPECT_GE(slowest, 25);
  for (const Event::Kind what : {Event::Boosted, Event::CutIn, Event::TimeUp}) EXPECT_GT(seen[what], 20) << what;
  EXPECT_GT(doubleKnockOuts, 0);
  std::cout << "steps a second on a bad line: " << slowest << " and more; bursts " << seen[Event::Boosted]
            << ", overdrives " << seen[Event::CutIn] << ", time-ups " << seen[Event::TimeUp] << ", double knock-outs "
            << doubleKnockOuts << "\n";
}

TEST(Lockstep, ActsSoonOnAGoodLineAndKeepsItsPaceOnAFarOne) {
  int latest = 0;
  double nearest = 1000, farthest = 1000;
  for (unsigned seed = 1; seed <= 20; ++seed) {
    const Match near(StartOf(seed), {.Delay = 5}, seed), far(StartOf(seed), {.Delay = 80}, seed);
    latest = std::max(latest, near.Delay());
    nearest = std::min(nearest, near.StepsASecond());
    farthest = std::min(farthest, far.StepsASecond());
  }
  EXPECT_LE(latest, 3);
  EXPECT_GE(nearest, 29);
  EXPECT_GE(farthest, 25);
  std::cout << "on a good line commands act within " << latest << " steps, at " << nearest
            << " steps a second; over 80 ms there are " << farthest << "\n";
}

}  // namespace
