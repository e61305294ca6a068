// Changes on the server that depend only on time.
#include "server/calendar.h"

#include <gtest/gtest.h>

#include "game/character/training_manager.h"
#include "game/core/collections.h"
#include "server/circles.h"
#include "server/credits.h"
#include "server/gifts.h"
#include "server/guild_points.h"
#include "server/leagues.h"
#include "tests/flow/client.h"

namespace {

struct CalendarTest : testing::Test {
  CalendarTest() { There.ToHome(); }
  ::Account& Player() { return There.Account(); }
  ::World& World() { return There.Server->World; }
  // Sets the time, as the next call of any player would.
  void Now(const std::string& date) {
    There.Server->SetDate(date);
    FollowTime(World());
    BeginDay(Player());
  }
  auto EnterGuild() {
    const auto guild = World().Edit(Guilds, World().Keys(Guilds).front());
    Enter(World(), *guild, Player());
    return guild;
  }
  std::ptrdiff_t Sent(std::string_view message) {
    return std::ranges::count_if(Player().Presents,
                                 [&](const auto& present) { return present->Message.starts_with(message); });
  }
  template <class Answer>
  Answer Ask(const std::string& function, const std::map<std::string, std::string>& form) {
    CallContext context{*There.Server, Player(), form};
    const std::string body = PlayerEndpoints().at(function)(context);
    EXPECT_EQ(context.Status, Status::Success) << function;
    return *FromMessagePack<Answer>(body);
  }

