// The screens of the player's cards, with a scripted player.
#include <gtest/gtest.h>

#include "engine/scene/layout.h"
#include "game/character/card_make.h"
#include "game/character/card_question.h"
#include "game/character/show/character_list_view.h"
#include "game/character/show/point_conversion.h"
#include "game/core/stage.h"
#include "game/flow/script.h"
#include "game/icons/character_card.h"
#include "game/icons/contentable_icon.h"
#include "game/player/library_collection_manager.h"
#include "game/player/user_manager.h"
#include "tests/flow/client.h"

namespace {

using enum CharacterEnums::Rarity;

struct CardScreens : testing::Test {
  CardScreens() {
    Game.ToHome();
    Cards().clear();
  }
  UserCharacters& Cards() {
    auto& cards = App::Get<UserManager>().GetUser().Characters;
    return cards ? *cards : cards.emplace();
  }
  UserCharacterModel& Add(int cardId, int level = 1) {
    auto card = std::make_shared<UserCharacterModel>(CreateCharacter({.CardId = cardId, .Level = level}));
    card->ObjectCd = "n" + std::to_string(Cards().size());
    return *Cards().emplace_back(std::move(card));
  }
  // The ids of the remaining cards, in order.
  std::string Shown(const FilterSortContext& context) {
    std::string ids;
    for (const auto& card : UserFilterAndSort(Cards(), context)) ids += card->ObjectCd + " ";
    return ids;
  }
  Client Game;
  App::Scope Scope{Game.Game};
};

TEST(CardTour, CanBePlayed) {
  Client client;
  PlayScript(client.Game, ContentFolder().parent_path() / "tests/tours/3-cards.txt", "");
  App::Scope scope(client.Game);
  EXPECT_EQ(App::Get<Layouts>().Faults(), std::vector<std::string>());
}

// 10111 (N) and 10112 (R) are cards of one character with the attribute power. 10124 (SR) has speed. 10512 (R) is
// another character.
TEST_F(CardScreens, FilterAndOrder) {
  Add(10512, 7);
  Add(10112, 3);
  Add(10124, 3).ProtectFlag = 1;
  Add(10111, 9);
  Add(10112, 5);
  using Context = FilterSortContext;
  const std::pair<Context, std::string> cases[] = {
      {{.Sort = SortType::Level}, "n1 n2 n4 n0 n3 "},  // equal levels are sorted by card
      {{.Sort = SortType::Level, .IsDescendent = true}, "n3 n0 n4 n2 n1 "},
      {{.Sort = SortType::Rarity}, "n3 n0 n1 n4 n2 "},
      {{.Sort = SortType::Count}, "n0 n2 n3 n1 n4 "},
      {{.Sort = SortType::Count, .IsDescendent = true}, "n1 n4 n0 n2 n3 "},
      {{.Rarities = {R, N}, .Sort = SortType::Level}, "n1 n4 n0 n3 "},
      {{.Attributes = {CharacterEnums::Attribute::Speed}, .IsLocked = true}, "n2 "},
      {{.Races = {CharacterEnums::Race::Monster, CharacterEnums::Race::Spirits}, .Sort = SortType::Level},
       "n1 n2 n4 n0 n3 "},  // a filter for everything hides nothing
      {{.Where = WhereFilterType::Event}, "n2 "},
      {{.SeriesIds = {-5}}, ""},
  };
  for (const auto& [context, expected] : cases) EXPECT_EQ(Shown(context), expected) << int(context.Sort);
  // Each race has its own switch.
  const auto without = [&](CharacterEnums::Race race) { return UserFilterAndSort(Cards(), {.Races = {race}}).size(); };
  EXPECT_EQ(without(CharacterEnums::Race::Monster) + without(CharacterEnums::Race::Spirits), Cards().size());
}

TEST_F(CardScreens, LibraryAndSecretCards) {
  const CharacterCardModel *n = CharacterCardMap.Find(10111), *r = CharacterCardMap.Find(10112),
                           *sr = CharacterCardMap.Find(10124);
  using Rows = std::vector<const CharacterCardModel*>;
  EXPECT_EQ(FilterAndSortBy({r, sr, n}, {.Sort = SortType::TotalPower, .IsDescendent = true}), (Rows{sr, r, n}));
  EXPECT_EQ(FilterAndSortBy({r, sr, n}, {.Rarities = {N, SR}, .Sort = SortType::Rarity}), (Rows{n, sr}));

  using CharacterEnums::Race;
  EXPECT_TRUE(FilterAndSortBy({r, sr, n}, {.Type = FilterType::CharacterCard, .Races = {Race::Monster, Race::Spirits}})
                  .empty());

  const SecretCardModel hp{.SecretCardId = 1, .SecretCardRarity = 4, .HpPlus = 5},
      atk{.SecretCardId = 2, .SecretCardRarity = 1, .AtkPlus = 5},
      both{.SecretCardId = 3, .SecretCardRarity = 2, .HpPlus = 5, .AtkPlus = 5};
  const auto shown = [&](const FilterSortContext& context) {
    std::string ids;
    for (const auto* card : FilterAndSortBy({&atk, &both, &hp}, {1, 2}, context))
      ids += std::to_string(card->SecretCardId);
    return ids;
  };
  EXPECT_EQ(shown({.Sort = SortType::ByIndex}), "123");
  EXPECT_EQ(shown({.Sort = SortType::Rarity, .IsDescendent = true}), "132");
  EXPECT_EQ(shown({.Passives = {CharacterEnums::Parameter::Hp}, .Sort = SortType::ByIndex}), "13");
  EXPECT_EQ(shown({.DoYouHave = true, .Sort = SortType::ByIndex}), "12");
}

// The filter offers everything that was ever collected, and tag skills that have been active. The names of others are
// hidden.
TEST_F(CardScreens, WhatWasCollectedIsKnownEverywhere) {
  Add(10112);
  auto& library = App::Get<LibraryCollectionManager>().Library;
  library.LibraryCharacters = {{.CharacterCardId = 10512}};
  library.LibraryTagSkills.clear();
  const TagModel& tag = *Cards()[0]->TagModels().at(0);
  const int series = CreateCharacter({.CardId = 10512}).CharacterSeriesMaster().SeriesId;
  Go(SceneNames::CharacterList);
  Game.By.Wait("filterButton").Tap("filterButton").Tap("tagSkillFilter");
  Game.By.Wait("発動済みのタッグスキルがありません。").Back();
  Game.By.Tap("seriesFilter");
  EXPECT_TRUE(Game.By.Sees("MultiSelectPopup." + SeriesMap.OrFirst(series).SeriesName));
  Game.By.Back().Back();
  Game.By.Hold("characterItemListView[0]").Wait("statusPanel");
  EXPECT_EQ(Game.By.Read("statusPanel.tags[0]"), "????");
  library.LibraryTagSkills = {{.TagSkillId = tag.TagId}};
  Game.By.Back().Wait("characterItemListView[0]").Hold("characterItemListView[0]").Wait("statusPanel");
  EXPECT_EQ(Game.By.Read("statusPanel.tags[0]"), tag.TagName);
}

TEST_F(CardScreens, AResetOfTheFilterConfirmsNoOrder) {
  Add(10112);
  Go(SceneNames::CharacterList);
  Player& by = Game.By;
  EXPECT_EQ(by.Read("sortButton"), "キャラ順");
  by.Tap("sortButton").Tap("レベル順").Tap("フィルター").Tap("buttonClean").Back();
  EXPECT_EQ(by.Read("sortButton"), "キャラ順");
  by.Tap("sortButton").Tap("レベル順").Tap("フィルター").Tap("buttonClean").Tap("buttonExecute");
  EXPECT_EQ(by.Read("sortButton"), "レベル順");
}

// Neither all of no tag skills nor hiding every race changes the list.
TEST_F(CardScreens, WhatHidesNoCardIsNoFilter) {
  App::Get<LibraryCollectionManager>().Library.LibraryTagSkills = {{.TagSkillId = Add(10112).TagModels().at(0)->TagId}};
  Go(SceneNames::CharacterList);
  Player& by = Game.By;
  by.Tap("filterButton").Tap("tagSkillFilter").Tap("isAndCondition").Tap("MultiSelectPopup.executeButton");
  by.Tap("raceToggles[0]").Tap("raceToggles[1]").Tap("buttonExecute");
  EXPECT_FALSE(by.Sees("絞り込み中"));
  by.Tap("filterButton").Tap("raceToggles[0]").Tap("buttonExecute");
  EXPECT_TRUE(by.Sees("絞り込み中"));
}

TEST_F(CardScreens, ConversionCountsWhatIsGivenAndWon) {
  Add(10111);
  App::Get<UserManager>().GetUser().Decks.front()->Slots[1].linkCharacterCds = {Add(10112).ObjectCd};
  const auto plus = std::ranges::find(CharacterCardMap, SRPlus, &CharacterCardModel::Rarity);
  Add(plus->CharacterCardId);
  Add(plus->CharacterCardId);
  const PointConversion result = DefinePointConversion(Cards());
  EXPECT_EQ(result.Counts, (std::array{2, 0, 0, 1, 1}));
  EXPECT_EQ(result.AfterPoint - result.BeforePoint, 1 + 5 + 100 + 100);
  ASSERT_EQ(result.Bonuses.size(), 1u);
  EXPECT_EQ(result.Bonuses[0].After - result.Bonuses[0].Before, 2);
  EXPECT_NE(result.Warning.find("チーム"), std::string::npos);
  EXPECT_EQ(result.Warning.find("修行"), std::string::npos);
}

TEST_F(CardScreens, ThousandsOfCardsTakeAFewIcons) {
  for (int i = 0; i < 3000; ++i) Add(i % 2 ? 10111 : 10512, 1 + i % 40);
  Go(SceneNames::CharacterList);
  auto& list = static_cast<List&>(*Game.By.Wait("characterItemListView[0]").Find("characterItemListView"));
  EXPECT_EQ(list.Count(), 3000u);
  const auto icons = [&] { return list.Children().front()->Children().size(); };
  list.ShowRow(2999);
  Game.By.Sleep(0.1f);
  EXPECT_NE(list.CellAt(2999), nullptr);
  EXPECT_LE(icons(), 60u);

  Game.By.Drag("characterItemListView", {0, 300}, 0.15f).Hold("MaskedCharacterIcon");
  EXPECT_TRUE(Game.By.Sees("CharacterListView")) << "who halts the list and waits asks for no card";
}

TEST_F(CardScreens, OneIconStandsForAnyReward) {
  auto& icon = App::Get<Stage>().Effects.Add<ContentableIcon>("reward");
  icon.Fill({ContentType::Item, 6003, 12000}, true);
  EXPECT_EQ(Game.By.Read("reward.numText"), "x1万");
  icon.Fill({ContentType::Card, 10112, 1});
  EXPECT_FALSE(Game.By.Sees("reward.itemIcon"));
  Game.By.Hold("reward.characterIcon").Wait("statusPanel");
  EXPECT_FALSE(Game.By.Sees("lockButton")) << "nobody owns this card";
  EXPECT_EQ(App::Get<Layouts>().Faults(), std::vector<std::string>());
}

TEST_F(CardScreens, ACardThatNobodyHasIsCovered) {
  auto& card = App::Get<Stage>().Effects.Add<MaskedCharacterCard>("card");
  int held = 0;
  card.Held = [&] { ++held; };
  card.SetCharacter(*CharacterCardMap.Find(10112), false, true);
  Game.By.Wait("card.album/unknown").Hold("card", 1.5f);
  EXPECT_EQ(held, 1);
  card.SetCharacter(*CharacterCardMap.Find(10112), true, false);
  EXPECT_FALSE(Game.By.Sees("card.album/unknown"));
}

TEST_F(CardScreens, ACardThatCanGrowNoFurtherHasWhatItsBackPromises) {
  const auto card = std::make_shared<UserCharacterModel>(CreateByCatalog(*CharacterCardMap.Find(10512)));
  card->SecretCards = std::make_shared<SecretBonus>(SecretBonus{300, 20, 10});
  ShowCardDetail(card);
  Game.By.Wait("cardReverseButton").Tap("cardReverseButton");
  for (const auto& [most, now] :
       {std::pair("maxTotalPower", "totalPower"), {"maxHp", "hp"}, {"maxAtk", "atk"}, {"maxDef", "def"}})
    EXPECT_EQ(Game.By.Read(Format("card.{0}", most)), Game.By.Read(Format("statusPanel.{0}", now))) << most;
}

TEST_F(CardScreens, AnEmptyListOfCardsSaysSo) {
  Cards().clear();
  Go(SceneNames::CharacterList);
  Game.By.Wait("対象カードがありません。").Tap("exchangeButton").Tap("exchangePointExecuteButton");
  Game.By.Wait("変換対象のカードが選ばれていません");
}

}  // namespace
