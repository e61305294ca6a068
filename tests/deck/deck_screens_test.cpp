// Forming teams on the screens, and saving them on the server.
#include <gtest/gtest.h>

#include "engine/base/format.h"
#include "engine/scene/layout.h"
#include "engine/ui/list.h"
#include "game/battle/build/battle_builder.h"
#include "game/battle/show/in_game_scene.h"
#include "game/character/card_make.h"
#include "game/character/character_manager.h"
#include "game/character/filter_sort_logic.h"
#include "game/core/scene_names.h"
#include "game/deck/auto_formation.h"
#include "game/deck/deck_manager.h"
#include "game/flow/scene_manager.h"
#include "game/flow/script.h"
#include "game/flow/start.h"
#include "game/player/outbox.h"
#include "game/player/user_manager.h"
#include "tests/flow/client.h"

namespace {

struct DeckScreens : testing::Test {
  DeckScreens() { There.ToHome(); }
  std::string Leader(std::size_t team = 0) { return There.Account().Decks.at(team)->Slots.at(0).CharacterCd; }
  DeckManager& Decks() { return App::Get<DeckManager>(); }
  Client There;
  App::Scope Scope{There.Game};
  Player& By = There.By;
};

TEST(DeckTour, CanBePlayed) {
  Client client;
  PlayScript(client.Game, ContentFolder().parent_path() / "tests/tours/6-teams.txt", "");
  App::Scope scope(client.Game);
  EXPECT_EQ(App::Get<Layouts>().Faults(), std::vector<std::string>());
}

// The server may send any limit.
TEST_F(DeckScreens, ThereAreBetweenOneAndAHundredTeams) {
  for (const auto& [told, shown] : {std::pair(-1, 1u), {10, 10u}, {2147483647, 100u}}) {
    App::Get<UserManager>().GetUser().Info->LimitCount->Deck = told;
    EXPECT_EQ(Decks().Decks().size(), shown) << told;
  }
}

// Some of the five cards of a new player's team only support the others.
TEST_F(DeckScreens, CardsThatDoNotFightAreMarked) {
  Go(SceneNames::DeckFormation);
  By.Wait("deckNameLabel");
  std::vector<std::string> fighters, unmarked;
  for (std::size_t i = 0; i < DeckMaxSlots; ++i) {
    const auto card =
        App::Get<UserManager>().GetUser().GetCharacter(There.Account().Decks.at(0)->Slots.at(i).CharacterCd);
    if (!BuildQuestBattle({.Characters = {{card.get()}}, .QuestEpisodeId = 1001}).Start->Teams[0].empty())
      fighters.push_back(card->Name());
    if (!By.Sees(Format("characters[{0}].support", i))) unmarked.push_back(card->Name());
  }
  EXPECT_EQ(unmarked, fighters);
  EXPECT_LT(fighters.size(), std::size_t(DeckMaxSlots));
}

TEST_F(DeckScreens, ALockedLinkTellsWhatOpensIt) {
  Go(SceneNames::DeckFormation);
  By.Wait("deckNameLabel").Tap("links[0].setButton");
  EXPECT_EQ(By.Read("MessagePopup.message"), "プレイヤーLv.3で解放");
}

TEST_F(DeckScreens, TheButtonShowsTheNumberOfEffectsInTheList) {
  Go(SceneNames::DeckFormation);
  const std::string count = By.Wait("deckNameLabel").Read("tagCount");
  By.Tap("tagButton");
  EXPECT_EQ(std::to_string(static_cast<List*>(By.Find("PassiveEffectPopup.listView"))->Count()), count);
}

// Each team links other cards to a card.
TEST_F(DeckScreens, TheValuesOfACardDoNotDependOnEarlierScreens) {
  There.Server->Mishaps["deck/update"] = Mishap::From("delay=1000");  // the server does not know all of these cards
  UserCharacters& cards = *App::Get<UserManager>().GetUser().Characters;
  for (const CharacterCardModel& row : CharacterCardMap) {
    cards.push_back(std::make_shared<UserCharacterModel>(
        CreateCharacter({.CardId = row.CharacterCardId, .Level = 1 + row.CharacterCardId * 19 % 60})));
    cards.back()->ObjectCd = std::to_string(row.CharacterCardId);
  }
  const auto answer = [&] {
    const Lineup proposed = ProcessAutoFormation(cards, 10);
    const Formation team{.Characters = {proposed.Places.begin(), proposed.Places.end()}, .QuestEpisodeId = 1001};
    std::vector<int> strengths;
    for (const FighterData& fighter : BuildQuestBattle(team).Start->Teams[0]) strengths.push_back(fighter.MaxHp);
    return std::pair(proposed, strengths);
  };
  const auto first = answer();
  Go(SceneNames::DeckFormation);
  By.Wait("deckNameLabel");
  for (std::size_t left = cards.size(); left > 20; left -= 5) {
    Decks().ChangeLineup(1, ProcessAutoFormation(std::span(cards).first(left), 10));
    By.Settle();
    const auto now = answer();
    EXPECT_TRUE(now.first == first.first) << left;
    EXPECT_EQ(now.second, first.second) << left;
  }
}

TEST_F(DeckScreens, LinkedCardsCountInAQuest) {
  There.Account().Decks.front()->Slots[0].linkCharacterCds = {"c7", ""};
  There.Leave();
  There.ToHome();
  Go(SceneNames::InGame);  // the first episode with the first team
  By.Wait("InGameScene").Sleep(2);
  Lineup team = Decks().LineupOf(1);
  const auto hp = [&] {
    const Formation formation{.Characters = {team.Places.begin(), team.Places.end()}, .QuestEpisodeId = 1001};
    return BuildQuestBattle(formation).Start->Teams[0][0].MaxHp;
  };
  const int linked = hp();
  for (Lineup::Place& place : team.Places) place.Links = {};
  EXPECT_GT(linked, hp());
  const auto& scene = static_cast<InGameScene&>(*App::Get<GameSceneManager>().CurrentScene());
  EXPECT_EQ(scene.Now().Start->Teams[0][0].MaxHp, linked);
}

// The answer to the save is lost while the player returns home.
TEST_F(DeckScreens, ATeamIsSavedOnceThoughTheLineBreaks) {
  Go(SceneNames::DeckFormation);
  By.Wait("deckNameLabel").Tap("resetButton").Tap("ConfirmPopup.okButton");
  EXPECT_EQ(There.Account().Decks.size(), 1u) << "nothing is sent yet";
  There.Server->Mishaps["deck/update"] = Mishap::From("lost,times=1");
  By.Back().Wait("ConnectionErrorPopup").Tap("retryButton");
  ASSERT_EQ(There.Account().Decks.size(), 10u);
  EXPECT_EQ(There.Account().Decks[0]->Slots[0].CharacterCd, "c1");
  EXPECT_EQ(There.Account().Decks[0]->Slots[1].CharacterCd, "");
  EXPECT_EQ(ToJson(App::Get<UserManager>().GetUser().Decks), ToJson(There.Account().Decks));
}

TEST_F(DeckScreens, ATeamIsSavedThoughThePlayerLeavesThroughTheMenu) {
  for (const std::string button : {"homeButton", "titleButton"}) {
    Go(SceneNames::DeckFormation);
    By.Wait("deckNameLabel");
    Decks().ChangeName(1, button);
    By.Tap("subMenuButton").Tap(button);
    if (button == "titleButton") By.Tap("ConfirmPopup.okButton").Wait("displayId");
    EXPECT_EQ(There.Account().Decks[0]->DeckName, button);
  }
}

// The program may end while the screen is still open.
TEST_F(DeckScreens, ATeamIsSavedWhileItsScreenIsOpen) {
  Go(SceneNames::DeckFormation);
  By.Wait("autoFormationButton").Tap("autoFormationButton").Tap("ConfirmPopup.okButton");
  By.Sleep(4);
  EXPECT_EQ(FrontScene(), SceneNames::DeckFormation);
  EXPECT_EQ(ToJson(There.Account().Decks), ToJson(App::Get<UserManager>().GetUser().Decks));
}

// The player must not read of a connection that breaks at that moment.
TEST_F(DeckScreens, ATeamIsSavedThoughThePlayerLeavesWhileThatFails) {
  Go(SceneNames::DeckFormation);
  By.Wait("deckNameLabel");
  There.Server->Mishaps["title/maintenance/update"] = Mishap::From("body=x,delay=2,times=1");
  Decks().ChangeName(1, "late");
  By.Sleep(2.5f).Back().Sleep(4);
  EXPECT_EQ(There.Account().Decks[0]->DeckName, "late");
}

// The first change is still being sent.
TEST_F(DeckScreens, TheLastChangeCountsHoweverSlowTheLine) {
  Go(SceneNames::DeckFormation);
  By.Wait("deckNameLabel");
  There.Server->Mishaps["title/maintenance/update"] = Mishap::From("delay=2,times=1");
  Decks().ChangeName(1, "first");
  By.Sleep(2.5f);
  Decks().ChangeName(1, "last");
  By.Back().Sleep(5);
  EXPECT_EQ(There.Account().Decks[0]->DeckName, "last");
  EXPECT_EQ(Decks().GetDeck(1)->DeckName, "last");
}

// A call of the shop meets the error, which leads to the title. The team's own save has failed before, or waits behind
// that call. The next login sends at the latest what could not be sent before.
TEST_F(DeckScreens, ATeamIsKeptWhenAnErrorLeadsToTheTitle) {
  struct Trouble {
    const char *What, *Popup, *Button, *Then;
  };
  constexpr const char* Maintenance = "maintenance";
  for (const Trouble& trouble : {Trouble{Maintenance, "MaintenancePopup", "reloadButton", "メンテナンス終了のお知らせ"},
                                 Trouble{"lost", "ConnectionErrorPopup", "rebootButton", "splash"},
                                 Trouble{"http=503", "MessagePopup", "closeButton", "splash"}}) {
    for (const float before : {3.f, 0.f}) {
      const std::string name = Format("{0} {1}", std::string(trouble.What).substr(0, 6), int(before));
      SCOPED_TRACE(name);
      Go(SceneNames::DeckFormation);
      By.Wait("deckNameLabel");
      if (trouble.What == Maintenance)
        There.Server->Maintenance = MaintenanceModel();
      else
        There.Server->Mishaps["*"] = Mishap::From(Format("{0},times=100", trouble.What));
      Decks().ChangeName(1, name);
      By.Sleep(before).Tap("gemAddButton").Wait(trouble.Popup);
      There.Server->Maintenance.reset();
      There.Server->Mishaps.clear();
      By.Sleep(3).Tap(trouble.Button).Wait(trouble.Then);
      if (trouble.What == Maintenance) By.Tap("closeButton");
      By.Sleep(10);  // too many logins in a short time are refused
      There.ToHome();
      EXPECT_EQ(There.Account().Decks[0]->DeckName, name);
      EXPECT_EQ(Decks().GetDeck(1)->DeckName, name);
    }
  }
}

// The player may close the window while the question whether to try again is open.
TEST_F(DeckScreens, ATeamIsSavedWhenTheProgramEndsAfterABrokenLine) {
  Go(SceneNames::DeckFormation);
  By.Wait("deckNameLabel");
  There.Server->Mishaps["*"] = Mishap::From("lost,times=100");
  Decks().ChangeName(1, "kept");
  By.Sleep(3).Tap("gemAddButton").Wait("ConnectionErrorPopup");
  There.Server->Mishaps.clear();
  SaveAtEnd(There.Game);
  EXPECT_EQ(There.Account().Decks.at(0)->DeckName, "kept");
}

// The first change is still being sent over a slow connection.
TEST_F(DeckScreens, TheLastChangeCountsWhenTheProgramEnds) {
  Go(SceneNames::DeckFormation);
  By.Wait("deckNameLabel");
  There.Server->Mishaps = {{"title/maintenance/update", Mishap::From("delay=2,times=1")},
                           {"deck/update", Mishap::From("delay=2,times=1")}};
  Decks().ChangeName(1, "first");
  By.Sleep(2.5f);
  Decks().ChangeName(1, "last");
  SaveAtEnd(There.Game);
  EXPECT_EQ(There.Account().Decks.at(0)->DeckName, "last");
}

TEST_F(DeckScreens, ATeamThatCannotBeSavedDoesNotBlockTheWayToTheTitle) {
  Go(SceneNames::DeckFormation);
  By.Wait("deckNameLabel");
  There.Server->Mishaps["*"] = Mishap::From("delay=1000,times=100");
  Decks().ChangeName(1, "lost");
  ReturnToTitle();
  By.Wait("splash");
}

// The player needs some time to read that another device has signed in.
TEST_F(DeckScreens, AnotherDevicesTeamIsNotOverwritten) {
  Go(SceneNames::DeckFormation);
  By.Wait("deckNameLabel");
  There.Account().AccessToken = "another";
  Decks().ChangeName(1, "old");
  By.Sleep(3).Tap("gemAddButton").Wait("ログイン失敗").Sleep(20);
  EXPECT_EQ(There.Account().AccessToken, "another");
  By.Tap("MessagePopup.closeButton").Wait("splash");
  EXPECT_NE(There.Account().Decks.at(0)->DeckName, "old");
}

// Nothing is shown on the team's screen. On leaving it, the player tries again or reads of a maintenance.
TEST_F(DeckScreens, ATeamIsKeptWhileTheServerFails) {
  for (const std::string trouble : {"http=500", "http=503", "code=5000"}) {
    for (const bool leaves : {true, false}) {
      const std::string name = Format("{0} {1}", trouble, leaves);
      SCOPED_TRACE(name);
      Go(SceneNames::DeckFormation);
      By.Wait("deckNameLabel");
      There.Server->Mishaps["deck/update"] = Mishap::From(trouble + ",times=2");
      Decks().ChangeName(1, name);
      By.Sleep(4);
      EXPECT_FALSE(By.Sees("MessagePopup"));
      if (leaves) {
        By.Back();
        if (trouble != "http=500") By.Wait("メンテナンス").Tap("MessagePopup.closeButton");
        if (trouble == "http=503")
          There.ToHome();
        else
          By.Wait("ConnectionErrorPopup").Tap("retryButton");
      } else {
        By.Sleep(36);
      }
      EXPECT_EQ(There.Account().Decks[0]->DeckName, name);
    }
  }
}

// The server refuses the session, and the connection fails when the game checks the server's clock.
TEST_F(DeckScreens, AFailedBackgroundCallShowsNoDialog) {
  Go(SceneNames::DeckFormation);
  By.Wait("deckNameLabel");
  There.Server->Mishaps["deck/update"] = Mishap::From("http=401,delay=1,times=1");
  Decks().ChangeName(1, "kept");
  By.Sleep(2.5f);
  There.Server->Mishaps["title/maintenance/update"] = Mishap::From("lost,times=1");
  By.Sleep(4);
  EXPECT_FALSE(By.Sees("ConnectionErrorPopup"));
  By.Sleep(15);
  EXPECT_EQ(There.Account().Decks[0]->DeckName, "kept");
}

// The return to the title ends all running calls.
TEST_F(DeckScreens, TheReturnToTheTitleWaitsForARunningSave) {
  Go(SceneNames::DeckFormation);
  By.Wait("deckNameLabel");
  There.Server->Mishaps["user/message/update"] = Mishap::From("delay=5");  // the save has to wait for this call
  auto& user = App::Get<UserManager>();
  user.Run(user.RequestUpdateGreetingMessage("hello"));
  Decks().ChangeName(1, "slowly");
  By.Sleep(2.5f).Tap("subMenuButton").Tap("titleButton").Tap("ConfirmPopup.okButton").Wait("displayId");
  EXPECT_EQ(There.Account().Decks[0]->DeckName, "slowly");
}

// A new day reloads the record right after the change.
TEST_F(DeckScreens, AnUnsavedTeamSurvivesAReloadOfTheRecord) {
  Go(SceneNames::DeckFormation);
  By.Wait("deckNameLabel");
  Decks().ChangeName(2, "new");
  auto& user = App::Get<UserManager>();
  user.Run(user.RequestRecord());
  By.Sleep(4);
  ASSERT_EQ(There.Account().Decks.size(), 10u);
  EXPECT_EQ(There.Account().Decks[1]->DeckName, "new");
}

TEST_F(DeckScreens, ASoldCardLeavesAllTeams) {
  const auto& user = App::Get<UserManager>().GetUser();
  for (const int id : {1, 3}) {
    Lineup team;
    team.Places[0].Member = user.GetCharacter("c1").get();
    team.Places[1].Member = user.GetCharacter("c5").get();
    Decks().ChangeLineup(id, team);
  }
  App::Get<Outbox>().Run(App::Get<Outbox>().SendTeams());
  By.Settle();
  auto& cards = App::Get<CharacterManager>();
  cards.Run(cards.RequestCharacterSell({"c5"}));
  By.Settle();
  for (const auto& decks : {There.Account().Decks, user.Decks}) {
    ASSERT_EQ(decks.size(), 10u);
    for (const auto& deck : decks) EXPECT_EQ(deck->Slots[1].CharacterCd, "") << deck->DeckId;
  }
}

// Sends what only a manipulated client would send.
TEST_F(DeckScreens, TheServerKeepsOnlySoundTeams) {
  const auto refused = [&](auto change) {
    UserDeckModel& deck = *Decks().GetDeck(1);
    const UserDeckModel sound = deck;
    change(deck);
    Decks().SetLeagueType(2, MiscEnums::LeagueType::ALeague);  // something to save
    App::Get<Outbox>().Run(App::Get<Outbox>().SendTeams());
    By.Settle();
    const bool isRefused = By.Sees("MessagePopup");
    if (isRefused) By.Tap("MessagePopup.closeButton");
    if (const auto held = Decks().GetDeck(1)) *held = sound;
    return isRefused;
  };
  EXPECT_FALSE(refused([](UserDeckModel&) {}));
  EXPECT_TRUE(refused([](UserDeckModel& deck) { deck.Slots[1].CharacterCd = deck.Slots[0].CharacterCd; }));
  EXPECT_TRUE(refused([](UserDeckModel& deck) { deck.Slots[0].linkCharacterCds = {"c9", ""}; })) << "not open yet";
  for (const char* name : {"", "   ", "二\n行", "とてもとても長いチームの名前"})
    EXPECT_TRUE(refused([name](UserDeckModel& deck) { deck.DeckName = name; })) << name;
  EXPECT_TRUE(refused([](UserDeckModel& deck) { deck.DeckId = 11; }));
  EXPECT_EQ(There.Account().Decks[0]->DeckName, "はじめてのチーム");
}

}  // namespace
