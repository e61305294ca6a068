// The guild's screens, played by two players.
#include <gtest/gtest.h>

#include "engine/base/format.h"
#include "engine/scene/keyboard.h"
#include "game/guild/guild_manager.h"
#include "server/guild_points.h"
#include "tests/flow/client.h"

namespace {

struct GuildViewTest : testing::Test {
  GuildViewTest() {
    First.Server->Level = 10;
    First.ToHome();
    Second.ToHome();
  }
  static Player& ToGuild(Client& client) { return client.By.Tap("guildButton").Wait("GuildView"); }
  static Player& Found(Client& client, const char* name) {
    ToGuild(client).Tap("guildMakeButton").Wait("GuildCreatePopup").Type("nameField", name);
    return client.By.Tap("autoApprovalRadioButton.option[1]").Tap("GuildCreatePopup.createButton");
  }
  static Player& Search(Client& client) {
    ToGuild(client).Tap("GuildInitialMenuPopup.guildSearchButton").Wait("GuildSearchPopup");
    return client.By.Tap("searchButton").Wait("GuildSearchResultPopup");
  }
  // The row for the player of this name.
  static std::string RowOf(Player& by, const std::string& list, const std::string& name) {
    for (int i = 0; by.Sees(Format("{0}[{1}]", list, i)); ++i)
      if (by.Read(Format("{0}[{1}].nameLabel", list, i)) == name) return Format("{0}[{1}]", list, i);
    return "";
  }

