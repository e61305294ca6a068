// Raising skills and limit breaks, on the screen and on the server.
#include <gtest/gtest.h>

#include "engine/scene/layout.h"
#include "game/card/skill_fortify_rules.h"
#include "game/character/card_question.h"
#include "game/character/card_screens.h"
#include "game/character/character_manager.h"
#include "game/character/filter_sort_logic.h"
#include "game/character/fortify_materials.h"
#include "game/character/show/strength_view.h"
#include "game/core/collections.h"
#include "game/flow/scene_manager.h"
#include "game/flow/script.h"
#include "game/player/user_manager.h"
#include "tests/flow/client.h"

namespace {

TEST(GrowthTour, CanBePlayed) {
  Client client;
  PlayScript(client.Game, ContentFolder().parent_path() / "tests/tours/8-growth.txt", "");
  App::Scope scope(client.Game);
  EXPECT_EQ(App::Get<Layouts>().Faults(), std::vector<std::string>());
}

struct Strength : testing::Test {
  Strength() { There.ToHome(); }
  Account& Server() { return There.Account(); }
  std::string Chosen() {
    return App::Get<GameSceneManager>().CurrentScene()->Given(SceneNames::CharacterStrength).Card;
  }
  UserCharacterPtr Mine(const std::string& code) { return App::Get<UserManager>().GetUser().GetCharacter(code); }
  static constexpr const char* Twin = "c9";  // a new player has another card like this one
  Client There;
  App::Scope Scope{There.Game};
  Player& By = There.By;
};

TEST_F(Strength, MaterialsAreUsedUpOnceAndTheSkillsRise) {
  Go(SceneNames::CharacterStrength({.Card = Twin}));
  By.Wait("autoButton");
  const std::string code = Chosen();
  const int levels = Mine(code)->TotalSkillLevel();
  const std::size_t cards = Server().Characters.size();
  const int gold = Server().Info.Gold();
  By.Tap("autoButton").Tap("cardFortifyButton").Wait("SkillFortifyByCardConfirmPopup.list[0]");
  There.Server->Mishaps["character/skillFortifyByCharacter"] = Mishap::From("lost,times=1");
  By.Tap("SkillFortifyByCardConfirmPopup.okButton").Wait("ConnectionErrorPopup").Tap("retryButton");
  By.Wait("スキル強化成功").Tap("MessagePopup.closeButton");
  EXPECT_GT(Mine(code)->TotalSkillLevel(), levels);
  EXPECT_EQ(Server().Characters.size(), cards - 1);
  EXPECT_EQ(App::Get<UserManager>().GetUser().Characters->size(), cards - 1);
  EXPECT_EQ(Server().Info.Gold(), gold - 300);
  const int raised = Mine(code)->TotalSkillLevel();
  By.Hold("plusButton");
  EXPECT_GT(std::stoi(By.Read("consumption")), 2) << "it counts on while it is held";
  while (By.Read("consumption") != "2") By.Tap("minusButton");
  By.Tap("itemFortifyButton").Tap("SkillFortifyByItemPopup.okButton");
  By.Wait("スキル強化(アイテム)").Tap("MessagePopup.closeButton");
  EXPECT_EQ(Mine(code)->TotalSkillLevel(), raised + 2);
  EXPECT_EQ(Server().Info.Gold(), gold - 300 - CostPerFortify(Mine(code)->Rarity(), 2));
}

TEST_F(Strength, AChoiceWaitsWhileACardIsLookedAtAndPerhapsLocked) {
  Go(SceneNames::CharacterStrength({.Card = Twin}));
  By.Wait("selectButton").Tap("selectButton").Wait("SkillFortifyByCardPopup");
  By.Tap("SkillFortifyByCardPopup.list[0]").Hold("SkillFortifyByCardPopup.list[0]").Wait("lockButton");
  EXPECT_FALSE(By.Sees("SkillFortifyByCardPopup"));
  By.Back().Wait("SkillFortifyByCardPopup");
  EXPECT_EQ(By.Read("SkillFortifyByCardPopup.count"), "1 / 10");
  By.Hold("SkillFortifyByCardPopup.list[0]").Wait("lockButton").Tap("lockButton");
  By.Back().Wait("SkillFortifyByCardPopup");
  EXPECT_EQ(By.Read("SkillFortifyByCardPopup.count"), "0 / 10");
  EXPECT_TRUE(By.Sees("SkillFortifyByCardPopup.list[0].protect"));
}

// The player is asked for cards only while there are some to choose.
TEST_F(Strength, WithoutAChoiceTheTextSaysWhetherThereAreMaterials) {
  constexpr const char *asks = "強化に使用するカードを選択してください。", *none = "強化可能なカードがありません。";
  Go(SceneNames::CharacterStrength({.Card = Twin}));
  By.Wait("autoButton").Tap("autoButton").Tap("selectButton").Tap("SkillFortifyByCardPopup.clearButton");
  By.Tap("SkillFortifyByCardPopup.okButton");
  EXPECT_EQ(By.Read("initialText"), asks);
  By.Tap("autoButton").Tap("cardFortifyButton").Tap("SkillFortifyByCardConfirmPopup.okButton");
  By.Wait("MessagePopup").Tap("MessagePopup.closeButton");
  EXPECT_EQ(By.Read("initialText"), none);
}

// A drag shows the next card, however fast the flick. Only for raising skills does the row continue from the last card
// to the first.
TEST_F(Strength, CardsAreDraggedAndHeld) {
  const UserCharacters cards = PlayersCards();
  ASSERT_GT(cards.size(), 2u);
  Go(SceneNames::CharacterStrength({.Card = cards[0]->ObjectCd}));
  By.Wait("autoButton").Drag("CardRow", {-200, 0}, 0.1f);
  EXPECT_EQ(Chosen(), cards[1]->ObjectCd);
  By.Drag("CardRow", {-30, 0}, 0.6f);
  EXPECT_EQ(Chosen(), cards[1]->ObjectCd) << "it settles on the nearest";
  By.Tap("left").Tap("left");
  EXPECT_EQ(Chosen(), cards.back()->ObjectCd);
  By.Tap("right").Tap("tab.option[0]");
  EXPECT_EQ(Chosen(), cards[0]->ObjectCd);
  EXPECT_FALSE(By.Sees("left"));
  By.Drag("CardRow", {200, 0}, 0.1f);
  EXPECT_EQ(Chosen(), cards[0]->ObjectCd);
  By.Hold("CardRow").Wait("statusPanel");
}

TEST_F(Strength, AllFourSkillsOfACardAreShown) {
  Server().Characters[0]->CharacterCardId = 10213;
  Server().Characters[0]->AbilityLevel3 = 7;
  There.Leave();
  There.ToHome();
  Go(SceneNames::CharacterStrength({.Card = Server().Characters[0]->ObjectCd}));
  By.Wait("skillStatus.icons[3]");
  EXPECT_NE(By.Read("skillStatus.icons[3].level").find(">7 <"), std::string::npos);
}

// The automatic choice leaves out cards that are in a team, in training, or locked.
TEST_F(Strength, WhatIsNeededIsNotRecommended) {
  const std::string base = Server().Characters[0]->ObjectCd;
  for (const char* code : {"locked", "training", "linked", "free"}) {
    auto twin = std::make_shared<UserCharacterModel>(*Server().Characters[0]);
    twin->ObjectCd = code;
    twin->ProtectFlag = code == std::string_view("locked");
    Server().Characters.push_back(std::move(twin));
  }
  Server().Trainings.push_back({1, "training", "20990101000000"});
  Server().Decks[0]->Slots[1].linkCharacterCds = {"linked", ""};
  There.Leave();
  There.ToHome();
  std::set<std::string> picked;
  for (const auto& card : FilterSkillFortifyCharacters(*Mine(base), PlayersCards(), true))
    picked.insert(card->ObjectCd);
  EXPECT_TRUE(picked.contains("free"));
  for (const char* needed : {"locked", "training", "linked"}) EXPECT_FALSE(picked.contains(needed)) << needed;
}

// Cards that are locked, favourite, leading or missing cannot be used up, whatever ids are sent. Then nothing is paid,
// either.
TEST_F(Strength, WhatMustStayIsNeverUsedUp) {
  auto& characters = App::Get<CharacterManager>();
  Account& player = Server();
  const auto base = player.Characters[0], other = player.Characters[1], locked = player.Characters[2];
  locked->ProtectFlag = 1;
  const auto twin = player.Characters[5];
  player.Trainings.push_back({1, twin->ObjectCd, "20990101000000"});
  const std::string leader = player.Decks[0]->Slots[0].CharacterCd;
  const int gold = player.Info.Gold();
  const std::size_t cards = player.Characters.size();
  for (const std::vector<std::string>& ids : std::vector<std::vector<std::string>>{{base->ObjectCd},
                                                                                   {other->ObjectCd, other->ObjectCd},
                                                                                   {locked->ObjectCd},
                                                                                   {leader},
                                                                                   {twin->ObjectCd},
                                                                                   {player.Characters[7]->ObjectCd},
                                                                                   {"nobody"},
                                                                                   {}}) {
    if (!ids.empty() && ids[0] == leader && base->ObjectCd == leader) continue;
    characters.Run(characters.SkillFortifiedByCharacter(base->ObjectCd, ids));
    By.Wait("MessagePopup").Tap("MessagePopup.closeButton");
    EXPECT_EQ(Server().Characters.size(), cards);
    EXPECT_EQ(Server().Info.Gold(), gold);
  }
  // More books than missing levels, and books without enough money.
  const int book = 6002, missing = base->TotalSkillMaxLevel() - base->TotalSkillLevel();
  FindBy(player.Items, &UserItemModel::ItemId, book)->Count = 99;
  for (const auto& [count, money] : {std::pair{missing + 1, 99999}, {1, 0}, {-1, 99999}}) {
    Server().Info.gold = money;
    characters.Run(characters.SkillFortifiedByItem(base->ObjectCd, book, count));
    By.Wait("MessagePopup").Tap("MessagePopup.closeButton");
    EXPECT_EQ(FindBy(Server().Items, &UserItemModel::ItemId, book)->Count, 99);
  }
}

TEST_F(Strength, TheListMarksWhoCouldTakeOverTheWinsOfALesserCard) {
  const auto lesser = Server().Characters[0], best = Server().Characters[1];
  lesser->CharacterCardId = 10112, best->CharacterCardId = 10115;
  lesser->LimitBreakPanels = {{1, 1, 1, 1}};
  There.Leave();
  There.ToHome();
  Go(SceneNames::CharacterList);
  By.Wait("limitBreakOverride");
  EXPECT_TRUE(CanOverrideLimitBreak(*Mine(best->ObjectCd)));
  EXPECT_FALSE(CanOverrideLimitBreak(*Mine(lesser->ObjectCd)));
}

TEST_F(Strength, NineBeatenOpponentsBreakTheLimit) {
  const std::string code = Server().Characters[0]->ObjectCd;
  for (int panel = 1; panel <= 9; ++panel) Server().Characters[0]->LimitBreakPanels.push_back({1, panel, 9, 9});
  There.Leave();
  There.ToHome();
  const int most = Mine(code)->UserMaxLevel();
  Go(SceneNames::CharacterStrength({.Card = code, .Breaks = true}));
  By.Wait("breakButton").Tap("breakButton").Tap("ConfirmPopup.okButton").Wait("KALTOR突破完了");
  EXPECT_EQ(Mine(code)->UserMaxLevel(), most + 20);
  By.Tap("MessagePopup.closeButton").WaitGone("breakButton");
}

// After the last opponent, the experience that was stored beyond the limit counts on all screens.
TEST_F(Strength, AWonFightLeadsBackToTheSheetAndBeyondTheLimit) {
  const auto card = Server().Characters[0];
  for (int panel = 2; panel <= 9; ++panel) card->LimitBreakPanels.push_back({1, panel, 9, 9});
  for (const auto& fighter : Server().Characters) fighter->Level = 20;
  card->Exp = 999999;
  There.Leave();
  There.ToHome();
  Go(SceneNames::CharacterStrength({.Card = card->ObjectCd, .Breaks = true}));
  By.Wait("enemies[0].current").Tap("enemies[0].area").Tap("challengeButton");
  By.Wait("sortieButton");
  By.Tap("sortieButton").Tap("CreditConfirmPopup.confirmButton").Wait("WAVE 1/1").Tap("autoButton");
  By.Patience = 240;
  By.Wait("InGameResultView").Wait("breakButton");
  EXPECT_EQ(FindBy(Server().Missions, &MissionProgress::MissionId, 12)->Count, 1) << "it is a quest like others";
  By.Tap("breakButton").Tap("ConfirmPopup.okButton").Wait("KALTOR突破完了");
  EXPECT_EQ(Mine(card->ObjectCd)->Level, 40);
  const UserModel& user = App::Get<UserManager>().GetUser();
  EXPECT_EQ(user.MembersOf(*user.Decks.front()).front()->Level, 40);
}

}  // namespace
