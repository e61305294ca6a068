#include <benchmark/benchmark.h>

#include "engine/base/files.h"
#include "tests/fight/play.h"

// Should reach five million steps a second on one core.
static void Fight(benchmark::State& state) {
  const Fighters fighters = ReadExampleFighters(ContentFolder() / "fighters.json");
  std::vector<std::pair<std::shared_ptr<const BattleStart>, std::vector<Input>>> battles;
  for (int tool = 0; tool < int(fighters.size()); ++tool) {
    const auto start = StartOf(fighters, Modes[DuelMode], {{{{tool}, {tool + 1}}}});
    battles.emplace_back(start, Play(start, unsigned(tool), true).Inputs);
  }
  std::int64_t steps = 0;
  for (auto _ : state) {
    for (const auto& [start, inputs] : battles) {
      Battle battle(start);
      for (const Input& input : inputs) Step(battle, input);
      benchmark::DoNotOptimize(battle);
      steps += std::int64_t(inputs.size());
    }
  }
  state.SetItemsProcessed(steps);
}
BENCHMARK(Fight);
