// The chat of a guild, with messages of residents, players and the guild itself, and members who fight for each other.
#include <gtest/gtest.h>

#include <set>

#include "engine/draw/text_style.h"
#include "engine/scene/layout.h"
#include "engine/ui/list.h"
#include "game/battle/data/battle_manager.h"
#include "game/character/card_screens.h"
#include "game/core/collections.h"
#include "game/flow/script.h"
#include "game/guild/chat_lines.h"
#include "game/guild/guild_manager.h"
#include "game/player/user_manager.h"
#include "game/quest/quest_screens.h"
#include "server/guild_talk.h"
#include "server/guilds.h"
#include "server/reliefs.h"
#include "tests/flow/client.h"

namespace {

TEST(GuildChatTour, CanBePlayed) {
  Client client;
  client.Server->Level = 12;
  PlayScript(client.Game, ContentFolder().parent_path() / "tests/tours/19-guild-chat.txt", "");
  App::Scope scope(client.Game);
  EXPECT_EQ(App::Get<Layouts>().Faults(), std::vector<std::string>());
}

struct GuildChatTest : testing::Test {
  GuildChatTest() {
    First.Server->Level = 10;
    First.Server->SetDate("20260408200000");  // a Wednesday evening, when many residents are awake
    First.ToHome();
  }
  static Player& ToGuild(Client& client) { return client.By.Tap("guildButton").Wait("GuildView"); }
  // Joins the first guild that accepts everybody.
  static void Join(Client& client) {
    ToGuild(client).Tap("GuildInitialMenuPopup.guildSearchButton").Wait("GuildSearchPopup");
    client.By.Tap("autoApprovalRadioButton.option[0]").Tap("searchButton").Wait("GuildSearchResultPopup");
    client.By.Tap("GuildSearchResultPopup.list[0].draftRequestButton");
  }
  static void Post(Client& client, const std::string& text) { client.By.Type("inputField", text).Tap("sendButton"); }
  static const std::map<int, GuildChatModel>& Chats(Client& client) { return client.The<GuildManager>().Chats(); }
  // The number of answers by residents since this message.
  static int Answers(Client& client, int since) {
    return int(std::ranges::count_if(Chats(client), [=](const auto& chat) {
      return chat.first > since && chat.second.Type == GUILD_CHAT_TYPE::PLAYER_POST_MESSAGE && chat.second.UserCd < "1";
    }));
  }
  std::size_t Polls() const { return std::size_t(std::ranges::count(First.Asked, "guild/chat/get")); }

