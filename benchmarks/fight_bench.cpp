#include <benchmark/benchmark.h>

#include "engine/base/files.h"
#include "tests/fight/play.h"

// At least five million steps a second on one core.
static void Fight(benchmark::State& state) {
  const Fighters fighters = ReadExampleFighters(ContentFolder() / "fighters.json");
  const auto start = Duel(fighters, 0, 1);
  const Played recorded = Play(start, {{4, 4}, 1}, true);
  std::int64_t steps = 0;
  for (auto _ : state) {
    Battle battle(start);
    for (const Input& input : recorded.Inputs) Step(battle, input);
    benchmark::DoNotOptimize(battle);
    steps += std::int64_t(recorded.Inputs.size());
  }
  state.SetItemsProcessed(steps);
}
BENCHMARK(Fight);
