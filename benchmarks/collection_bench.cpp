#include <benchmark/benchmark.h>

#include <ctime>

#include "benchmarks/drawn_game.h"
#include "game/flow/popups.h"
#include "game/master/card_rows.h"

namespace {

// Repeats the real cards until there are three thousand.
void MakeManyCards() {
  const auto all = CharacterCardMap.All();
  std::vector<CharacterCardModel> cards(all.begin(), all.end());
  const std::size_t real = cards.size();
  while (cards.size() < 3000) {
    cards.push_back(cards[cards.size() % real]);
    cards.back().CharacterCardId = 100000 + int(cards.size());
  }
  MasterSet set;
  set["m_character_card"].MessagePack = ToMessagePack(cards);
  App::Get<MasterData>().DiffUpdate(std::move(set), {{"m_character_card", 99}});
}

// Scrolls fast through a collection of three thousand cards. `frame` is the CPU time of a frame in ms, including
// drawing in software. `step` is the time without drawing, and should stay below 4 ms.
void ScrollCollection(benchmark::State& state) {
  DrawnGame game;
  Player& by = game.By;
  OpenPopup("LibraryPopup");
  by.Wait("LibraryPopup").Sleep(0.5f);
  MakeManyCards();
  by.Back().WaitGone("LibraryPopup");
  OpenPopup("LibraryPopup");
  by.Wait("libCharacter.list").Sleep(0.5f);
  std::clock_t spent = 0, stepped = 0;
  int frames = 0;
  for (auto _ : state) {
    by.Drag("libCharacter.list", {0, -400}, 0.1f);
    for (int frame = 0; frame < 60; ++frame, ++frames) {
      const std::clock_t before = std::clock();
      game.Game.Step(1 / 60.0f);
      stepped += std::clock() - before;
      game.Game.GetWindow()->Compose();
      spent += std::clock() - before;
    }
  }
  state.SetLabel(by.Read("libCharacter.total"));
  state.counters["frame"] = double(spent) * 1000 / CLOCKS_PER_SEC / frames;
  state.counters["step"] = double(stepped) * 1000 / CLOCKS_PER_SEC / frames;
}
BENCHMARK(ScrollCollection)->Iterations(5)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
