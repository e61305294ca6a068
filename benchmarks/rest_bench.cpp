#include <benchmark/benchmark.h>

#include <ctime>

#include "engine/base/files.h"
#include "engine/draw/window.h"
#include "engine/ui/player.h"
#include "game/art/game_pictures.h"
#include "game/core/scene_names.h"
#include "game/core/upward.h"
#include "game/flow/script.h"
#include "game/master/master_data.h"
#include "game/player/user_manager.h"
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

// The CPU time of one second on the screen when the processor draws, at 30 frames a second. 1000 ms are one full core,
// which makes the fan audible. Limits at 1334 × 750 and 1920 × 1080: home screen 500 and 1000, a waiting story 1000, a
// fight 1500.
template <void (*Open)(Player&)>
void Second(benchmark::State& state) {
  GamePictures source;
  App app({.Source = &source,
           .Content = ContentFolder(),
           .Width = int(state.range(0)),
           .Height = int(state.range(1)),
           .ByHand = true});
  App::Scope scope(app);
  StartInProcessServer();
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

// Signs in as a returning player. The server runs in this process and must not be measured.
Task<> SignIn() {
  auto& user = App::Get<UserManager>();
  co_await user.Login();
  co_await user.RequestUpdateName("星見のハル");
  co_await LoadAllUserData();
}

// The CPU time of the main thread in its longest frame, in ms, and the screen on which it happened, while a player
// visits the screens for the first and the second time. At most 50, then 20. Needs a display: xvfb-run ./bench.
void LongestFrame(benchmark::State& state) try {
  constexpr const char* screens[] = {
      "Mypage", "QuestStory", "Adventure", "InGame",     "CharacterList", "DeckFormation", "Gacha",   "Shop",
      "Friend", "Guild",      "League",    "Exhibition", "Logbo",         "BattleShip",    "Profile", "MissionPopup"};
  GamePictures source;
  App app({.Source = &source, .Content = ContentFolder(), .Windowed = true});
  App::Scope scope(app);
  StartInProcessServer();
  App::Get<MasterData>().LoadLocalMasters();
  Go(SceneNames::Top);  // all other screens need the title first
  for (int frame = 0; frame < 300; ++frame) app.Step(App::FrameByHand);
  TaskSlot signIn;
  signIn = SignIn();
  while (signIn.Running()) app.Step(App::FrameByHand);
  const auto processor = [] {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
  };
  for (auto _ : state) {
    for (const char* way : {"first", "second"}) {
      double& longest = state.counters[way].value;
      std::string where;
      for (const char* name : screens) {
        OpenByName(name);
        for (int frame = 0; frame < 45; ++frame) {
          const double before = processor();
          app.Step(App::FrameByHand);
          const double took = processor() - before;
          if (took > longest) longest = took, where = name;
        }
      }
      state.SetLabel(where);
    }
  }
} catch (const std::exception& error) {
  state.SkipWithError(error.what());
}
BENCHMARK(LongestFrame)->Iterations(1)->Unit(benchmark::kSecond)->UseRealTime();

void Sizes(benchmark::internal::Benchmark* bench) {
  bench->Args({1334, 750})->Args({1920, 1080})->Iterations(8)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
}
BENCHMARK(Second<Home>)->Apply(Sizes);
BENCHMARK(Second<Story>)->Apply(Sizes);
BENCHMARK(Second<Fight>)->Apply(Sizes);

}  // namespace