  Client First;
};

TEST_F(GuildChatTest, ResidentsGreetAndAnswer) {
  Join(First);
  ASSERT_GT(Chats(First).size(), 10u) << "there is something to read";
  const int joined = Chats(First).rbegin()->first;
  First.By.Sleep(90);
  EXPECT_GE(Answers(First, joined), 2);
  First.By.Type("inputField", "おはよう").Tap("sendButton").Tap("sendButton");
  EXPECT_FALSE(First.By.Sees("MessagePopup")) << "the second of two clicks finds nothing to send, and does not say so";
  const int said = Chats(First).rbegin()->first;
  EXPECT_EQ(Chats(First).at(said).Value, "おはよう");
  First.By.Sleep(90);
  EXPECT_GE(Answers(First, said), 1);
}

// Residents' messages are generated later than they are dated. They must still be in order.
TEST_F(GuildChatTest, MessagesOfResidentsComeInOrder) {
  Join(First);
  const App::Scope rules(First.Server->Rules());
  World& world = First.Server->World;
  const auto guild = GuildOf(world, First.Account());
  const int joined = guild->LastMessage;
  int own = 0;
  for (int minute = 5; minute < 240; minute += 5, ++own) {
    First.Server->SetDate(Format("20260408{0:D2}{1:D2}00", 20 + minute / 60, minute % 60));
    StirGuilds(world);
    Say(world, *guild, GUILD_CHAT_TYPE::PLAYER_POST_MESSAGE, First.Account().UserId, "まだいるよ");
  }
  const GuildChats said = SaidAfter(world, *guild, 0, 1000);
  EXPECT_GT(guild->LastMessage, joined + own) << "others talk, too";
  EXPECT_TRUE(std::ranges::is_sorted(said, {}, &GuildChatModel::PostDate));
}

TEST_F(GuildChatTest, NobodyTellsTheSameTwiceInAnEvening) {
  Join(First);
  const App::Scope rules(First.Server->Rules());
  World& world = First.Server->World;
  const auto guild = GuildOf(world, First.Account());
  const int joined = guild->LastMessage;
  for (int hour = 24; hour < 24 * 8; ++hour) {
    First.Server->SetDate(Format("202604{0:D2}{1:D2}0000", 8 + hour / 24, hour % 24));
    StirGuilds(world);
  }
  std::map<std::string, std::string> openings;  // the time at which each conversation last began
  std::set<std::string> remarks;                // which nobody answers
  for (const Exchange& one : GuildTalkFile().Exchanges) {
    openings[one.Lines.front()];
    if (one.Lines.size() == 1) remarks.insert(one.Lines.front());
  }
  int told = 0, remarked = 0;
  for (const GuildChatModel& chat : SaidAfter(world, *guild, joined, 10000)) {
    const auto opening = openings.find(chat.Value);
    if (opening == openings.end()) continue;
    const auto now = ParseDate(chat.PostDate, GuildChatModel::DateFormat);
    const auto last = ParseDate(std::exchange(opening->second, chat.PostDate), GuildChatModel::DateFormat);
    if (last) EXPECT_GT(*now - *last, std::chrono::hours(8)) << chat.Value;
    ++told;
    remarked += int(remarks.count(chat.Value));
  }
  EXPECT_GT(told, 50);
  EXPECT_TRUE(remarked > told / 6 && remarked < told * 2 / 5) << remarked << " of " << told;
}

// In a young guild there may be only one resident awake.
TEST_F(GuildChatTest, ASingleAwakeResidentDoesNotRepeatItself) {
  Join(First);
  const App::Scope rules(First.Server->Rules());
  World& world = First.Server->World;
  const auto guild = GuildOf(world, First.Account());
  const std::string one = guild->Members.front().UserCd;
  world.Edit(Accounts, one)->Habit = "いつもいる";
  std::erase_if(guild->Members, [&](const auto& member) { return member.UserCd < "1" && member.UserCd != one; });
  const int joined = guild->LastMessage;
  First.Server->SetDate("20260409160000");
  Talk(world, *guild);
  std::vector<std::string> lines;
  for (const GuildChatModel& said : SaidAfter(world, *guild, joined, 1000)) {
    if (said.UserCd == one) lines.push_back(said.Value);
  }
  EXPECT_GT(lines.size(), 5u);
  EXPECT_EQ(Distinct(lines, std::identity()).size(), lines.size());
}

// Two friends join together. Each resident must greet them with different words.
TEST_F(GuildChatTest, EveryNewcomerIsGreetedInOtherWords) {
  Join(First);
  const App::Scope rules(First.Server->Rules());
  World& world = First.Server->World;
  const auto guild = GuildOf(world, First.Account());
  guild->Coming.clear();
  for (int newcomer = 0; newcomer < 2; ++newcomer) {
    Say(world, *guild, GUILD_CHAT_TYPE::SYSTEM_NOTICE_MEMBER_JOIN, "100001");
    Greet(world, *guild, First.Account());
  }
  std::set<std::string> lines;
  for (const GuildChatModel& one : guild->Coming) EXPECT_TRUE(lines.insert(one.Value).second) << one.Value;
  EXPECT_EQ(lines.size(), 4u);
}

// A fresh call for help must not appear above older messages of the same day.
TEST_F(GuildChatTest, MessagesAreSortedByDate) {
  Join(First);
  First.By.Back().Wait("userName");
  First.Server->SetDate("20260409210000");
  ToGuild(First);
  EXPECT_TRUE(std::ranges::any_of(Chats(First), [](const auto& one) { return one.second.IsReliefType(); }));
  EXPECT_TRUE(
      std::ranges::is_sorted(Chats(First), {}, [](const auto& one) { return std::string_view(one.second.PostDate); }));
}

// Neither the refused message nor the text that was typed in the meantime is lost.
TEST_F(GuildChatTest, ARefusedMessageComesBack) {
  Join(First);
  First.Server->Mishaps["guild/chat/post"] = {.Code = Status::USER_NAME_INCLUDED_NG_WORD, .Delay = 2, .Times = 1};
  First.By.Type("inputField", "一つめ").Enter().Sleep(0.5f);
  EXPECT_GT(First.By.Find("LoadingOverlay.lamps")->Motion.Alpha, 0) << "it is being sent";
  First.By.Type("inputField", "二つめ").Sleep(4);
  First.By.Enter();  // closes the dialog with the reason
  EXPECT_EQ(First.By.Read("inputField"), "一つめ 二つめ");
}

// The open chat regularly asks for new messages. Errors of these calls are not shown.
TEST_F(GuildChatTest, ErrorsWhileLoadingNewMessagesAreNotShown) {
  Join(First);
  First.Server->Mishaps["guild/chat/get"] = {.Http = 500, .Times = 3};
  First.By.Sleep(35);
  EXPECT_FALSE(First.Server->Mishaps.contains("guild/chat/get"));
  EXPECT_FALSE(First.By.Sees("MessagePopup"));
  EXPECT_FALSE(First.By.Sees("retryButton"));
  First.By.Back().Wait("userName");
  const std::size_t before = Polls();
  First.By.Sleep(60);
  EXPECT_EQ(Polls(), before);
}

// Older messages are added at the top and new ones at the bottom. The message that is being read stays in place.
TEST_F(GuildChatTest, TheMessageThatIsReadStaysInPlace) {
  Join(First);
  const auto say = [&](int count) {
    const App::Scope scope(First.Game);
    const auto guild = First.Server->World.Edit(::Guilds, KeyOf(First.The<GuildManager>().MyGuild()->Id));
    for (int i = 0; i < count; ++i)
      Say(First.Server->World, *guild, GUILD_CHAT_TYPE::PLAYER_POST_MESSAGE, "000001", Format("{0}個め", i));
  };
  say(120);
  First.By.Back().Wait("userName");
  ToGuild(First);
  auto& list = dynamic_cast<List&>(*First.By.Find("chats"));
  const std::size_t page = list.Count();
  const App::Scope scope(First.Game);
  list.MoveTo(300);
  First.By.Sleep(0.3f);
  Node* cell = list.CellAt(std::size_t(list.Page()));
  const std::string words = First.By.Read("chats.messageText");
  const float place = cell->BoxOnScreen().Y;
  App::Get<GuildManager>().Run(App::Get<GuildManager>().GetOlderChatMessage());
  say(3);
  First.By.Sleep(12);
  EXPECT_GT(list.Count(), page + 50);
  EXPECT_NEAR(list.CellAt(std::size_t(list.Page()))->BoxOnScreen().Y, place, 1);
  EXPECT_EQ(First.By.Read("chats.messageText"), words);
  EXPECT_TRUE(First.By.Sees("newsButton"));

  list.MoveTo(60);
  First.By.Drag("chats", {0, 300});  // reaching the top loads older messages
  EXPECT_GT(list.Count(), page + 60);
  Post(First, "ただいま");
  First.By.Settle();
  EXPECT_NEAR(list.Offset(), list.Reach(), 1);
  EXPECT_FALSE(First.By.Sees("newsButton"));
}

TEST_F(GuildChatTest, WhatCouldNotBeSentStaysInTheField) {
  Join(First);
  First.Server->Mishaps["guild/chat/post"] = {.Code = Status::NotMatchCondition, .Http = 500, .Times = 1};
  Post(First, "きこえますか");
  First.By.Tap("MessagePopup.closeButton");
  EXPECT_EQ(First.By.Read("inputField"), "きこえますか");
  First.By.Type("inputField", "");
}

// One player calls for help with an opponent, the other one wins, and both see it.
TEST_F(GuildChatTest, MembersFightForEachOther) {
  Client second{Client::OnServerOf{First}};
  second.ToHome();
  const auto run = [](Client& client, auto request) {
    const App::Scope scope(client.Game);
    auto& guilds = App::Get<GuildManager>();
    guilds.Run(request(guilds));
    client.By.Settle();
    const bool isRefused = client.By.Sees("MessagePopup");
    if (isRefused) client.By.Tap("MessagePopup.closeButton");
    return !isRefused;
  };
  run(First, [](auto& guilds) { return guilds.RequestCreate("火消し", false, 3); });
  const int id = First.The<GuildManager>().MyGuild()->Id;
  run(second, [=](auto& guilds) { return guilds.RequestSendDraftRequest(id); });

  run(First, [](auto& guilds) { return guilds.RequestApprovalDraftRequest("100002"); });
  run(second, [](auto& guilds) { return guilds.RequestTop(); });

  const std::string card = First.Account(0).Characters.front()->ObjectCd;
  const auto call = [=](auto& guilds) { return guilds.RequestGuildOffer(card, 1, 4); };
  const auto look = [](auto& guilds) { return guilds.GetNewerChatMessage(); };
  const auto offers = [&] {
    const App::Scope scope(second.Game);
    return App::Get<GuildManager>().GuildOffers();
  };
  const auto hasCalled = [&] {
    const App::Scope scope(First.Game);
    return !App::Get<GuildManager>().PendingRequest().empty();
  };
  EXPECT_FALSE(run(First, [=](auto& guilds) { return guilds.RequestGuildOffer(card, 1, 1); }))
      << "alone, says the sheet";
  First.Server->Mishaps["guild/relief/offer"] = {.Code = Status::NotMatchCondition, .Http = 500, .Times = 1};
  EXPECT_FALSE(run(First, call));
  run(second, look);
  EXPECT_FALSE(hasCalled());
  EXPECT_TRUE(offers().empty());
  EXPECT_TRUE(run(First, call));
  EXPECT_FALSE(run(First, call)) << "once a day";
  EXPECT_TRUE(hasCalled());
  run(second, look);
  ASSERT_EQ(offers().size(), 1u);
  EXPECT_TRUE(Chats(second).rbegin()->second.IsReliefType());
  // A message arrives while the opponent is shown.
  ToGuild(second).Tap("MessagePopup.closeButton").Tap("reliefButton").Wait("LimitBreakDetailPopup");
  run(First, [](auto& guilds) { return guilds.RequestPostChat("がんばれ"); });
  second.By.Sleep(12).Tap("challengeButton").Wait("sortieButton");

  // The fight itself works like any other.
  const GuildOfferModel offer = offers().front();
  std::string told;
  const auto fight = [&](Client& client, BattleResultStatus status) {
    const App::Scope scope(client.Game);
    auto& battles = App::Get<BattleManager>();
    const LimitBreakModel& panel = *offer.UserCharacterModel->GetLimitBreak(1, 4);
    const UserModel& user = App::Get<UserManager>().GetUser();
    BattleStartModel start{
        .EpisodeId = panel.QuestEpId, .DeckId = 1, .Characters = user.MembersOf(*user.Decks.front())};
    start.LimitBreak = LimitBreakContext{card, panel.LimitBreakId, 1, 4, panel.QuestDifficulty, offer.TargetPlayerCd};
    battles.Run(battles.StartBattle(start));
    client.By.Settle();
    if (client.By.Sees("MessagePopup")) {
      told = client.By.Read("MessagePopup.message");
      client.By.Tap("MessagePopup.closeButton");
      return false;
    }
    client.By.Sleep(10);  // earlier wins are refused
    battles.Run(battles.EndBattle(start, status, {}, {}));
    client.By.Settle();
    return true;
  };
  const auto wins = [&] {
    const auto& panels = First.Account(0).Characters.front()->LimitBreakPanels;
    return panels.empty() ? 0 : panels.front().ClearCount;
  };
  EXPECT_FALSE(fight(First, BattleResultStatus::Win)) << "nobody answers the own call";
  EXPECT_TRUE(fight(second, BattleResultStatus::Lose));
  EXPECT_EQ(wins(), 0);
  {  // Some calls need several wins. The same player may help again.
    const App::Scope rules(First.Server->Rules());
    World& world = First.Server->World;
    FindRelief(world, *world.Edit(::Guilds, KeyOf(id)), {"100001", card, 1, 4})->Helpers.push_back("100002");
    world.Store();
  }
  EXPECT_TRUE(fight(second, BattleResultStatus::Win));
  EXPECT_EQ(wins(), 1);
  EXPECT_GT(First.Server->World.Read(::Guilds, KeyOf(id))->Facts.Score, 0);
  run(First, look);
  run(second, look);
  EXPECT_EQ(Chats(First), Chats(second));
  EXPECT_EQ(Chats(First).rbegin()->second.Value, "ホシの救援に1人が応えました。お茶はホシ持ちです。");
  EXPECT_TRUE(offers().empty()) << "it is won";
  {
    const App::Scope scope(First.Game);
    const auto& chats = App::Get<GuildManager>().Chats();
    EXPECT_FALSE(std::ranges::any_of(chats, [](const auto& one) { return one.second.IsCalling(); }))
        << "the caller's own row is over too";
  }
  const App::Scope scope(second.Game);
  const auto& chats = App::Get<GuildManager>().Chats();
  EXPECT_TRUE(std::ranges::any_of(chats, [](const auto& one) { return one.second.AlreadyRelief(); }))
      << "who has helped reads of it";

  {  // Another member has won the same fight a little later.
    const App::Scope rules(First.Server->Rules());
    World& world = First.Server->World;
    const auto guild = world.Edit(::Guilds, KeyOf(id));
    Relief* relief = FindRelief(world, *guild, {"100001", card, 1, 4});
    ASSERT_TRUE(relief);
    const int said = guild->LastMessage;
    NoteHelp(world, *guild, *relief, *world.Read(Accounts, "000001"));
    EXPECT_EQ(guild->LastMessage, said + 1) << "the chat names the slower one, too";
    ASSERT_EQ(OffersFor(world, *guild, "000001").size(), 1u);
    EXPECT_EQ(OffersFor(world, *guild, "000001").front().HaveYouPlayed, 1);
    EXPECT_EQ(wins(), 1);
  }

  // The player who is still choosing fighters is told, and returns to the guild.
  ASSERT_TRUE(second.By.Sees("sortieButton"));
  EXPECT_FALSE(fight(second, BattleResultStatus::Win));
  EXPECT_EQ(told, "この救援は、もう終わっています。");
  second.By.Wait("GuildView.chatButton");
}

// The player may return to the card without opening the chat. Residents help, too.
TEST_F(GuildChatTest, TheSheetShowsWhatOthersHaveWon) {
  Join(First);
  const App::Scope scope(First.Game);
  auto& guilds = App::Get<GuildManager>();
  const auto card = First.Account().Characters.front();
  guilds.Run(guilds.RequestGuildOffer(card->ObjectCd, 1, 4));
  First.By.Back().Wait("userName");
  Go(SceneNames::CharacterStrength({.Card = card->ObjectCd, .Breaks = true}));
  EXPECT_EQ(First.By.Wait("LimitBreakView").Read("LimitBreakView.restText"), "あと9つで突破");
  First.By.Tap("LimitBreakView.enemies[3].area").Wait("challengeButton").Tap("challengeButton");
  First.By.Wait("sortieButton");
  First.Server->SetDate("20260408203000");
  EXPECT_EQ(First.By.Back().Wait("LimitBreakView").Read("LimitBreakView.restText"), "あと8つで突破");

  // An opponent that stays open overnight must not be fought again when others have beaten it.
  const auto goOnAt = [&](const char* date) {
    First.Server->SetDate(date);
    App::Get<ServerTimer>().SetServerTime(date);
    First.By.Sleep(5);
  };
  goOnAt("20260409213000");
  guilds.Run(guilds.RequestGuildOffer(card->ObjectCd, 1, 5));
  First.By.Tap("LimitBreakView.enemies[4].area").Wait("challengeButton");
  EXPECT_EQ(First.By.Read("LimitBreakDetailPopup.wins"), "勝利 0 / 1");
  goOnAt("20260410213000");
  EXPECT_EQ(First.By.Read("LimitBreakDetailPopup.wins"), "勝利 1 / 1");
}

// Help arrives overnight although no player has opened the guild in between.
TEST_F(GuildChatTest, HelpComesWhileTheGameIsClosed) {
  Join(First);
  const App::Scope scope(First.Game);
  auto& guilds = App::Get<GuildManager>();
  const std::string card = First.Account().Characters.front()->ObjectCd;
  guilds.Run(guilds.RequestGuildOffer(card, 1, 4));
  First.By.Back().Wait("userName");
  First.Leave();
  First.Server->SetDate("20260409201000");
  First.ToHome();
  Go(SceneNames::CharacterStrength({.Card = card, .Breaks = true}));
  EXPECT_EQ(First.By.Wait("LimitBreakView").Read("LimitBreakView.restText"), "あと8つで突破");
}

// Others have beaten the last opponent: the card is marked before its sheet is opened.
TEST_F(GuildChatTest, TheListMarksACardThatOthersHaveFinished) {
  Join(First);
  const App::Scope scope(First.Game);
  auto& guilds = App::Get<GuildManager>();
  const auto card = First.Account().Characters.front();
  for (const int panel : {1, 2, 3, 5, 6, 7, 8, 9}) card->LimitBreakPanels.push_back({1, panel, 9, 9});
  guilds.Run(guilds.RequestGuildOffer(card->ObjectCd, 1, 4));
  First.By.Back().Wait("userName");
  Go(SceneNames::LimitBreakQuest);
  EXPECT_FALSE(First.By.Wait("LimitBreakQuestView").Sees("characters.badge"));
  First.By.Back().Wait("userName");
  First.Server->SetDate("20260408203000");
  Go(SceneNames::LimitBreakQuest);
  EXPECT_TRUE(First.By.Wait("LimitBreakQuestView").Sees("characters.badge"));
}

// Each opponent can be beaten only once, but a player who has answered every call for years is still needed.
TEST_F(GuildChatTest, ResidentsNeverStopCallingForHelp) {
  Join(First);
  const App::Scope rules(First.Server->Rules());
  World& world = First.Server->World;
  const auto me = world.Read(Accounts, First.Account().UserId);
  int calls = 0;
  for (DateTime day = Now(), end = day + std::chrono::days(900); day < end; day += std::chrono::days(1)) {
    First.Server->SetDate(FormatDate(day, ServerDateFormat));
    StirGuilds(world);
    const auto guild = GuildOf(world, *me);
    for (Relief& relief : guild->Reliefs) {
      if (relief.UserCd == me->UserId || IsOver(world, *guild, relief)) continue;
      NoteHelp(world, *guild, relief, *me);
      calls += end - day <= std::chrono::days(30);
    }
  }
  EXPECT_GT(calls, 20);
}

// A player who looks in twice a day and does not help, beside a stronger one. In small guilds hardly anybody is awake.
TEST_F(GuildChatTest, ResidentsNearTheWeakestPlayersLevelTakeTurnsInCalling) {
  const App::Scope rules(First.Server->Rules());
  World& world = First.Server->World;
  StirGuilds(world);
  const auto strong = world.Add(Accounts, "900001", ::Account{.UserId = "900001"});
  strong->Info.level = 60;
  DateTime visit = Now();
  for (const std::string& key : world.Keys(::Guilds)) {
    const auto guild = world.Edit(::Guilds, key);
    for (::Account* player : {&First.Account(), strong.get()}) Enter(world, *guild, *player);
    const auto distance = [&](const auto& one) { return std::abs(one->Info.Level() - First.Account().Info.Level()); };
    Residents nearest = ResidentsIn(world, *guild);
    std::ranges::sort(nearest, {}, distance);
    std::map<std::string, int> callers;
    for (int i = 0; i < 40; ++i) {
      First.Server->SetDate(FormatDate(visit += std::chrono::hours(12), ServerDateFormat));
      StirGuilds(world);
      const std::string caller = guild->Reliefs.back().UserCd;
      EXPECT_LE(distance(world.Read(Accounts, caller)), distance(nearest.at(2))) << guild->Facts.Name;
      ++callers[caller];
    }
    EXPECT_GT(callers.size(), 2u) << guild->Facts.Name;
    EXPECT_LT(std::ranges::max(callers | std::views::values), 20) << guild->Facts.Name;
    for (const std::string& player : {First.Account().UserId, strong->UserId}) Exit(world, *guild, player);
  }
}

// The result of a week is shown once, with its rewards.
TEST_F(GuildChatTest, AWeekEndsOnMonday) {
  Join(First);
  const auto presents = [&] {
    return std::ranges::count(First.Account().Presents, "同盟ランキング報酬", &PresentModel::Message);
  };
  for (const char* day : {"20260413200000", "20260414200000"}) {
    First.Leave();
    First.Server->SetDate(day);
    First.ToHome();
    EXPECT_EQ(First.By.Sees("GuildRankingResultPopup"), day == std::string("20260413200000"));
    if (First.By.Sees("GuildRankingResultPopup")) First.By.Tap("GuildRankingResultPopup.closeButton");
    EXPECT_GT(presents(), 0);
    // The new week has begun. Not all leading guilds have zero points.
    EXPECT_GT(First.The<GuildManager>().MyGuild()->Score, 0);
  }
  EXPECT_LT(presents(), 10);
}

// An announcement leads away from the home screen. The remaining notices wait for the player's return.
TEST_F(GuildChatTest, AWeeksResultIsNotLostToAPoster) {
  Join(First);
  First.Leave();
  First.Server->SetDate("20260413200000");
  First.Begin().Wait("LoginBonusReceiveEffectPopup");
  while (First.By.Sees("LoginBonusReceiveEffectPopup")) First.By.Tap("backgroundButton");
  First.By.Wait("DailyAppealPopup").Tap("transitionButton").Wait("EventQuestView");
  First.By.Tap("subMenuButton").Tap("homeButton").Wait("userName").Wait("GuildRankingResultPopup");
}

// Older servers paid the rewards only to players who opened the guild within the next week.
TEST_F(GuildChatTest, TheLastWeekOfAnOlderServerIsPaid) {
  Join(First);
  const std::string guild = First.Server->World.Keys(::Guilds).front();
  First.Server->World.Edit(::Guilds, guild)->LastWeek = {.Score = 1000, .EndDate = "29990101000000"};
  const auto presents = [&] {
    return std::ranges::count(First.Account().Presents, "同盟ランキング報酬", &PresentModel::Message);
  };
  First.Leave();
  First.By.Sleep(61);
  First.ToHome().Wait("GuildRankingResultPopup").Tap("GuildRankingResultPopup.closeButton");
  const auto paid = presents();
  EXPECT_GT(paid, 0);
  First.Leave();
  First.By.Sleep(61);
  First.ToHome();
  EXPECT_EQ(presents(), paid) << "once";
}

TEST_F(GuildChatTest, MessagesOfTheGuildHaveTheirTexts) {
  const App::Scope scope(First.Game);
  struct Case {
    int Type;
    const char *Value, *Text;
  };
  for (const Case& one :
       {Case{1, "<size=90>あ", "12: <size=90>あ"}, Case{3, "夜まわりです", "夜まわりです"},
        Case{7, "2", "12: がサブリーダーに任命されました！"}, Case{7, "99", "12: がに任命されました！"},
        Case{9, "x", "12: 方針がに変更されました！"}, Case{10, "TRUE", "12: 加入条件が参加自由に変更されました！"},
        Case{10, "", "12: 加入条件が承認制に変更されました！"}, Case{99, "?", ""},
        Case{912, "", "これより以前の投稿はありません"}}) {
    EXPECT_EQ((GuildChatModel{.Sequence = 12, .Type = GUILD_CHAT_TYPE(one.Type), .Value = one.Value}.Message()),
              one.Text);
  }
}

// The height of a row depends on the counted lines, so each of them must fit.
TEST(GuildChatModels, LinesAreNeverLongerThanCounted) {
  Client client;
  const App::Scope scope(client.Game);
  constexpr float Letters = 26, Size = 20;
  for (std::string text :
       {std::string(200, 'W'), std::string(200, 'i'), std::string("KALTOR! ") + std::string(60, 'm')}) {
    for (int i = 0; i < 40; ++i) text += i % 9 ? "灯" : "🏮、。！";
    const std::string broken = BreakLines(text, Letters);
    const auto lines = std::ranges::count(broken, '\n') + 1;
    EXPECT_EQ(lines, CountLines(text, Letters));
    const auto size = App::Get<Pictures>().Write(broken, {.Size = Size, .LineHeight = 1.3f})->Facts.Size;
    EXPECT_LE(size.X, (Letters + 2.5f) * Size) << text;
    EXPECT_LE(size.Y, float(lines) * Size * 1.3f + 6);
  }
}

}  // namespace