  Client First, Second{Client::OnServerOf{First}};
};

TEST_F(GuildViewTest, AGuildCanBeFoundedJoinedAndLeft) {
  Found(First, "月の裏口");
  EXPECT_EQ(First.By.Read("detailView.nameText"), "月の裏口");
  Search(Second);
  Second.By.Drag("GuildSearchResultPopup.list", {0, -2000});
  Second.By.Tap(RowOf(Second.By, "GuildSearchResultPopup.list", "月の裏口") + ".draftRequestButton");
  Second.By.Tap("GuildSearchResultPopup.closeButton").WaitGone("GuildSearchPopup");

  Second.By.Tap("subMenuButton").Tap("supportButton").Wait("InquiryMenuPopup");

  First.By.Tap("memberListButton").Tap("managementView.tabs.option[2]");
  const std::string row = RowOf(First.By, "requests", "ホシ");
  First.By.Tap(row + ".approvalButton");
  EXPECT_EQ(First.By.Read("memberCountText"), "2人");

  // The player has asked to join and is told when it is granted, but only after closing the window in front.
  EXPECT_TRUE(Second.By.Sleep(11).Sees("InquiryMenuPopup"));
  EXPECT_EQ(Second.By.Tap("InquiryMenuPopup.closeButton").Read("MessagePopup.message"), "月の裏口に加入しました！");
  Second.By.Tap("MessagePopup.closeButton");
  EXPECT_EQ(Second.By.Read("detailView.nameText"), "月の裏口");
  EXPECT_FALSE(Second.By.Sees("guildConfigEditButton"));
  Second.By.Tap("memberListButton");
  EXPECT_FALSE(Second.By.Sees("managementView.tabs"));
  EXPECT_FALSE(Second.By.Sees("members[0].kickButton"));

  // A new role takes effect at once, and so does its end.
  First.By.Tap("managementView.tabs.option[0]");
  for (const auto& [button, helps] : {std::pair("assignRoleButton", true), {"releaseRoleButton", false}}) {
    First.By.Tap(button).Tap("ConfirmPopup.okButton");
    EXPECT_EQ(Second.By.Sleep(11).Sees("managementView.tabs"), helps);
  }

  First.By.Tap("members[1].kickButton");
  First.By.Tap("ConfirmPopup.okButton");
  EXPECT_EQ(First.By.Read("memberCountText"), "1人");
}

TEST_F(GuildViewTest, TheLeaderCanDeleteTheAnnouncement) {
  Found(First, "月の裏口").Tap("guildConfigEditButton").Tap("internalMassageEditButton");
  First.By.Type("TextInputPopup.field", "今夜は八時").Tap("TextInputPopup.okButton");
  EXPECT_EQ(First.By.Read("internalMassageText"), "今夜は八時");
  First.By.Tap("internalMassageEditButton");
  {
    const App::Scope scope(First.Game);
    for (const auto key : {KeyEvent::All, KeyEvent::Erase}) App::Get<Keyboard>().Hear(KeyEvent{key});
  }
  First.By.Tap("TextInputPopup.okButton");
  EXPECT_EQ(First.By.Read("internalMassageText"), "");
}

TEST_F(GuildViewTest, TheOpenScreenFollowsPointsAndNames) {
  const std::string before = Found(First, "月の裏口").Read("rankingPointText");
  First.By.Type("inputField", "こんばんは").Tap("sendButton");
  {
    const App::Scope rules(First.Server->Rules());
    AddGuildPoints(First.Server->World, First.Account(0), PointsOfHelp);
  }
  EXPECT_NE(First.By.Sleep(61).Read("rankingPointText"), before);
  First.Account(0).Info.userName = "ツキ";
  EXPECT_EQ(First.By.Sleep(61).Read("chats.nameText"), "ツキ");
}

// A request to join ends when the player founds a guild.
TEST_F(GuildViewTest, FoundingAGuildEndsTheOwnRequest) {
  Found(First, "月の裏口");
  Search(Second).Drag("GuildSearchResultPopup.list", {0, -2000});
  Second.By.Tap(RowOf(Second.By, "GuildSearchResultPopup.list", "月の裏口") + ".draftRequestButton");
  Second.By.Tap("GuildSearchResultPopup.closeButton").WaitGone("GuildSearchPopup").Tap("createButton");
  Second.By.Type("nameField", "二番").Tap("GuildCreatePopup.createButton");
  EXPECT_EQ(Second.By.Read("detailView.nameText"), "二番");
  EXPECT_FALSE(Second.By.Sees("requestBadge"));
}

// When the guild cannot be loaded, the player returns home and can try again.
TEST_F(GuildViewTest, ABadLineLeadsBack) {
  First.Server->Mishaps["guild/top"] = {.Code = Status::OverLimitCount, .Http = 500, .Times = 1};
  First.By.Tap("guildButton").Wait("MessagePopup").Tap("MessagePopup.closeButton").Wait("userName");
  ToGuild(First).Wait("GuildInitialMenuPopup");
}

// Errors of background calls are not shown, and never delay what the player does.
TEST_F(GuildViewTest, ErrorsOfBackgroundCallsAreNotShown) {
  Found(First, "月の裏口");
  const auto poll = [&] {
    const App::Scope scope(First.Game);
    auto& guilds = App::Get<GuildManager>();
    guilds.Run(guilds.GetNewerChatMessage());
  };
  for (const Mishap& wrong : {Mishap{.Code = Status::MaintenanceError, .Times = 1}, Mishap{.Http = 503, .Times = 1},
                              Mishap{.Body = "<html>", .Times = 1}, Mishap{.Lost = true, .Times = 1}}) {
    First.Server->Mishaps["guild/chat/get"] = wrong;
    poll();
    First.By.Settle();
    EXPECT_TRUE(First.By.Sees("detailView"));
    EXPECT_FALSE(First.By.Sees("PopupMask"));
  }
  First.Server->Mishaps["guild/chat/get"] = {.Delay = 8, .Times = 1};
  poll();
  First.By.Tap("rankingButton");
  EXPECT_TRUE(First.By.Sees("GuildRankingPopup"));
}

// News wait until the dialog about a failed connection is closed. The next failure opens it again.
TEST_F(GuildViewTest, NewsComesWhileTheLineIsBroken) {
  Found(First, "月の裏口");
  First.Server->Mishaps["guild/dissolve"] = {.Lost = true, .Times = 1};
  First.By.Tap("dissolveButton").Tap("ConfirmPopup.okButton").Wait("ConnectionErrorPopup").Sleep(20);
  EXPECT_FALSE(First.By.Sees("MessagePopup"));
  First.By.Tap("retryButton");
  EXPECT_EQ(First.By.Read("MessagePopup.message"), "月の裏口は解散しました。");
  First.By.Tap("MessagePopup.closeButton").Tap("guildSearchButton");
  First.Server->Mishaps["guild/search/guild"] = {.Lost = true, .Times = 1};
  First.By.Tap("searchButton").Wait("ConnectionErrorPopup").Tap("retryButton");
  EXPECT_TRUE(First.By.Sees("GuildSearchResultPopup"));
}

// After a refusal the form keeps the typed text. After a failed change the screen shows the old value.
TEST_F(GuildViewTest, ARefusedTextCanBeCorrected) {
  Found(First, "灯籠町夜警団");
  EXPECT_TRUE(First.By.Sees("MessagePopup"));
  First.By.Tap("MessagePopup.closeButton").Type("nameField", "二番");
  First.By.Tap("GuildCreatePopup.createButton").Tap("guildConfigEditButton").Tap("nameEditButton");
  First.Server->Mishaps["guild/edit"] = {.Code = Status::DuplicateGuildName, .Http = 500, .Times = 1};
  First.By.Type("field", "星ひろい組").Tap("TextInputPopup.okButton").Tap("MessagePopup.closeButton");
  EXPECT_EQ(First.By.Read("detailView.nameText"), "灯籠町夜警団二番");
}

}  // namespace
