// A call happens completely and once, or not at all.
#include <gtest/gtest.h>
#include <sqlite3.h>

#include <fstream>

#include "engine/device/random.h"
#include "game/master/quest_rows.h"
#include "game/master/reward_rows.h"
#include "game/net/login.h"
#include "server/endpoints.h"
#include "server/guilds.h"
#include "server/letters.h"
#include "tests/flow/client.h"
#include "tests/folder.h"
#include "tests/full_disk.h"

namespace {

using Form = std::map<std::string, std::string>;

constexpr Kind<std::string> Notes{"note"};

struct Caller : Client {
  explicit Caller(const std::filesystem::path& world = {}) : Client({}, world) { ToHome(); }
  ServerReply Ask(const std::string& call, const Form& form = {}, const std::string& id = RandomUuid()) {
    App::Scope scope(Game);
    const std::string path = "/api/" + call, url = "http://localhost:80" + path;
    Params params;
    for (const auto& [key, value] : form) params.push_back({key, value});
    return Server->Answer(
        {.Method = "POST",
         .Path = path,
         .Url = url,
         .Headers = {{"authorization", The<AuthManager>().Sign("POST", url, params)}, {"x-orbel-request-id", id}},
         .Form = form});
  }
  std::string State() { return ToMessagePack(Account(0)); }
  std::string Card(std::size_t number) { return Account(0).Characters.at(number)->ObjectCd; }
};

TEST(Calls, OneWhoseAnswerWasLostIsNotCarriedOutTwice) {
  Caller caller;
  const App::Scope scope(caller.Game);
  const std::string card = caller.Card(0), last = caller.Card(caller.Account(0).Characters.size() - 1);
  std::string fighters;  // the episode needs five
  for (std::size_t i = 0; i < 5; ++i)
    fighters += std::string(i ? "," : "") + "{\"characterCd\":\"" + caller.Card(i) +
                "\",\"order\":" + std::to_string(i + 1) + "}";
  const std::string episode = std::to_string(QuestEpisodeMap.OrFirst(1).QuestEpId);
  struct Case {
    const char* Call;
    Form Fields;
  };
  for (const Case& one :
       {Case{"character/changeProtect", {{"characterCd", card}}}, Case{"character/sell", {{"characterCds", last}}},
        Case{"battle/start", {{"quest_ep_id", episode}, {"participants", "[" + fighters + "]"}}},
        Case{"present/receive", {{"presentIds", caller.Account(0).Presents.front()->Id}}}}) {
    const std::string id = RandomUuid(), before = caller.State();
    const ServerReply first = caller.Ask(one.Call, one.Fields, id);
    const std::string once = caller.State();
    EXPECT_NE(once, before) << one.Call;
    const ServerReply second = caller.Ask(one.Call, one.Fields, id);
    EXPECT_EQ(caller.State(), once) << one.Call;
    EXPECT_EQ(second.Status, first.Status) << one.Call;
    EXPECT_FALSE(second.Headers.contains("x-orbel-error-code")) << one.Call;
    // A delayed copy of the first call may arrive when the player has already made others.
    caller.Ask("user/message/update", {{"message", id.substr(0, 8)}});
    const std::string later = caller.State();
    caller.Ask(one.Call, one.Fields, id);
    EXPECT_EQ(caller.State(), later) << one.Call;
  }
}

// Also for calls without an account. Other senders may have sent the same in between.
TEST(Calls, OneOfAnybodyIsNotCarriedOutTwiceEither) {
  Caller caller;
  const Form letter = {{"subject", "a"}, {"email_address", "a@example.com"}, {"text", "灯りが消えました。"}};
  for (const char* id : {"mine", "another", "mine"}) {
    caller.Server->SetDate(id[0] == 'm' ? "20270105120000" : "20270105121500");
    const App::Scope scope(caller.Server->Rules());
    const auto answer = FromMessagePack<BaseDataModel>(caller.Ask("title/sendEmail", letter, id).Body);
    ASSERT_TRUE(answer);
    EXPECT_EQ(answer->SystemDate, ServerDate()) << "its clock follows";
  }
  EXPECT_EQ(caller.Server->World.Keys(Letters).size(), 2u);
}

TEST(Calls, AnAnswerTellsWhatHasChangedAndNothingElse) {
  Caller caller;
  const App::Scope scope(caller.Game);
  const auto told = [&] {
    return FromMessagePack<UserResponse>(caller.Ask("user/message/update", {{"message", "ただいま"}}).Body)->Info;
  };
  EXPECT_EQ(told().value_or({}), UserInfoModel{.message = "ただいま"});
  EXPECT_FALSE(told());
}

TEST(Calls, WhatMakesNoSenseChangesNothing) {
  Caller caller;
  const App::Scope scope(caller.Game);
  const std::string card = caller.Card(caller.Account(0).Characters.size() - 1);
  const std::string fighter = "{\"characterCd\":\"" + card + "\",\"order\":1}";
  struct Case {
    const char* Call;
    Form Fields;
  };
  for (const Case& one :
       {Case{"user/recoveryCreditByItem", {{"item_id", "1004"}, {"count", "1"}}},
        Case{"user/playByZeroCredit", {{"item_id", "1004"}, {"count", "1"}}},
        Case{"user/name/update", {{"userName", "ホ\nシ"}}}, Case{"user/name/update", {{"userName", " 　 "}}},
        Case{"character/sell", {{"characterCds", card + "," + card}}},
        Case{"character/sell", {{"characterCds", card + ",nobody"}}},
        Case{"character/sell", {{"characterCds", "[\"" + card}}},
        Case{"battle/start",
             {{"quest_ep_id", std::to_string(QuestEpisodeMap.OrFirst(1).QuestEpId)},
              {"participants", "[" + fighter + "," + fighter + "]"}}}}) {
    const std::string before = caller.State();
    EXPECT_TRUE(caller.Ask(one.Call, one.Fields).Headers.contains("x-orbel-error-code")) << one.Call;
    EXPECT_EQ(caller.State(), before) << one.Call;
  }
}

TEST(Calls, WhoseLoginHasRunOutIsAskedForANewOne) {
  Caller caller;
  const Form message = {{"message", "ただいま"}};
  const auto expires = std::exchange(caller.Account(0).Expires, 1);
  EXPECT_EQ(caller.Ask("user/message/update", message).Status, 401);
  caller.Account(0).Expires = expires;
  EXPECT_EQ(caller.Ask("user/message/update", message).Status, 200);
}

// Else one that has run out, or that of a transfer, would open the account for good.
TEST(Calls, OnlyTheRequestTokenBringsAnAccessToken) {
  Caller caller;
  Account& player = caller.Account(0);
  const std::pair<std::string, std::string> tokens[] = {{player.AccessToken, player.AccessSecret},
                                                        {player.MoveToken = "m", player.MoveSecret = "s"},
                                                        {player.RequestToken, player.RequestSecret}};
  for (const auto& [token, secret] : tokens) {
    caller.The<AuthManager>().SignAs(player.UserId, token, secret);
    EXPECT_EQ(caller.Ask("auth/getPhoneAccessToken").Status, token == player.RequestToken ? 200 : 401);
  }
}

TEST(Calls, WhatAFullDiskRefusesHasNotHappened) {
  const Folder world;
  Caller caller(world.Path);
  const std::string before = caller.State();
  {
    const FullDisk full;
    EXPECT_EQ(caller.Ask("user/name/update", {{"userName", "ツキ"}}).Status, 507);
  }
  EXPECT_EQ(caller.State(), before);
  EXPECT_EQ(caller.Ask("user/name/update", {{"userName", "ツキ"}}).Status, 200);
  EXPECT_NE(caller.State(), before);
}

// What lies on the disk at a moment is what a killed server finds again.
TEST(Calls, AKilledServerFindsWholeCalls) {
  const Folder folder;
  World world(folder.Path);
  const auto found = [&] {
    const Folder copy;
    std::filesystem::copy(folder.Path, copy.Path, std::filesystem::copy_options::recursive);
    return World(copy.Path).Keys(Notes).size();
  };
  world.Add(Notes, "a", std::string("1"));
  world.Add(Notes, "b", std::string("2"));
  EXPECT_TRUE(world.HasChanged());
  EXPECT_EQ(found(), 0u) << "written, but not yet for good";
  EXPECT_TRUE(world.Store());
  EXPECT_EQ(found(), 2u);

  const Folder killed, alone;
  std::filesystem::copy(folder.Path, killed.Path, std::filesystem::copy_options::recursive);
  const World next(killed.Path);
  std::filesystem::copy(killed.Path / "world.db", alone.Path / "world.db");
  EXPECT_EQ(World(alone.Path).Keys(Notes).size(), 2u) << "after the next start they lie in the world's own file";
}

// A world with 500 notes.
void Fill(const Folder& folder) {
  World world(folder.Path);
  for (int i = 0; i < 500; ++i) world.Add(Notes, std::to_string(i), std::string(500, 'x'));
  ASSERT_TRUE(world.Store());
}

// What cannot be read any more is as it was at the last start.
TEST(Calls, AWorldWithoutAPartKeepsAll) {
  const auto cut = [](std::uintmax_t bytes) {
    return [=](const auto& file) { std::filesystem::resize_file(file, std::filesystem::file_size(file) - bytes); };
  };
  const auto wipe = [](const auto& file) {
    sqlite3* opened = nullptr;
    sqlite3_open(file.c_str(), &opened);
    sqlite3_exec(opened, "UPDATE records SET value=zeroblob(503) WHERE key='7'", nullptr, nullptr, nullptr);
    sqlite3_close(opened);
  };
  const auto remove = [](const auto& file) {  // after the server was killed
    const Folder killed;
    {
      World world(file.parent_path());
      for (int i = 0; i < 99; ++i) *world.Edit(Notes, std::to_string(i)) = std::string(900, 'y');
      ASSERT_TRUE(world.Store());
      std::filesystem::copy(file.string() + "-wal", killed.Path / "wal");
    }
    std::filesystem::remove(file);
    std::filesystem::copy(killed.Path / "wal", file.string() + "-wal");
  };
  struct Case {
    const char* Lost;
    std::function<void(const std::filesystem::path&)> Lose;
    bool IsNewKept = true;
  };
  for (const Case& one :
       {Case{"its last page", cut(4096)}, Case{"its end", cut(20 * 4096), false}, Case{"a record", wipe},
        Case{"the file", remove},
        Case{"its content", [](const auto& file) { std::filesystem::resize_file(file, 0); }, false}}) {
    SCOPED_TRACE(one.Lost);
    const Folder folder;
    Fill(folder);
    {
      World world(folder.Path);
      *world.Edit(Notes, "0") = "new";
      ASSERT_TRUE(world.Store());
    }
    one.Lose(folder.Path / "world.db");
    World world(folder.Path);
    EXPECT_EQ(world.Keys(Notes).size(), 500u);
    if (one.IsNewKept) EXPECT_EQ(*world.Read(Notes, "0"), "new");
  }
}

TEST(Calls, AnUnfinishedCopyLeavesTheDiskItsRoom) {
  const Folder folder;
  {
    World world(folder.Path);
    for (int i = 0; i < 6000; ++i) world.Add(Notes, std::to_string(i), std::string(500, 'x'));
    ASSERT_TRUE(world.Store());
  }
  const FullDisk full(2 << 20);
  EXPECT_EQ(World(folder.Path).Keys(Notes).size(), 6000u);
  EXPECT_FALSE(std::filesystem::exists(folder.Path / (std::string("world.db.whole") + HalfWritten)));
}

// A file that still opens may be damaged further in.
TEST(Calls, ADamagedWorldGoesOnWithWhatIsWhole) {
  const Folder folder;
  Fill(folder);
  EXPECT_EQ(World(folder.Path).Keys(Notes).size(), 500u);
  std::fstream file(folder.Path / "world.db", std::ios::in | std::ios::out | std::ios::binary);
  file.seekp(20 * 4096) << std::string(8 * 4096, '\xff');
  file.close();
  std::ofstream(folder.Path / "world.db.whole") << "its copy is damaged, too";
  {
    const FullDisk full;
    EXPECT_THROW(World{folder.Path}, std::runtime_error);
  }
  const std::size_t left = World(folder.Path).Keys(Notes).size();
  EXPECT_TRUE(left > 300 && left < 500) << left;
  EXPECT_TRUE(std::filesystem::exists(folder.Path / "world.db.damaged"));
  std::filesystem::rename(folder.Path / "world.db", folder.Path / "world.db.whole");  // killed just before the end
  EXPECT_EQ(World(folder.Path).Keys(Notes).size(), left);
}

TEST(Calls, ADamagedRecordKeepsNobodyOut) {
  const Folder folder;
  Caller(folder.Path).Ask("guild/getRanking", {{"dummy", "dummy"}});
  {
    World world(folder.Path);
    world.Add(Kind<std::string>{"guild"}, KeyOf(1), std::string("?"));
    world.Add(Kind<std::string>{"league"}, "100001", std::string("?"));
    world.Add(Kind<std::string>{"number"}, "account", std::string("?"));
    ASSERT_TRUE(world.Store());
  }
  Caller newcomer(folder.Path);
  EXPECT_EQ(newcomer.CountAccounts(), 2u) << "nobody gets the number of another player";
  for (const char* call : {"guild/getRanking", "pvp/league/currentRankings", "user/login"})
    EXPECT_EQ(newcomer.Ask(call, {{"dummy", "dummy"}}).Status, 200) << call;
}

struct Before {
  RECORD((std::string, Name, "name"), (std::vector<std::string>, Friends, "friends"), (int, Day, "day"))
};
struct Friend {
  RECORD((std::string, Name, "name"))
};
struct Now {
  RECORD((std::string, Name, "name"), (std::vector<Friend>, Friends, "friends"), (int, Day, "day"), (int, New, "new"))
};

// The next version of the server may know a record with other members.
TEST(Calls, ARecordOfAnEarlierVersionKeepsWhatStillFits) {
  const Folder folder;
  {
    World world(folder.Path);
    world.Add(Kind<Before>{"diary"}, "1", Before{.Name = "ホシ", .Friends = {"アカリ"}, .Day = 7});
    ASSERT_TRUE(world.Store());
  }
  World world(folder.Path);
  const auto diary = world.EditOrAdd(Kind<Now>{"diary"}, "1");
  EXPECT_EQ(*diary, (Now{.Name = "ホシ", .Day = 7}));
  diary->New = 1;
  world.Forget();
  EXPECT_EQ(diary->New, 0) << "a failed call changes nothing";
}

TEST(Calls, WhatADayHasUsedUpIsThereAgainOnAnother) {
  Caller caller;
  const App::Scope scope(caller.Server->Rules());
  Account& player = caller.Account(0);
  const auto visit = [&](const char* date, const char* call, const Form& form = {}) {
    caller.Server->SetDate(date);
    CallContext context{*caller.Server, player, form};
    PlayerEndpoints().at(call)(context);
    return context.Status;
  };
  visit("20270105120000", "user/login");
  player.Info.cmCount = 0;
  visit("20270105130000", "user/login");
  EXPECT_EQ(player.Info.CmCount(), 0);
  visit("20270106000100", "user/login");
  EXPECT_EQ(player.Info.CmCount(), 5) << "advertisements";

  CallContext{*caller.Server, player, {}}.Spend(ItemConst::PlaySubscription, -2);
  const Form ticket = {{"item_id", std::to_string(ItemConst::PlaySubscription)}};
  EXPECT_EQ(visit("20270106120000", "user/playByZeroCredit", ticket), Status::Success);
  EXPECT_EQ(visit("20270106200000", "user/playByZeroCredit", ticket), Status::NotMatchCondition);
  EXPECT_EQ(visit("20270107120000", "user/playByZeroCredit", ticket), Status::Success)
      << "once a day, at the same hour";
}

}  // namespace