  Client There;
  const App::Scope Scope{There.Server->Rules()};
};

// The event of the fireworks ends in the middle of the month. Weeks begin on Monday.
TEST_F(CalendarTest, WhatAMissionHasEarnedIsSentWhenItsTimeIsOver) {
  const struct {
    int Mission, Count;
    const char *Done, *Still, *Over;
  } cases[] = {{11, 1, "20260410120000", "20260410235900", "20260411000000"},
               {111, 3, "20260411120000", "20260412235900", "20260413000000"},
               {701, 10, "20260414120000", "20260415235900", "20260416000000"}};
  for (const auto& one : cases) {
    SCOPED_TRACE(one.Mission);
    const MissionModel* mission = MissionMap.Find(one.Mission);
    ASSERT_TRUE(mission);
    Player().Missions.clear();
    Player().Presents.clear();
    Now(one.Done);
    Player().Missions = {{.MissionId = one.Mission, .Count = one.Count, .Date = one.Done}};
    Player().LastLogin = one.Over;  // so that nothing else is earned
    There.Server->SetDate(one.Still);
    NoticesOf(Player());
    EXPECT_EQ(Sent("ミッション"), 0);
    There.Server->SetDate(one.Over);
    for (int look = 0; look < 2; ++look) NoticesOf(Player());
    EXPECT_EQ(Sent("ミッション"), 1);
    EXPECT_TRUE(std::ranges::none_of(Player().Missions, [&](const MissionProgress& progress) {
      return progress.MissionId == one.Mission && progress.Count > 0;
    }));
  }
}

// What was used or won in one term does not count in the next one.
TEST_F(CalendarTest, WhatIsCountedBeginsAnewWithItsTerm) {
  Now("20260415120000");
  Player().Info.paidGem = 100000;
  Player().Info.LimitCount->Character = 500;
  const auto draws = [&](const char* step) {  // of a gacha whose steps can be taken once a month
    const std::map<std::string, std::string> form{{"gacha_id", "2"}, {"gacha_product_id", step}};
    CallContext context{*There.Server, Player(), form};
    PlayerEndpoints().at("gacha/play")(context);
    return context.Status == Status::Success;
  };
  for (const char* step : {"21", "22", "23"}) EXPECT_TRUE(draws(step)) << step;
  EXPECT_FALSE(draws("21"));
  const auto guild = EnterGuild();
  AddGuildPoints(World(), Player(), 900);
  Now("20260420120000");
  EXPECT_EQ(guild->Find(Player().UserId)->Score, 0) << "a new week";
  EXPECT_FALSE(draws("21"));
  Now("20260501000000");
  EXPECT_TRUE(draws("21")) << "a new month";
}

TEST_F(CalendarTest, EveryWeekOfAGuildBringsItsPrizes) {
  Now("20260408190000");
  EnterGuild();
  AddGuildPoints(World(), Player(), 900);
  Now("20260413000000");
  const auto first = Sent("同盟ランキング報酬");
  EXPECT_GT(first, 0);
  Now("20260419120000");
  EXPECT_EQ(Sent("同盟ランキング報酬"), first);
  Now("20260420000100");
  EXPECT_GT(Sent("同盟ランキング報酬"), first) << "nobody has asked for the first";
}

TEST_F(CalendarTest, ATrainingGivesWhatItHasPromised) {
  const TrainingModel& place = *FindBy(TrainingMasters, &TrainingModel::TrainingAreaId, 1);
  std::map<std::string, int> learned;
  for (const char* begin : {"20260426200000", "20260422200000"}) {  // with a campaign for training, and without
    Now(begin);
    const auto card = Player().Characters.back();
    const std::string area = std::to_string(place.TrainingAreaId);
    const int promised = TrainingExpOf(place, Player().Library), before = card->Exp;
    Ask<TrainingStartResponse>("character/training/start",
                               {{"training_area_id", area}, {"characterCd", card->ObjectCd}});
    Now(begin == std::string("20260422200000") ? "20260425200000" : "20260427200000");
    Ask<UserResponse>("character/training/end", {{"training_area_id", area}});
    EXPECT_EQ(card->Exp, before + promised);
    learned[begin] = promised;
  }
  EXPECT_NE(learned.begin()->second, learned.rbegin()->second);
}

// A day later, everything is as if the clock had never been ahead.
TEST_F(CalendarTest, AfterTheClockWasAheadNothingWaitsForIt) {
  Now("20260401190000");
  const auto guild = EnterGuild();
  Now("20270506190000");
  ASSERT_TRUE(StartQuestWithCredits(Player(), 3));
  Ask<TrainingStartResponse>("character/training/start",
                             {{"training_area_id", "1"}, {"characterCd", Player().Characters.back()->ObjectCd}});
  Player().Info.Leagues = {{.LeagueType = MiscEnums::LeagueType::ALeague, .Score = 430, .LastPlayDate = ServerDate()}};
  LeagueBookOf(World(), Player().UserId);
  StirGuilds(World());
  guild->Facts.CreateDate = ServerDate();  // as if it had been founded now
  Now("20260401200000");
  Now("20260408200000");
  EXPECT_EQ(CreditsNow(Player()).Unused, UserCredit::Capacity);
  Ask<UserResponse>("character/training/end", {{"training_area_id", "1"}});
  EXPECT_GT(Sent("蒼穹闘技祭Aリーグ"), 0);
  const int said = guild->LastMessage;
  StirGuilds(World());
  EXPECT_GT(guild->LastMessage, said + 5) << "the residents talk, too";
}

// On the evening of the first day the clock is set back by an hour, later by a year.
TEST_F(CalendarTest, EachDayGivesItsGiftsOnce) {
  int received = 0;
  for (const auto& [date, isNew] : {std::pair("20260415200000", true),
                                    {"20260415190000", false},
                                    {"20270415200000", true},
                                    {"20260416190000", true},
                                    {"20260416200000", false}}) {
    Now(date);
    Ask<UserResponse>("loginBonus/list", {});
    const int total = LoginBonusOf(Player(), 1)->TotalReceivedDay;
    EXPECT_EQ(total > std::exchange(received, total), isNew) << date;
  }
}

// The machine's clock is ahead until it is set right over the network: until then it is already Monday.
TEST_F(CalendarTest, ASeasonThatSeemedToBeOverIsRewardedOnce) {
  Now("20260401190000");
  Player().Info.Leagues = {{.LeagueType = MiscEnums::LeagueType::ALeague, .Score = 430, .LastPlayDate = ServerDate()}};
  LeagueBookOf(World(), Player().UserId);
  Now("20260406050000");
  const auto rewards = Sent("蒼穹闘技祭Aリーグ");
  const int score = Player().Info.Leagues->front().Score;
  EXPECT_GT(rewards, 0);
  EXPECT_LT(score, 430);
  for (const char* date : {"20260405200000", "20260406050000"}) Now(date);
  EXPECT_EQ(Sent("蒼穹闘技祭Aリーグ"), rewards);
  EXPECT_EQ(Player().Info.Leagues->front().Score, score);
}

TEST_F(CalendarTest, AWeekOfAGuildThatSeemedToBeOverIsPaidOnce) {
  Now("20260401190000");
  const auto guild = EnterGuild();
  AddGuildPoints(World(), Player(), 900);
  Now("20260406050000");
  const auto prizes = Sent("同盟ランキング報酬");
  EXPECT_GT(prizes, 0);
  Now("20260402190000");
  AddGuildPoints(World(), Player(), 700);
  Now("20260406050000");
  EXPECT_EQ(Sent("同盟ランキング報酬"), prizes);
  EXPECT_GE(guild->Find(Player().UserId)->Score, 700) << "it counts for the next week";
  Now("20260413050000");
  EXPECT_GT(Sent("同盟ランキング報酬"), prizes);
}

}  // namespace
