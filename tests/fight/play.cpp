#include "tests/fight/play.h"

#include <atomic>
#include <thread>

Played Play(std::shared_ptr<const BattleStart> start, Players players, bool records) {
  constexpr int TooLong = 30 * 60 * 30;
  Battle battle(std::move(start));
  AIController left(LevelOf(players.Levels[0]), 0, players.Seed * 2 + 1);
  AIController right(LevelOf(players.Levels[1]), 1, players.Seed * 2 + 1000001);
  Played played;
  while (battle.State != BattleState::End && battle.Step < TooLong) {
    const Input input{.Commands = {left.Next(battle), right.Next(battle)}};
    if (records) played.Inputs.push_back(input);
    Step(battle, input);
    played.Seconds += battle.State == BattleState::Play ? 1.0f / 30 : 0;
  }
  played.Ended = battle.State == BattleState::End;
  played.Digest = Digest(battle);
  for (int side : {0, 1}) {
    if (battle.Results[std::size_t(side)] == BattleResultStatus::Win) played.Winner = side;
  }
  return played;
}

std::vector<Played> PlayAll(unsigned count, const std::function<Played(unsigned)>& play) {
  std::vector<Played> played(count);
  std::atomic<unsigned> next = 0;
  std::vector<std::jthread> workers;
  for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i) {
    workers.emplace_back([&] {
      for (unsigned at; (at = next++) < count;) played[at] = play(at);
    });
  }
  workers.clear();
  return played;
}
