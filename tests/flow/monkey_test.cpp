// Random input in the whole game. `tests --gtest_filter='*MonkeyLife*' --gtest_shuffle --gtest_random_seed=5
// --gtest_repeat=20` plays other seeds; a fault names its own.
#include "game/flow/monkey.h"
#include "game/character/card_question.h"
#include "game/character/card_screens.h"
#include "game/deck/quest_formation.h"

#include <gtest/gtest.h>

#include <condition_variable>
#include <thread>

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/scene/layout.h"
#include "game/core/calendar.h"
#include "game/core/scene_names.h"
#include "game/gacha/gacha_screen.h"
#include "game/guild/guild_manager.h"
#include "game/quest/quest_screens.h"
#include "tests/flow/kept.h"
#include "tests/seed.h"

namespace {

using namespace std::chrono_literals;

struct Life {
  const char* Name;
  int Step, Level;  // Step: of the tutorial
  bool IsRich = false, IsTroubled = false, IsLong = false;
};

// Screens that can lie below others and show the player's own data. Data of others change by themselves.
constexpr SceneName Screens[] = {
    SceneNames::CharacterList, SceneNames::CharacterStrength, SceneNames::CharacterTraining,
    SceneNames::DeckFormation, SceneNames::Profile,           SceneNames::QuestFormation,
    SceneNames::Customize,     SceneNames::LimitBreakQuest,   SceneNames::EventQuest,
    SceneNames::MiscQuests,    SceneNames::QuestStory,        SceneNames::Gacha};

// Gives the player something, as the answer to some other call would.
void Bring(Client& client, int account, const Contents& gifts) {
  const App::Scope scope(client.Game);
  const std::map<std::string, std::string> form;
  CallContext context{*client.Server, client.Account(account), form};
  UserResponse news;
  for (const ContentContextModel& gift : gifts) Give(context, gift, news);
  Complete(context, news);
  news.UserNotice = NoticesOf(context.Player);
  UpdateUserData(news);
}

// Gives so much of everything that nothing is refused for lack of it.
void GiveEverything(Client& client, int account) {
  const App::Scope scope(client.Game);
  Contents all;
  for (const ItemModel& item : ItemMap) all.push_back({ContentType::Item, item.ItemId, 100000});
  Bring(client, account, all);
}

// Gives a few items and a card.
void GiveSomething(Client& client, int account, std::mt19937& random) {
  const App::Scope scope(client.Game);
  const auto any = [&](const auto& table) -> auto& { return table.All()[random() % table.All().size()]; };
  Contents some = {{ContentType::Card, any(CharacterCardMap).CharacterCardId, 1}};
  for (int i = 0; i < 5; ++i) some.push_back({ContentType::Item, any(ItemMap).ItemId, int(1 + random() % 9)});
  Bring(client, account, some);
}

// Makes one of the next calls fail once or twice.
void Trouble(GameServer& server, std::mt19937& random) {
  constexpr const char* Whats[] = {"lost",      "cut=5",     "delay=60",         "http=401",  "http=500",
                                   "http=503",  "body=x",    "body=maintenance", "code=3000", "code=5000",
                                   "code=5100", "code=6000", "code=10012",       "code=99999"};
  server.Mishaps["*"] = Mishap::From(Format("{0},times={1}", Whats[random() % std::size(Whats)], 1 + random() % 2));
}

void SetClocks(Client& client, DateTime time) {
  const std::string date = FormatDate(time, ServerDateFormat);
  Log::Debug("It is {0}.", date);
  client.Server->SetDate(date);
  const App::Scope scope(client.Game);
  App::Get<ServerTimer>().SetServerTime(date);
}

// Reloads the guild: others may just have won a fight for one of the player's cards.
void LookAtGuild(Client& client) {
  {
    const App::Scope scope(client.Game);
    auto& guild = App::Get<GuildManager>();
    if (guild.IsJoinedGuild()) guild.Run(guild.RequestTop());
  }
  client.By.Settle();
}

// False right after another player's call has started a new day on the server.
bool HasTheServersDay(Client& client) {
  const App::Scope rules(client.Server->Rules());
  return client.The<Calendar>().Today() == DayOf(App::Get<ServerTimer>().GetServerTimeNow());
}

DateTime Now(Client& client) {
  const App::Scope scope(client.Game);
  return App::Get<ServerTimer>().GetServerTimeNow();
}

DateTime Midnight(Client& client) { return DateTime(DayOf(Now(client))) + 24h; }

// A time some hours later, a month later, or just before the end of a day or season.
DateTime SomeTimeLater(Client& client, std::mt19937& random) {
  const DateTime now = Now(client), midnight = Midnight(client);
  const DateTime next[] = {now + std::chrono::hours(1 + random() % 30), midnight - std::chrono::seconds(random() % 20),
                           midnight + 4h - 5s, now + std::chrono::hours(24 * 31)};
  return next[random() % std::size(next)];
}

// `others` are on the same server, and get the same time.
void Live(Client& client, int account, const Life& life, unsigned seed, const std::vector<Client*>& others = {}) {
  Monkey monkey(client.Game, seed);
  if (life.Step > 0) monkey.GoHome();
  if (life.IsRich) GiveEverything(client, account);
  std::mt19937 random(seed);
  const auto setClocks = [&](DateTime time) {
    SetClocks(client, time);
    for (Client* other : others) SetClocks(*other, time);
  };
  for (int minute = 0; minute < 10; ++minute) {
    if (life.IsTroubled) Trouble(*client.Server, random);
    if (life.IsLong) monkey.Sometimes = [&] { setClocks(SomeTimeLater(client, random)); };
    monkey.Play(60);
    monkey.Sometimes = nullptr;
    if (life.IsTroubled) {  // a purchase may not be finished yet
      client.Server->Mishaps.clear();
      client.By.Sleep(90);
      monkey.GoHome();
    }
    if (life.IsLong) {  // to the middle of the next day, when no period ends
      const DateTime midnight = Midnight(client);
      setClocks(midnight + 12h + 10min * (DayNumber(midnight) % 6));
      client.By.Sleep(5);
      monkey.GoHome();
    }
    for (DateTime began{}; Now(client) - began > 1min;) {  // another player may just have started a new day
      monkey.GoHome();
      began = Now(client);
      client.By.Sleep(3);  // the home screen has just asked for approved purchases
    }
    LookAtGuild(client);
    client.Game.StepUntil([&] { return HasTheServersDay(client); }, 60);
    ExpectWhatTheServerKeeps(client, account);
    if (life.Step > 0) {
      const SceneName screen = Screens[random() % std::size(Screens)];
      EXPECT_EQ(monkey.Visit(screen, 30, [&] { GiveSomething(client, account, random); }), "") << ToString(screen);
      monkey.GoHome();
    }
    if (testing::Test::HasFailure()) return;
  }
  const App::Scope scope(client.Game);
  EXPECT_EQ(App::Get<::Layouts>().Faults(), std::vector<std::string>());
}

class MonkeyLife : public testing::TestWithParam<Life> {};

TEST_P(MonkeyLife, EndsWithAWorkingHomeButton) {
  const Life& life = GetParam();
  SCOPED_TRACE(Format("seed {0}", Seed()));
  Client client;
  client.Server->TutorialStep = life.Step;
  client.Server->Level = life.Level;
  client.Server->SetDate(FirstDay());
  client.Begin();
  Live(client, -1, life, Seed());
}
INSTANTIATE_TEST_SUITE_P(All, MonkeyLife,
                         testing::Values(Life{"Newcomer", 0, 1}, Life{"Player", 440, 5}, Life{"Rich", 440, 80, true},
                                         Life{"Troubled", 440, 20, true, true},
                                         Life{"Long", 440, 40, true, false, true},
                                         Life{"Hard", 440, 40, true, true, true}),
                         [](const auto& info) { return std::string(info.param.Name); });

// Runs two threads in turn: after each frame of one client, the other one runs a frame.
class Turns {
 public:
  void Take(int who) {
    std::unique_lock lock(_lock);
    _next.wait(lock, [&] { return _who == who || _hasLeft[1 - who]; });
  }
  void Pass(int who) {
    {
      const std::lock_guard guard(_lock);
      _who = 1 - who;
    }
    _next.notify_all();
    Take(who);
  }
  void Leave(int who) {
    {
      const std::lock_guard guard(_lock);
      _hasLeft[who] = true;
    }
    _next.notify_all();
  }

 private:
  std::mutex _lock;
  std::condition_variable _next;
  int _who = 0;
  bool _hasLeft[2] = {};
};

// They meet in leagues, rooms, guilds and lists of friends.
TEST(MonkeyPair, SharesAServer) {
  SCOPED_TRACE(Format("seed {0}", Seed()));
  const Life life{"Pair", 440, 40, true, false, true};
  Client first;
  first.Server->TutorialStep = life.Step;
  first.Server->Level = life.Level;
  first.Server->SetDate(FirstDay());
  first.ToHome();
  Client second{Client::OnServerOf{first}};
  second.ToHome();
  Turns turns;
  const auto live = [&](int who) {
    Client &self = who ? second : first, &other = who ? first : second;
    turns.Take(who);
    self.The<PlayerStepHook>().Do = [&turns, who] { turns.Pass(who); };
    try {
      Live(self, who - 2, life, Seed() * 2 + unsigned(who), {&other});
    } catch (const std::exception& error) {
      ADD_FAILURE() << error.what();
    }
    self.The<PlayerStepHook>().Do = nullptr;
    turns.Leave(who);
  };
  std::thread another(live, 1);
  live(0);
  another.join();
}

}  // namespace
