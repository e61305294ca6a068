// Two players on one server, with its residents.
#include <gtest/gtest.h>

#include "engine/base/format.h"
#include "game/battle/data/battle_manager.h"
#include "game/core/scene_names.h"
#include "game/deck/quest_formation.h"
#include "server/circles.h"
#include "server/residents.h"
#include "tests/flow/client.h"

namespace {

struct FriendsTest : testing::Test {
  FriendsTest() {
    First.ToHome();
    Second.ToHome();
  }
  // Opens the list of friends again, with its current content.
  static Player& Friends(Client& client) {
    if (client.By.Sees("FriendView")) client.By.Back().Wait("userName");
    return client.By.Tap("friendButton").Wait("FriendView");
  }
  static void Confirm(Player& by, std::string_view button) {
    by.Tap(button).Tap("ConfirmPopup.okButton").WaitGone("ConfirmPopup");
  }
  void FirstAsksSecond() {
    Friends(First).Tap("searchTabButton").Tap("searchButton");
    First.By.Type("field", "H100002").Tap("TextInputPopup.okButton").WaitGone("TextInputPopup");
    EXPECT_EQ(First.By.Read("searchList[0].nameLabel"), "ホシ");
    First.By.Tap("searchList[0].friendRequestButton");
  }
  // Sets the relation between the first player and another one.
  void Bind(const std::string& other, FriendStatus status) {
    const App::Scope scope(First.Game);
    ::Bind(First.Server->World, "100001", other, status);
  }
  static void Open(Client& client, SceneName screen) {
    const App::Scope scope(client.Game);
    Go(screen);
  }

