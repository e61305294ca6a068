#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>

#include "engine/base/files.h"
#include "game/art/game_pictures.h"
#include "game/battle/show/staging/staging_view.h"
#include "game/master/master_data.h"
#include "server/local.h"

namespace {

double ProcessorMs() { return double(std::clock()) * 1000 / CLOCKS_PER_SEC; }

// All frames of an overdrive, drawn in software. `worst` is the CPU time of a frame in ms, in the most expensive third
// of a second. At most 66: two cores at 30 frames a second.
void StagedScene(benchmark::State& state) {
  const GamePictures source;
  App app({.Source = &source, .Content = ContentFolder(), .ByHand = true});
  App::Scope scope(app);
  StartInProcessServer();
  App::Get<MasterData>().LoadLocalMasters();
  auto& view = app.Root().Add<StagingView>();
  const StagedMove& move = *StagingOf(int(state.range(0)));
  constexpr int Third = 10;
  double worst = 0;
  for (auto _ : state) {
    state.PauseTiming();
    view.Prepare({.Move = &move,
                  .Me = {.Appearance = 1041, .Attribute = 30},
                  .Foe = {.Appearance = 3001},
                  .Background = "bg_ing_bt_00101"});
    app.Step(0);
    app.GetWindow()->GetPictures().Finish();
    app.Step(0);
    state.ResumeTiming();
    double before = ProcessorMs();
    for (int step = -CutInSteps; step < move.Length; ++step) {
      view.Play(float(step));
      app.Step(1 / 30.0f);
      app.GetWindow()->Compose();
      if (step % Third) continue;
      const double now = ProcessorMs();
      if (step > -CutInSteps + Third) worst = std::max(worst, (now - before) / Third);
      before = now;
    }
  }
  state.counters["worst"] = worst;
}

BENCHMARK(StagedScene)
    ->Apply([](benchmark::internal::Benchmark* bench) {
      for (const int attack : {7010, 7040, 7080, 7130, 7140, 7170, 7201}) bench->Arg(attack);
    })
    ->Iterations(1)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();

}  // namespace
