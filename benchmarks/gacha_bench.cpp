#include <benchmark/benchmark.h>

#include <ctime>

#include "benchmarks/drawn_game.h"
#include "game/flow/popups.h"

namespace {

// The frames that show a rare card, drawn in software. `frame` is the CPU time of a frame in ms. At most 66: two cores
// at 30 frames a second.
void RevealedCard(benchmark::State& state) {
  DrawnGame game;
  OpenPopup("GachaRevealPopup");
  game.By.Wait("GachaRevealPopup").Sleep(0.1f);
  const std::clock_t before = std::clock();
  int frames = 0;
  for (auto _ : state) {
    for (int frame = 0; frame < 120; ++frame, ++frames) {
      game.Game.Step(1 / 60.0f);
      game.Game.GetWindow()->Compose();
    }
  }
  state.counters["frame"] = double(std::clock() - before) * 1000 / CLOCKS_PER_SEC / frames;
}
BENCHMARK(RevealedCard)->Iterations(1)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
