// Two players and the guilds of residents: both sides see the same, and failed calls change nothing.
#include "game/guild/guild_manager.h"

#include <gtest/gtest.h>

#include "game/guild/guild_screen.h"
#include "game/master/consts.h"
#include "game/player/user_manager.h"
#include "server/guilds.h"
#include "server/residents.h"
#include "tests/flow/client.h"

namespace {

struct GuildManagerTest : testing::Test {
  GuildManagerTest() {
    for (Client* one : {&First, &Second}) {
      one->ToHome();
      one->Account().Info.level = 10;
    }
  }
  // The guild manager of a client, with its App as the current one.
  struct Guilds {
    explicit Guilds(Client& client) : Here(client.Game) {}
    GuildManager* operator->() const { return &App::Get<GuildManager>(); }
    App::Scope Here;
  };
  static Guilds Of(Client& client) { return Guilds(client); }
  // Sends a request, and closes the dialog if it fails.
  template <class Request>
  static void Do(Client& client, Request request) {
    const App::Scope scope(client.Game);
    auto& guilds = App::Get<GuildManager>();
    guilds.Run(request(guilds));
    client.By.Settle();
    if (client.By.Sees("MessagePopup")) client.By.Tap("MessagePopup.closeButton");
  }
  static void Look(Client& client) {
    Do(client, [](auto& guilds) { return guilds.RequestTop(); });
  }
  static void Found(Client& client, const char* name, bool isAutoApproval = false) {
    Do(client, [=](auto& guilds) { return guilds.RequestCreate(name, isAutoApproval, 3); });
  }
  static std::string Notice(Client& client) {
    const App::Scope scope(client.Game);
    const auto notice = App::Get<GuildManager>().TakeTopNotice();
    return notice ? TextOf(*notice) : "";
  }
  void SecondJoins() {
    const int id = Of(First)->MyGuild()->Id;
    Do(Second, [=](auto& guilds) { return guilds.RequestSendDraftRequest(id); });
    Do(First, [](auto& guilds) { return guilds.RequestApprovalDraftRequest("100002"); });
    Do(Second, [](auto& guilds) { return guilds.LoadUserData(Caller::Player); });
    Notice(Second);  // the game is closed before the guild's screen tells it
    Look(Second);
  }
  std::string OnServer() {
    std::string all;
    for (const auto& guild : First.Server->World.All(::Guilds)) all += Dump(*guild);
    return all;
  }
  // The client's data about the guild, as text.
  static std::string Held(Client& client) {
    const App::Scope scope(client.Game);
    const auto& guilds = App::Get<GuildManager>();
    std::string held = guilds.MyGuild() ? Dump(*guilds.MyGuild()) : "";
    for (const auto& member : guilds.Members()) held += Dump(member);
    for (const auto& invite : guilds.DraftInvites()) held += Dump(invite);
    for (const auto& request : guilds.DraftRequests()) held += Dump(request);
    for (const auto& [sequence, chat] : guilds.Chats()) held += Dump(chat);
    return held;
  }

