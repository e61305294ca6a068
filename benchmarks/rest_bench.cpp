#include <benchmark/benchmark.h>

#include "engine/base/files.h"
#include "engine/draw/window.h"
#include "engine/scene/player.h"
#include "game/art/game_pictures.h"
#include "game/flow/script.h"
#include "game/master/master_data.h"
#include "server/local.h"

namespace {

void Home(Player& player) {
  OpenByName("Mypage");
  player.Wait("LoginBonusReceiveEffectPopup").Sleep(2);
  while (player.Sees("LoginBonusReceiveEffectPopup")) player.Tap("backgroundButton").Sleep(2);
  player.Tap("DailyAppealPopup.nextStepButton").WaitGone("DailyAppealPopup");
}
void Story(Player& player) {
  OpenByName("Adventure");
  player.Wait("AdventureView");
}
void Fight(Player& player) {
  OpenByName("InGame");
  player.Tap("AdventureView.skipButton").Wait("WAVE 1/1").Sleep(2).Tap("autoButton");
}

// What a second on the screen costs the processor where no graphics chip fills the pixels: there the window shows 30
// frames a second. 1000 ms of it are one core, which a player hears. At most, at 1334 × 750 and 1920 × 1080: home at
// rest 500 and 1000, a story that waits 1000, a fight 1500.
template <void (*Open)(Player&)>
void Second(benchmark::State& state) {
  GamePictures source;
  App app({.Source = &source,
           .Content = ContentFolder(),
           .Width = int(state.range(0)),
           .Height = int(state.range(1)),
           .ByHand = true});
  App::Scope scope(app);
  ServeWithin();
  App::Get<MasterData>().LoadLocalMasters();
  Player player(app);
  Open(player);
  player.Sleep(5);
  Window& window = *app.GetWindow();
  window.Compose();
  for (auto _ : state) {
    for (int frame = 0; frame < 30; ++frame) {
      const int before = window.Presented();
      app.Step(App::FrameByHand);
      if (window.Presented() != before) window.Compose();
    }
  }
}

void Sizes(benchmark::internal::Benchmark* bench) {
  bench->Args({1334, 750})->Args({1920, 1080})->Iterations(8)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
}
BENCHMARK(Second<Home>)->Apply(Sizes);
BENCHMARK(Second<Story>)->Apply(Sizes);
BENCHMARK(Second<Fight>)->Apply(Sizes);

}  // namespace