  Client First, Second{Client::OnServerOf{First}};
};

TEST_F(FriendsTest, ARequestIsWithdrawnRefusedAndAtLastApproved) {
  FirstAsksSecond();
  Confirm(First.By.Tap("applyingTabButton"), "applyingList[0].applyingCancelButton");
  EXPECT_EQ(First.By.Read("applyingCountLabel"), "0/50");

  FirstAsksSecond();
  const auto place = [&] {  // residents have sent requests, too
    for (int i = 0;; ++i)
      if (Second.By.Read(Format("pendingList[{0}].nameLabel", i)) == "ホシ") return Format("pendingList[{0}]", i);
  };
  Friends(Second).Tap("pendingTabButton");
  EXPECT_EQ(Second.By.Read("pendingCountLabel"), "3/50");
  Confirm(Second.By, place() + ".pendingRejectButton");
  EXPECT_EQ(Second.By.Read("pendingCountLabel"), "2/50");
  EXPECT_EQ(Friends(First).Tap("applyingTabButton").Read("applyingCountLabel"), "0/50");

  FirstAsksSecond();
  Friends(Second).Tap("pendingTabButton");
  Confirm(Second.By, place() + ".pendingApproveButton");
  EXPECT_TRUE(Second.By.Sees("friendTabIsNew"));
  EXPECT_EQ(Friends(First).Read("friendList[0].nameLabel"), "ホシ");
  EXPECT_TRUE(First.By.Sees("friendList[0].isNew"));

  Confirm(First.By, "friendList[0].friendKickButton");
  EXPECT_EQ(First.By.Read("friendCountLabel"), "0");
  EXPECT_EQ(Friends(Second).Read("friendCountLabel"), "0");
}

TEST_F(FriendsTest, WhoLendsAFighterEarnsMedals) {
  Bind("100002", FriendStatus::Approved);
  Open(Second, SceneNames::QuestFormation);
  Second.By.Wait("companionButton").Tap("companionButton");
  std::string row = "QuestFriendSelectionPopup.list[0]";  // a resident may have been online more recently
  for (int i = 1; i < 3 && !Second.By.Sees(row + ".friendTab"); ++i)
    row = Format("QuestFriendSelectionPopup.list[{0}]", i);
  EXPECT_TRUE(Second.By.Sees(row + ".friendTab"));
  Second.By.Tap(row + ".button");
  EXPECT_TRUE(Second.By.Sees("companion.up")) << "the team's skills also strengthen a borrowed fighter";
  Second.By.Tap("sortieButton");
  if (Second.By.Sees("CreditConfirmPopup")) Second.By.Tap("CreditConfirmPopup.confirmButton");
  EXPECT_EQ(Second.Account(1).Fighters.size(), 4u);  // the own fighters gain experience, the borrowed one does not

  const auto news = [this] { return std::ranges::count(FriendNotices(First.Server->World, "100001"), "100001"); };
  EXPECT_EQ(news(), 0) << "it has still to fight";
  Second.By.Sleep(10);
  {
    const App::Scope scope(Second.Game);
    auto& battles = App::Get<BattleManager>();
    battles.Run(battles.EndBattle({.EpisodeId = 1001}, BattleResultStatus::Lose, {}, {}));
  }
  Second.By.Settle();
  EXPECT_EQ(news(), 1);
  {  // the same friend again
    const App::Scope scope(First.Server->Rules());
    const std::map<std::string, std::string> form;
    CallContext context{*First.Server, Second.Account(1), form};
    Thank(context, "100001");
  }
  First.By.Tap("friendButton").Wait("MessagePopup");
  EXPECT_EQ(news(), 0);
  EXPECT_EQ(First.By.Read("message"), "1人の仲間の助っ人をしました。\n\n縁のコイン<color=red>10</color>枚獲得!");
  First.By.Tap("MessagePopup.closeButton");
  EXPECT_EQ(First.By.Read("friendMedalCountLabel"), "10");
  EXPECT_FALSE(Friends(First).Sees("MessagePopup"));
}

// All players begin with the same cards, and lead with the first one.
TEST_F(FriendsTest, OfferedHelpersMatchThePlayersCards) {
  First.Account(0).Characters.front()->Level = 60;
  Open(First, SceneNames::QuestFormation);
  First.By.Wait("companionButton").Tap("companionButton").Wait("QuestFriendSelectionPopup");
  const App::Scope scope(First.Game);
  World& world = First.Server->World;
  int residents = 0;
  for (const std::string& offer : CircleOf(world, "100001").Offered) {
    const auto owner = world.Read(Accounts, offer.substr(0, offer.find('/')));
    if (!IsResident(*owner)) continue;
    ++residents;
    EXPECT_GT(StrengthOf(*owner), 40);
  }
  EXPECT_GT(residents, 2);
}

TEST_F(FriendsTest, AFriendsCardIsNotMistakenForAnOwnOne) {
  First.Account(0).Characters.front()->Level = 33;
  Bind("100002", FriendStatus::Approved);
  Open(Second, SceneNames::QuestFormation);
  Second.By.Wait("companionButton").Tap("companionButton");
  std::string row = "QuestFriendSelectionPopup.list[0]";
  for (int i = 1; i < 3 && !Second.By.Sees(row + ".friendTab"); ++i)
    row = Format("QuestFriendSelectionPopup.list[{0}]", i);
  Second.By.Hold(row + ".icon", 1).Wait("statusPanel");
  EXPECT_EQ(Second.By.Read("statusPanel.level"), "33");
  EXPECT_FALSE(Second.By.Sees("lockButton"));
}

TEST_F(FriendsTest, WhatTheServerRefusesComesBack) {
  Bind("100002", FriendStatus::Approved);
  First.Server->Mishaps["friend/remove"] = {.Code = Status::OverLimitUserFriendCount};
  Friends(First).Tap("friendList[0].friendKickButton").Tap("ConfirmPopup.okButton");
  EXPECT_EQ(First.By.Read("friendCountLabel"), "1");
  First.By.Tap("MessagePopup.closeButton");

  Bind("100002", FriendStatus::Pending);
  First.Server->Mishaps["friend/approve"] = {.Code = Status::OverLimitOtherFriendCount};
  const std::string asked = Friends(First).Tap("pendingTabButton").Read("pendingCountLabel");
  First.By.Tap("pendingList[0].pendingApproveButton").Tap("ConfirmPopup.okButton").Tap("MessagePopup.closeButton");
  EXPECT_EQ(First.By.Read("pendingCountLabel"), asked);
}

// The lists on the screen are outdated: a request was accepted or withdrawn, or the other player's list is full.
TEST_F(FriendsTest, AnOutdatedListLeadsToNoWrongResult) {
  Bind("100002", FriendStatus::Applying);
  Friends(First).Tap("applyingTabButton");
  Bind("100002", FriendStatus::Approved);
  Confirm(First.By, "applyingList[0].applyingCancelButton");
  EXPECT_EQ(First.By.Tap("friendTabButton").Read("friendCountLabel"), "1");
  {
    const App::Scope scope(First.Game);
    EXPECT_EQ(std::ranges::count(FriendNotices(First.Server->World, "100001"), "100002"), 0)
        << "the player has read it";
  }

  Bind("100002", FriendStatus::Pending);
  Friends(First).Tap("pendingTabButton");
  {
    const App::Scope scope(First.Game);
    Part(First.Server->World, "100001", "100002");
  }
  int row = 0;
  while (First.By.Read(Format("pendingList[{0}].nameLabel", row)) != "ホシ") ++row;
  Confirm(First.By, Format("pendingList[{0}].pendingApproveButton", row));
  EXPECT_EQ(First.By.Read("MessagePopup.message"), "この申請は取り消されていました。");
  First.By.Tap("MessagePopup.closeButton");

  First.Server->Mishaps["friend/apply"] = {.Code = Status::OverLimitOtherFriendCount};
  const std::string name = First.By.Tap("searchTabButton").Read("searchList[0].nameLabel");
  First.By.Tap("searchList[0].friendRequestButton").Wait("MessagePopup");
  First.By.Tap("MessagePopup.closeButton");
  bool isThere = false;
  for (int i = 0; i < 10 && !isThere; ++i) isThere = First.By.Read(Format("searchList[{0}].nameLabel", i)) == name;
  EXPECT_TRUE(isThere);
}

TEST_F(FriendsTest, ChangesByOthersAppearOnTheOpenScreen) {
  const std::string before = Friends(First).Tap("pendingTabButton").Read("pendingCountLabel");
  Bind("100002", FriendStatus::Pending);
  First.By.Sleep(11);
  EXPECT_NE(First.By.Read("pendingCountLabel"), before);
  Bind("100002", FriendStatus::Approved);
  First.By.Sleep(11);
  EXPECT_EQ(First.By.Read("pendingCountLabel"), before);
  EXPECT_EQ(First.By.Tap("friendTabButton").Read("friendCountLabel"), "1");
  First.Account(1).Info.userName = "ツキ";
  EXPECT_EQ(First.By.Sleep(11).Read("friendList[0].nameLabel"), "ツキ");
  const char* const look = "friend/getFriendData";  // a call in the background
  for (const auto& [call, trouble] : {std::pair{look, "lost"}, {"*", "lost"}, {"*", "http=503"}, {"*", "code=5000"}}) {
    First.Server->Mishaps = {{call, Mishap::From(trouble)}};
    First.By.Sleep(11);
    EXPECT_TRUE(First.By.Sees("FriendView") && !First.By.Sees("PopupMask")) << trouble;
  }
}

// Residents' answers to many requests must not take half a minute to read.
TEST_F(FriendsTest, NoticesAboutManyRequestsAreShort) {
  for (const auto& one : First.Server->World.All(Accounts))
    First.Server->World.Edit(Accounts, one->UserId)->Info.Friend.emplace();  // so that no resident accepts immediately
  Friends(First).Tap("searchTabButton");
  for (int i = 0; i < 8; ++i) First.By.Tap("searchList[0].friendRequestButton");
  EXPECT_EQ(First.By.Read("applyingCountLabel"), "8/50");
  First.By.Back().Wait("userName").Sleep(8);
  EXPECT_FALSE(First.By.Sees("NotifyTween"));
}

// The profile loads the number of friends, too. Who then leaves the game still reads the news in the friends' screen.
TEST_F(FriendsTest, NewsOfFriendsWaitAfterALookAtTheProfile) {
  Bind("100002", FriendStatus::Approved);
  First.Account(0).Info.Friend.emplace().Coin = {.DepositAmount = 10, .HelpedFriendCount = 2};
  Open(First, SceneNames::Profile);
  EXPECT_EQ(First.By.Sleep(2).Read("friendLabel"), "1人");
  First.Leave();
  First.ToHome().Tap("friendButton").Wait("MessagePopup").Tap("MessagePopup.closeButton");
  EXPECT_TRUE(First.By.Sees("friendList[0].isNew"));
  First.Leave();
  First.ToHome().Tap("profileButton").Wait("ProfileView").Sleep(1);
  EXPECT_EQ(First.By.Read("friendLabel"), "1人") << "they are loaded for each login";
}

// Also when the player accepts everybody, and after many days.
TEST_F(FriendsTest, ResidentsLeaveSeatsForPlayers) {
  const App::Scope rules(First.Server->Rules());
  First.Account(0).Info.Friend.emplace().EnabledAutoApproval = true;
  const std::map<std::string, std::string> form;
  for (int day = 0; day < 30; ++day) {
    App::Get<ServerTimer>().MoveOn(24 * 60 * 60);
    CallContext context{*First.Server, First.Account(0), form};
    Mingle(context);
  }
  EXPECT_GT(CircleOf(First.Server->World, "100001").Count(FriendStatus::Approved), 20);
  EXPECT_EQ(WhyNotFriends(First.Server->World, First.Account(1), First.Account(0)), 0);
}

TEST_F(FriendsTest, ResidentsAnswerInTheirOwnTime) {
  const App::Scope scope(First.Game);
  const auto all = First.Server->World.All(Accounts);
  const auto slow = std::ranges::find_if(
      all, [](const auto& one) { return IsResident(*one) && HabitOf(*one).Accepts == 95 && Whim(*one, 100001) < 95; });
  Bind((*slow)->UserId, FriendStatus::Applying);
  EXPECT_EQ(Friends(First).Tap("applyingTabButton").Read("applyingCountLabel"), "1/50");
  CircleOf(First.Server->World, "100001").Ties.back().Since = "20260101000000";
  EXPECT_EQ(Friends(First).Read("friendList[0].nameLabel"), (*slow)->Info.UserName());
  EXPECT_TRUE(First.By.Sees("friendList[0].isNew"));
}

}  // namespace