  Client First, Second{Client::OnServerOf{First}};
};

TEST_F(GuildManagerTest, BothPlayersSeeEveryChangeOfAGuild) {
  Found(First, "月の裏側");
  ASSERT_TRUE(Of(First)->IsLeader());
  EXPECT_EQ(First.The<UserManager>().GetUser().Info->GuildId, Of(First)->MyGuild()->Id);

  SecondJoins();
  EXPECT_EQ(Of(Second)->MyGuildName(), "月の裏側");
  EXPECT_EQ(Notice(Second), "月の裏側に加入しました！");
  EXPECT_EQ(Of(First)->Members(), Of(Second)->Members());
  EXPECT_FALSE(Of(Second)->MayI(&GuildMemberRoleModel::AuthoritySendDraftInvite));

  Do(First, [](auto& guilds) { return guilds.RequestEdit({.Name = "月の海"}); });
  Do(Second, [](auto& guilds) { return guilds.RequestPostChat("海？"); });  // the answer also brings news
  EXPECT_EQ(Of(Second)->MyGuildName(), "月の海");

  Do(First, [](auto& guilds) { return guilds.RequestAssignMember("100002", 2); });
  Do(First, [](auto& guilds) { return guilds.RequestEdit({.Name = "月の表側"}); });
  Do(First, [](auto& guilds) { return guilds.RequestPostChat("よろしく <size=90>！"); });
  Do(Second, [](auto& guilds) { return guilds.GetNewerChatMessage(); });
  EXPECT_TRUE(Of(Second)->MayI(&GuildMemberRoleModel::AuthoritySendDraftInvite));
  EXPECT_FALSE(Of(Second)->MayI(&GuildMemberRoleModel::AuthorityKickMember));
  EXPECT_EQ(Of(Second)->MyGuildName(), "月の表側");
  EXPECT_EQ(Of(Second)->Chats().rbegin()->second.Value, "よろしく <size=90>！");

  Do(First, [](auto& guilds) { return guilds.RequestKickMember("100002"); });
  Do(Second, [](auto& guilds) { return guilds.GetNewerChatMessage(); });  // refused, so the guild is reloaded
  EXPECT_FALSE(Of(Second)->IsJoinedGuild());
  EXPECT_TRUE(Of(Second)->Members().empty());
  EXPECT_EQ(Notice(Second), "月の表側を除名されました。\n新たな同盟の設立/加入を行ってください。");
  EXPECT_FALSE(Of(Second)->InPenaltyTime());

  SecondJoins();
  Do(First, [](auto& guilds) { return guilds.RequestDissolve(); });
  EXPECT_FALSE(Of(First)->IsJoinedGuild());
  EXPECT_TRUE(Of(First)->InPenaltyTime());
  Second.Leave();
  Second.ToHome().Wait("MessagePopup");
  EXPECT_EQ(Second.By.Read("message"), "月の表側は解散しました。");
  EXPECT_FALSE(Of(Second)->IsJoinedGuild());
  Found(First, "早すぎる");
  EXPECT_FALSE(Of(First)->IsJoinedGuild());
}

// An invitation and a request: withdrawn, refused, and accepted at once by a guild that accepts everybody.
TEST_F(GuildManagerTest, InvitationsAndRequests) {
  Found(First, "月の裏側");
  const int id = Of(First)->MyGuild()->Id;
  const auto invite = [](auto& guilds) { return guilds.RequestSendDraftInvite("100002"); };
  const auto look = [](auto& guilds) { return guilds.RequestUserDraftList(); };
  const auto mine = [&] { return First.Server->World.Read(::Guilds, KeyOf(id)); };

  Do(First, invite);
  EXPECT_TRUE(Of(First)->IsInvited("100002"));
  Do(First, [](auto& guilds) { return guilds.RequestCancelDraftInvite("100002"); });
  Do(Second, [=](auto& guilds) { return guilds.RequestApprovalDraftInvite(id); });
  EXPECT_FALSE(Of(Second)->IsJoinedGuild());
  Do(First, invite);
  Do(Second, [=](auto& guilds) { return guilds.RequestRejectDraftInvite(id); });
  EXPECT_TRUE(mine()->Invites.empty());

  Do(Second, [=](auto& guilds) { return guilds.RequestSendDraftRequest(id); });
  EXPECT_TRUE(Of(Second)->HasRequested(id));
  Do(Second, [=](auto& guilds) { return guilds.RequestCancelDraftRequest(id); });
  EXPECT_FALSE(Of(Second)->HasRequested(id));
  Do(First, [](auto& guilds) { return guilds.RequestApprovalDraftRequest("100002"); });
  EXPECT_EQ(mine()->Members.size(), 1u);

  Do(First, invite);
  Do(Second, look);
  Do(Second, [=](auto& guilds) { return guilds.RequestApprovalDraftInvite(id); });
  EXPECT_EQ(Of(Second)->MyGuild()->MemberCount, 2);
  Do(Second, [](auto& guilds) { return guilds.RequestLeaveGuild(); });
  EXPECT_TRUE(Of(Second)->InPenaltyTime());
  Do(Second, [=](auto& guilds) { return guilds.RequestSendDraftRequest(id); });
  EXPECT_FALSE(Of(Second)->HasRequested(id));
  EXPECT_TRUE(Of(Second)->InPenaltyTime());
}

// Guilds open to players at a level that some residents have not reached, but these ask, too.
TEST_F(GuildManagerTest, AResidentOfALowLevelWhoAsksCanBeAccepted) {
  Found(First, "月の裏側");
  const std::string guild = KeyOf(Of(First)->MyGuild()->Id);
  World& world = First.Server->World;
  const auto all = world.All(Accounts);
  const auto asker = std::ranges::find_if(
      all, [](const auto& one) { return IsResident(*one) && GuildIdOf(*one) == 0 && one->Info.Level() < 5; });
  ASSERT_NE(asker, all.end());
  world.Edit(::Guilds, guild)->Requests = {{.UserCd = (*asker)->UserId}};
  Do(First, [code = (*asker)->UserId](auto& guilds) { return guilds.RequestApprovalDraftRequest(code); });
  EXPECT_EQ(world.Read(::Guilds, guild)->Members.size(), 2u);
}

// Players' records contain only the guild's number.
TEST_F(GuildManagerTest, FoundPlayersShowTheNameOfTheirGuild) {
  Found(First, "月の裏側");
  World& world = First.Server->World;
  const auto guild = world.Read(::Guilds, KeyOf(1));
  const auto member = world.Read(Accounts, guild->Members.front().UserCd);
  Do(First,
     [&](auto& guilds) { return guilds.RequestSearchPlayer(member->Info.DisplayId(), std::nullopt, std::nullopt); });
  EXPECT_EQ(Of(First)->PlayerOf(member->UserId).GuildName, guild->Facts.Name);

  Found(Second, "月の海");  // founded since the last search
  Do(First, [](auto& guilds) { return guilds.RequestSearchPlayer("H100002", std::nullopt, std::nullopt); });
  EXPECT_EQ(Of(First)->PlayerOf("100002").GuildName, "月の海");
}

TEST_F(GuildManagerTest, AFailedCallChangesNothingOnBothSides) {
  struct Case {
    const char* Call;
    std::function<Task<bool>(GuildManager&)> Request;
  };
  const auto fail = [&](Client& by, const Case& one) {
    const std::string before = OnServer(), held = Held(by);
    First.Server->Mishaps[std::string("guild/") + one.Call] = {.Code = Status::OverLimitCount, .Http = 500, .Times = 1};
    Do(by, one.Request);
    EXPECT_EQ(OnServer(), before) << one.Call;
    EXPECT_EQ(Held(by), held) << one.Call;
    EXPECT_FALSE(Of(by)->InPenaltyTime()) << one.Call;
  };
  Found(First, "月の裏側");
  const int id = Of(First)->MyGuild()->Id;
  Do(First, [](auto& guilds) { return guilds.RequestSendDraftInvite("100002"); });
  fail(Second, {"draft/invite/approval", [=](auto& guilds) { return guilds.RequestApprovalDraftInvite(id); }});
  fail(Second, {"draft/invite/reject", [=](auto& guilds) { return guilds.RequestRejectDraftInvite(id); }});
  fail(Second, {"draft/request/send", [=](auto& guilds) { return guilds.RequestSendDraftRequest(id); }});
  Do(Second, [=](auto& guilds) { return guilds.RequestSendDraftRequest(id); });
  fail(Second, {"draft/request/cancel", [=](auto& guilds) { return guilds.RequestCancelDraftRequest(id); }});

  SecondJoins();
  fail(Second, {"leave", [](auto& guilds) { return guilds.RequestLeaveGuild(); }});
  Do(First, [](auto& guilds) { return guilds.RequestGuildDraftList(); });
  ASSERT_FALSE(Of(First)->DraftRequests().empty());  // residents ask on the first day
  const std::string asker = Of(First)->DraftRequests().front().UserCd;
  Do(First, [](auto& guilds) { return guilds.RequestSendDraftInvite("000001"); });
  for (const Case& one : {
           Case{"dissolve", [](auto& guilds) { return guilds.RequestDissolve(); }},
           Case{"edit", [](auto& guilds) { return guilds.RequestEdit({.Name = "月の表側"}); }},
           Case{"edit", [](auto& guilds) { return guilds.RequestEdit({.PolicyId = 5}); }},
           Case{"member/kick", [](auto& guilds) { return guilds.RequestKickMember("100002"); }},
           Case{"member/assign", [](auto& guilds) { return guilds.RequestAssignMember("100002", 2); }},
           Case{"draft/invite/send", [](auto& guilds) { return guilds.RequestSendDraftInvite("000002"); }},
           Case{"draft/invite/cancel", [](auto& guilds) { return guilds.RequestCancelDraftInvite("000001"); }},
           Case{"draft/request/approval", [=](auto& guilds) { return guilds.RequestApprovalDraftRequest(asker); }},
           Case{"draft/request/reject", [=](auto& guilds) { return guilds.RequestRejectDraftRequest(asker); }},
           Case{"chat/post", [](auto& guilds) { return guilds.RequestPostChat("あ"); }},
       })
    fail(First, one);
}

// A call in the background learns of it before the answer arrives.
TEST_F(GuildManagerTest, LeavingOverABadConnectionShowsNoExpulsion) {
  Found(First, "月の裏側");
  SecondJoins();
  Notice(Second);
  First.Server->Mishaps["guild/leave"] = {.Lost = true, .Times = 1};
  Do(Second, [](auto& guilds) { return guilds.RequestLeaveGuild(); });
  Second.By.Wait("ConnectionErrorPopup");
  Do(Second, [](auto& guilds) { return guilds.GetNewerChatMessage(); });
  Second.By.Tap("retryButton");
  EXPECT_FALSE(Of(Second)->IsJoinedGuild());
  EXPECT_TRUE(Of(Second)->InPenaltyTime());
  EXPECT_EQ(Notice(Second), "");
}

TEST_F(GuildManagerTest, ANewDayTellsOnceOfHavingBeenAccepted) {
  Found(First, "月の裏側");
  const int id = Of(First)->MyGuild()->Id;
  const auto joinBeforeANewDay = [&] {
    Do(Second, [=](auto& guilds) { return guilds.RequestSendDraftRequest(id); });
    Do(First, [](auto& guilds) { return guilds.RequestApprovalDraftRequest("100002"); });
    Do(Second, [](auto& guilds) { return guilds.LoadUserData(Caller::Game); });
    Notice(Second);
    Look(Second);
  };
  joinBeforeANewDay();
  EXPECT_EQ(Notice(Second), "月の裏側に加入しました！") << "the game may be closed before the guild's screen opens";

  Do(First, [](auto& guilds) { return guilds.RequestKickMember("100002"); });
  {
    const App::Scope scope(Second.Game);
    Go(SceneNames::Guild);
  }
  Second.By.Tap("MessagePopup.closeButton").Wait("GuildInitialMenuPopup");
  joinBeforeANewDay();
  EXPECT_EQ(Notice(Second), "") << "the open screen has told it already";
}

// The server checks the rights itself. A manipulated client cannot do more than its player may.
TEST_F(GuildManagerTest, TheServerChecksTheRightsOfMembers) {
  Found(First, "月の裏側");
  SecondJoins();
  const int id = Of(First)->MyGuild()->Id;
  for (const auto& request : std::initializer_list<std::function<Task<bool>(GuildManager&)>>{
           [](auto& guilds) { return guilds.RequestDissolve(); },
           [](auto& guilds) { return guilds.RequestEdit({.Name = "わたしの"}); },
           [](auto& guilds) { return guilds.RequestKickMember("100001"); },
           [](auto& guilds) { return guilds.RequestAssignMember("100002", 1); },
           [](auto& guilds) { return guilds.RequestAssignMember("100002", 2); },
           [](auto& guilds) { return guilds.RequestSendDraftInvite("000002"); },
           [=](auto& guilds) { return guilds.RequestSendDraftRequest(id); },
       }) {
    const std::string before = OnServer();
    Do(Second, request);
    EXPECT_EQ(OnServer(), before);
  }
  const std::string before = OnServer();
  Do(First, [](auto& guilds) { return guilds.RequestLeaveGuild(); });  // a leader cannot leave the others
  Do(First, [](auto& guilds) { return guilds.RequestKickMember("100001"); });
  EXPECT_EQ(OnServer(), before);
}

TEST_F(GuildManagerTest, ResidentsLetPlayersIn) {
  const auto ask = [](auto& guilds) { return guilds.RequestSearchGuild("0000-0000-0001", {}, {}); };
  Do(First, ask);
  EXPECT_EQ(Of(First)->GetGuildName(1), "灯籠町夜警団");
  for (int id = 1; id <= 12 && !Of(First)->IsJoinedGuild(); ++id) {
    Do(First, [=](auto& guilds) { return guilds.RequestSendDraftRequest(id); });
    First.By.Sleep(310);  // the slowest resident answers after five minutes
    Look(First);
  }
  ASSERT_TRUE(Of(First)->IsJoinedGuild());
  const auto guild = First.Server->World.Read(::Guilds, KeyOf(Of(First)->MyGuild()->Id));
  EXPECT_EQ(Of(First)->Members().size(), guild->Members.size());
  EXPECT_EQ(std::ranges::count(guild->Members, "100001", &GuildMemberModel::UserCd), 1);
  EXPECT_EQ(Of(First)->PlayerOf(Of(First)->MyGuild()->LeaderUserCd).PlayerName.empty(), false);
}

// Residents must not fill all seats, however long the guild has been open.
TEST_F(GuildManagerTest, AnOpenGuildHasASeatForAFriend) {
  Found(First, "月の裏側", true);
  const int id = Of(First)->MyGuild()->Id;
  {
    const App::Scope rules(First.Server->Rules());
    for (int day = 0; day < 20; ++day) {
      App::Get<ServerTimer>().MoveOn(24 * 60 * 60);
      StirGuilds(First.Server->World);
    }
  }
  Do(Second, [=](auto& guilds) { return guilds.RequestSendDraftRequest(id); });
  EXPECT_EQ(Of(Second)->MyGuildName(), "月の裏側");
  EXPECT_GT(Of(Second)->Members().size(), 20u);
}

// While residents decide about a request, the player may withdraw it or found a guild. Then the guild can no longer
// accept the request.
TEST_F(GuildManagerTest, AWithdrawnRequestIsNotAccepted) {
  std::vector<GuildModel> guilds;
  const auto askAll = [&] {
    for (const GuildModel& guild : guilds)
      Do(First, [id = guild.Id](auto& guilds) { return guilds.RequestSendDraftRequest(id); });
    First.By.Sleep(310);
  };
  for (const auto& guild : First.Server->World.All(::Guilds)) {
    if (!guild->Facts.IsAutoApproval) guilds.push_back(guild->Facts);
  }
  askAll();
  for (const GuildModel& guild : guilds)
    Do(First, [id = guild.Id](auto& guilds) { return guilds.RequestCancelDraftRequest(id); });
  Look(First);
  EXPECT_EQ(Of(First)->MyGuildName(), "");
  askAll();
  Found(First, "月の裏側");
  EXPECT_EQ(Of(First)->MyGuildName(), "月の裏側");

  std::vector<std::string> free;  // residents whose invitations are withdrawn
  for (const auto& one : First.Server->World.All(Accounts)) {
    if (IsResident(*one) && GuildIdOf(*one) == 0 && free.size() < 3) free.push_back(one->UserId);
  }
  for (const std::string& code : free) Do(First, [=](auto& guilds) { return guilds.RequestSendDraftInvite(code); });
  First.By.Sleep(310);
  for (const std::string& code : free) Do(First, [=](auto& guilds) { return guilds.RequestCancelDraftInvite(code); });
  Look(First);
  EXPECT_EQ(Of(First)->Members().size(), 1u);
}

// Each guild numbers its messages separately. The client keeps only messages without a gap between them.
TEST_F(GuildManagerTest, OlderMessagesComeInPages) {
  Found(First, "月の裏側");
  SecondJoins();
  {
    const App::Scope scope(First.Game);
    const auto guild = First.Server->World.Edit(::Guilds, KeyOf(Of(First)->MyGuild()->Id));
    for (int i = 0; i < 120; ++i)
      Say(First.Server->World, *guild, GUILD_CHAT_TYPE::PLAYER_POST_MESSAGE, "100001", "あ");
  }
  const int first = Of(Second)->Chats().begin()->first;
  EXPECT_EQ(first, 1);
  Look(Second);
  const auto& chats = Of(Second)->Chats();
  EXPECT_EQ(chats.size(), 50u);
  for (int page = 0; page < 3; ++page) Do(Second, [](auto& guilds) { return guilds.GetOlderChatMessage(); });
  EXPECT_EQ(chats.begin()->first, 1);
  EXPECT_EQ(int(chats.size()), chats.rbegin()->first);
}

template <class Answer>
std::string Keys() {
  std::string keys;
  const std::vector<std::string> parts = Split(ToJson(Answer()), '"');
  for (std::size_t i = 1; i < parts.size(); i += 2) {
    if (parts[i + 1].starts_with(":")) keys += parts[i] + " ";
  }
  return keys;
}

// Similar answers have different keys for the same data.
TEST(GuildModels, AnswersHaveTheirKeys) {
  const std::string tail = "systemDate userNotice maintenance appVersion ", offers = "guildOffers " + tail;
  EXPECT_EQ(Keys<GuildTopResponse>(), "guild members leavePenaltyEndDate notice chatMessages userCaches " + offers);
  EXPECT_EQ(Keys<GuildDraftRequestSendResponse>(),
            "isAutoJoined penaltyEndDate sentDraft guild members chatMessages userCaches " + offers);
  EXPECT_EQ(Keys<GuildDraftInviteApprovalResponse>(),
            "approvalSucceed guild members chatMessages userCaches " + offers);
  EXPECT_EQ(Keys<GuildDraftRequestApprovalResponse>(),
            "approvalSucceed updatedGuild updatedMembers draftRequests userCaches " + tail);
  EXPECT_EQ(Keys<GuildMemberAssignResponse>(), "assignSucceed updatedGuild updatedMembers " + tail);
  EXPECT_EQ(Keys<GuildDraftListForGuildResponse>(), "sendDrafts comeDrafts userCaches " + tail);
  EXPECT_EQ(Keys<GuildRankingResponse>(), "guildId name score rank leaderUser " + tail);
  EXPECT_EQ(Keys<GuildModel>(),
            "id leaderUserCd name isAutoApproval guild_policy_id internalMassage memberCount createDate score rank ");
}

TEST(GuildModels, ReliefIsOpenForADay) {
  Client client;
  const App::Scope scope(client.Game);
  App::Get<ServerTimer>().SetServerTime("20260402090000");
  GuildChatModel chat{.Type = GUILD_CHAT_TYPE::PLAYER_OFFER_RELIEF, .Value = "1101:2:3:c7"};
  const auto posted = [&](const char* date) { return chat.PostDate = date, chat.ReliefTime(); };
  EXPECT_EQ(posted("2026-04-01T09:00:00.000Z"), "救援期間外");
  EXPECT_EQ(posted("2026-04-01T09:00:01.000Z"), "あと1秒");
  EXPECT_EQ(posted("2026-04-01T12:00:01.000Z"), "あと3時間");
  EXPECT_EQ(posted("yesterday"), "救援期間外");
  EXPECT_EQ(chat.Relief()->CharacterCd, "c7");
  EXPECT_EQ(chat.Relief()->ToText(), chat.Value);
  for (const char* damaged : {"", "1101:2:3", "a:2:3:c7"}) {
    chat.Value = damaged;
    EXPECT_FALSE(chat.Relief()) << damaged;
  }
}

}  // namespace
