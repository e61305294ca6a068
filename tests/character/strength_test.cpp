// Raising skills and breaking limits, on the screen and against the server.
#include <gtest/gtest.h>

#include "engine/scene/layout.h"
#include "game/character/character_manager.h"
#include "game/character/strength_view.h"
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
  UserCharacterPtr Mine(const std::string& code) { return App::Get<UserManager>().GetUser().GetCharacter(code); }
  Client There;
  App::Scope Scope{There.Game};
  Player& By = There.By;
};

TEST_F(Strength, MaterialsAreUsedUpOnceAndTheSkillsRise) {
  Go(SceneNames::CharacterStrength);
  By.Wait("autoButton").Sleep(0.5f);
  const std::string code = *CharacterListSelected.Peek();
  const int levels = Mine(code)->TotalSkillLevel();
  const std::size_t cards = Server().Characters.size();
  const int gold = Server().Info.Gold();
  By.Tap("autoButton").Tap("cardFortifyButton").Wait("SkillFortifyByCardConfirmPopup.list[0]").Sleep(0.5f);
  There.Server->Mishaps["character/skillFortifyByCharacter"] = Mishap::From("lost,times=1");
  By.Tap("SkillFortifyByCardConfirmPopup.okButton").Wait("ConnectionErrorPopup").Sleep(0.5f).Tap("retryButton");
  By.Wait("スキル強化成功").Sleep(0.5f).Tap("MessagePopup.closeButton").Sleep(0.5f);
  EXPECT_GT(Mine(code)->TotalSkillLevel(), levels);
  EXPECT_EQ(Server().Characters.size(), cards - 1);
  EXPECT_EQ(App::Get<UserManager>().GetUser().Characters->size(), cards - 1);
  EXPECT_EQ(Server().Info.Gold(), gold - 300);
  const int raised = Mine(code)->TotalSkillLevel();
  By.Tap("plusButton").Tap("plusButton").Tap("itemFortifyButton").Sleep(0.5f).Tap("SkillFortifyByItemPopup.okButton");
  By.Wait("スキル強化(アイテム)").Sleep(0.5f).Tap("MessagePopup.closeButton").Sleep(0.5f);
  EXPECT_EQ(Mine(code)->TotalSkillLevel(), raised + 2);
}

// Base, protected, favourite and leading cards stay, and nothing is paid, whatever ids are sent.
TEST_F(Strength, WhatMustStayIsNeverUsedUp) {
  auto& characters = App::Get<CharacterManager>();
  Account& player = Server();
  const auto base = player.Characters[0], other = player.Characters[1], locked = player.Characters[2];
  locked->isProtect = 1;
  const std::string leader = player.Decks[0]->Slots[0].CharacterCd;
  const int gold = player.Info.Gold();
  const std::size_t cards = player.Characters.size();
  for (const std::vector<std::string>& ids : std::vector<std::vector<std::string>>{
           {base->ObjectCd}, {other->ObjectCd, other->ObjectCd}, {locked->ObjectCd}, {leader}, {"nobody"}, {}}) {
    if (!ids.empty() && ids[0] == leader && base->ObjectCd == leader) continue;
    characters.Run(characters.SkillFortifiedByCharacter(base->ObjectCd, ids));
    By.Wait("MessagePopup").Sleep(0.5f).Tap("MessagePopup.closeButton").Sleep(0.5f);
    EXPECT_EQ(Server().Characters.size(), cards);
    EXPECT_EQ(Server().Info.Gold(), gold);
  }
}

TEST_F(Strength, NineBeatenOpponentsBreakTheLimit) {
  const std::string code = Server().Characters[0]->ObjectCd;
  for (int panel = 1; panel <= 9; ++panel) Server().Characters[0]->LimitBreakPanels.push_back({1, panel, 9, 9});
  There.Leave();
  There.ToHome();
  const int most = Mine(code)->UserMaxLevel();
  CharacterListSelected.Set(code);
  ToLimitBreak.Set(true);
  Go(SceneNames::CharacterStrength);
  By.Wait("breakButton").Sleep(0.5f).Tap("breakButton").Sleep(0.5f).Tap("ConfirmPopup.okButton").Wait("KALTOR突破完了");
  EXPECT_EQ(Mine(code)->UserMaxLevel(), most + 20);
  By.Sleep(0.5f).Tap("MessagePopup.closeButton").WaitGone("breakButton");
}

}  // namespace
