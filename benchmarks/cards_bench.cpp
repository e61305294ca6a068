#include <benchmark/benchmark.h>

#include "game/character/card_marks.h"
#include "game/master/card_rows.h"
#include "game/player/user_manager.h"
#include "tests/flow/client.h"

namespace {

// A player with 3,000 cards, each with nine panels for its limit break, and the real tables. Half a frame is 8 ms.
struct RichPlayer {
  RichPlayer() {
    MasterSet set;
    MasterVersions versions;
    for (const MasterTable& table : MasterTables()) {
      const auto text = ReadFile(ContentFolder() / "tables" / (std::string(table.Name) + ".json"));
      set[table.Name].MessagePack = table.FromText(*text).value();
    }
    App::Get<MasterData>().DiffUpdate(std::move(set), versions);
    UserResponse response;
    auto& cards = response.Characters.emplace().Updated.emplace();
    for (int i = 0; i < 3000; ++i) {
      auto card = std::make_shared<UserCharacterModel>();
      card->ObjectCd = "card" + std::to_string(i);
      card->CharacterCardId = CharacterCardMap.All()[std::size_t(i) % CharacterCardMap.All().size()].CharacterCardId;
      card->Level = 1 + i % 40;
      card->AbilityLevel1 = card->AbilityLevel2 = 1 + i % 10;
      for (int panel = 1; panel <= 9; ++panel) card->LimitBreakPanels.push_back({1, panel, 2, 1});
      cards.push_back(std::move(card));
    }
    Answer = ToMessagePack(response);
    Take();
  }
  void Take() { App::Get<UserManager>().Merge(*FromMessagePack<UserResponse>(Answer)); }

  App Game{{.ByHand = true}};
  App::Scope Scope{Game};
  std::string Answer;
};

void TakeThreeThousandCards(benchmark::State& state) {
  RichPlayer player;
  for (auto _ : state) player.Take();
}

void SortByTotalPower(benchmark::State& state) {
  RichPlayer player;
  const auto& cards = *App::Get<UserManager>().GetUser().Characters;
  for (auto _ : state) {
    std::vector<std::pair<int, const UserCharacterModel*>> order;
    order.reserve(cards.size());
    for (const auto& card : cards) order.emplace_back(card->GetViewDeckTotalPower(), card.get());
    std::ranges::sort(order, std::greater());
    benchmark::DoNotOptimize(order.data());
  }
}

// As many icons as a list shows. Some marks depend on all other cards.
void MarkThirtyIcons(benchmark::State& state) {
  RichPlayer player;
  for (auto _ : state) {
    for (std::size_t i = 0; i < 30; ++i) benchmark::DoNotOptimize(MarksForList(*PlayersCards()[i]).Use);
  }
}

BENCHMARK(MarkThirtyIcons)->Unit(benchmark::kMillisecond);
BENCHMARK(TakeThreeThousandCards)->Unit(benchmark::kMillisecond);
BENCHMARK(SortByTotalPower)->Unit(benchmark::kMillisecond);

}  // namespace
