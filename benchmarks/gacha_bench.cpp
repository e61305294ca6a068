#include <benchmark/benchmark.h>

#include <ctime>

#include "engine/base/files.h"
#include "engine/scene/player.h"
#include "game/art/game_pictures.h"
#include "game/core/upward.h"
#include "game/flow/popups.h"
#include "game/master/master_data.h"
#include "server/local.h"

namespace {

// The frames in which a precious card is shown, drawn in software. `frame`: what one costs the processor, in ms. At
// most 66, which are two cores for 30 frames a second.
void RevealedCard(benchmark::State& state) {
  GamePictures source;
  source.WhoWears = WearerOf;
  App app({.Source = &source, .Content = ContentFolder(), .ByHand = true});
  App::Scope scope(app);
  ServeWithin();
  App::Get<MasterData>().LoadLocalMasters();
  OpenPopup("GachaRevealPopup");
  Player(app).Wait("GachaRevealPopup").Sleep(0.1f);
  const std::clock_t before = std::clock();
  int frames = 0;
  for (auto _ : state) {
    for (int frame = 0; frame < 120; ++frame, ++frames) {
      app.Step(1 / 60.0f);
      app.GetWindow()->Compose();
    }
  }
  state.counters["frame"] = double(std::clock() - before) * 1000 / CLOCKS_PER_SEC / frames;
}
BENCHMARK(RevealedCard)->Iterations(1)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
