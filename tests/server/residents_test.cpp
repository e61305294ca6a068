#include "server/residents.h"

#include <gtest/gtest.h>

#include <map>
#include <set>

#include "game/core/server_timer.h"
#include "game/deck/lineup.h"
#include "game/master/pvp_rows.h"
#include "server/battleships.h"
#include "tests/flow/client.h"

struct ResidentsTest : testing::Test {
  ResidentsTest() {
    There.ToHome();  // loads all tables
    Today("20260401213000");
  }
  void Today(const char* date) {
    App::Get<ServerTimer>().SetServerTime(date);
    WakeResidents(Empty);
  }

  Client There;
  App::Scope Scope{There.Game};
  World Empty;  // filled by the tests
};

TEST_F(ResidentsTest, HaveTeamsThatMayFight) {
  std::set<std::string> names, codes;
  for (const auto& one : Empty.All(Accounts)) {
    Lineup team;
    for (std::size_t i = 0; i < one->Characters.size(); ++i) {
      team.Places[i].Member = one->Characters[i].get();
      codes.insert(one->Characters[i]->ObjectCd);
    }
    EXPECT_EQ(FaultOf(team, 0), 0) << *one;
    EXPECT_NE(one->Characters.front()->Style(), CharacterEnums::Style::Support);
    EXPECT_LE(LastSeen(*one), "20260401213000");
    EXPECT_GT(LastSeen(*one), "20260331000000");
    names.insert(one->Info.UserName());
  }
  EXPECT_EQ(names.size(), 200u);
  EXPECT_EQ(codes.size(), 1000u);
}

TEST_F(ResidentsTest, HaveSmallAndLargeGuilds) {
  std::map<int, int> members;
  for (const auto& one : Empty.All(Accounts)) ++members[one->Info.GuildId.value_or(0)];
  members.erase(0);
  EXPECT_EQ(members.size(), ResidentsFile().Guilds.size());
  const auto [least, most] = std::ranges::minmax(members | std::views::values);
  EXPECT_TRUE(least >= 5 && least < 9 && most > 15 && most <= 25) << least << " to " << most;
}

TEST_F(ResidentsTest, TheStrongLeadTheShip) {
  Today("20260430120000");
  const int ship = BattleShipMasters.All().front().BattleShipId;
  const Standings standings = ShipStandings(Empty, ship);
  ASSERT_GT(standings.size(), 100u);
  for (std::size_t i = 0; i < 10; ++i) EXPECT_GT(standings[i].Who->Info.Level(), 30) << i;
}

TEST_F(ResidentsTest, LeagueScoresMoveWithTheDaysAndNothingElse) {
  const Account before = *Empty.Read(Accounts, "000007");
  Empty.Edit(Accounts, "000007")->Info.message = "ただいま";
  Today("20260402090000");
  const Account after = *Empty.Read(Accounts, "000007");
  EXPECT_NE(after.Info.Leagues->front().Score, before.Info.Leagues->front().Score);
  EXPECT_EQ(after.Info.Message(), "ただいま");
  EXPECT_EQ(Empty.Keys(Accounts).size(), 200u);
}

TEST_F(ResidentsTest, MatchesWonFitTheLevelAndOnlyGrow) {
  std::map<std::string, int> won;
  for (const auto& one : Empty.All(Accounts)) {
    won[one->UserId] = one->Info.Leagues->front().WinCount;
    if (one->Info.Level() < 5) EXPECT_LT(won[one->UserId], 100) << *one;
  }
  Today("20270702090000");
  for (const auto& one : Empty.All(Accounts)) EXPECT_GE(one->Info.Leagues->front().WinCount, won[one->UserId]) << *one;
}
