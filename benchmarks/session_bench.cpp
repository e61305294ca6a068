#include <benchmark/benchmark.h>

#include "game/core/scene_names.h"
#include "game/master/card_rows.h"
#include "game/master/skill_rows.h"
#include "tests/flow/client.h"
#include "tests/folder.h"

namespace {

// 30,000 cards with their appearances.
MasterSet LargeSet() {
  std::vector<CharacterCardModel> cards(30000);
  std::vector<CharacterSeriesAppearanceModel> appearances(6000);
  std::vector<CardLevelGroupModel> levels(2000);
  std::vector<AbilityModel> abilities(9000);
  for (int i = 0; i < int(cards.size()); ++i) {
    CharacterCardModel& card = cards[std::size_t(i)];
    card.CharacterCardId = i + 1;
    card.CharacterAppearanceId = i / 5 + 1;
    card.ReleaseAt = "20240101000000";
    card.MinHp = card.MaxHp = 1000 + i;
  }
  for (int i = 0; i < int(appearances.size()); ++i) {
    appearances[std::size_t(i)].CharacterAppearanceId = i + 1;
    appearances[std::size_t(i)].CardName = "灯籠の守り手";
    appearances[std::size_t(i)].DescriptionR = "夜ごと灯りをともして歩く。その灯りは、迷った者を家まで導くという。";
  }
  for (int i = 0; i < int(levels.size()); ++i) levels[std::size_t(i)] = {i / 100 + 1, i % 100 + 1, i * 100};
  for (int i = 0; i < int(abilities.size()); ++i) abilities[std::size_t(i)].AbilityId = i + 1;
  MasterSet set;
  for (const MasterTable& table : MasterTables()) set[table.Name].MessagePack = "\x90";
  set["m_character_card"].MessagePack = ToMessagePack(cards);
  set["m_character_series_appearance"].MessagePack = ToMessagePack(appearances);
  set["m_card_level_group"].MessagePack = ToMessagePack(levels);
  set["m_ability"].MessagePack = ToMessagePack(abilities);
  return set;
}

// From the stored bytes to complete tables. At most 60 ms.
void LoadMasterData(benchmark::State& state) {
  const Folder data;
  {
    App app({.Data = data.Path, .ByHand = true});
    App::Scope scope(app);
    MasterVersions versions;
    for (const MasterTable& table : MasterTables()) versions[table.Name] = 1;
    App::Get<MasterData>().DiffUpdate(LargeSet(), versions);
  }
  for (auto _ : state) {
    App app({.Data = data.Path, .ByHand = true});
    App::Scope scope(app);
    App::Get<MasterData>().LoadLocalMasters();
    App::Get<MasterData>().SetMasters();
    benchmark::DoNotOptimize(CharacterCardMap.Find(29999));
    benchmark::DoNotOptimize(CharacterSeriesAppearanceMap.Find(5999));
    benchmark::DoNotOptimize(AbilityMap.Find(8999));
    benchmark::DoNotOptimize(CardLevelGroupMap.Find(7).size());
  }
}
// The part of it that decodes the largest table.
void LoadMasterDataCards(benchmark::State& state) {
  const std::string cards = LargeSet()["m_character_card"].MessagePack;
  for (auto _ : state) benchmark::DoNotOptimize(FromMessagePack<std::vector<CharacterCardModel>>(cards));
}
BENCHMARK(LoadMasterData)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(LoadMasterDataCards)->Name("LoadMasterData/cards")->Unit(benchmark::kMillisecond);

// From the start of the program to the first complete frame. At most 250 ms.
void StartToFirstPicture(benchmark::State& state) {
  for (auto _ : state) {
    GamePictures pictures;
    App app({.Source = &pictures, .Content = ContentFolder()});
    App::Scope scope(app);
    StartInProcessServer();
    App::Get<MasterData>().LoadLocalMasters();
    Go(SceneNames::Top);
    Pictures& all = app.GetWindow()->GetPictures();
    do {
      app.Step(1 / 60.0f);
      all.Finish();  // waits without using the processor, which the workers need
    } while (all.Busy());
  }
}
BENCHMARK(StartToFirstPicture)->Unit(benchmark::kMillisecond)->UseRealTime();

// CPU time of the program from its start to the title, with a clock driven by hand. At most 300 ms for each step.
void StartToTitle(benchmark::State& state) {
  for (auto _ : state) {
    Client client;
    client.ToTitle();
  }
}
void StartButtonToHome(benchmark::State& state) {
  for (auto _ : state) {
    state.PauseTiming();
    auto client = std::make_unique<Client>();
    client->ToTitle();
    state.ResumeTiming();
    client->ToHome();
    state.PauseTiming();
    client.reset();
    state.ResumeTiming();
  }
}
BENCHMARK(StartToTitle)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(StartButtonToHome)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
