#include "server/residents.h"

#include <gtest/gtest.h>

#include <set>

#include "game/core/server_timer.h"
#include "game/deck/lineup.h"
#include "tests/flow/client.h"

struct ResidentsTest : testing::Test {
  ResidentsTest() {
    There.ToHome();  // with all tables
    Today("20260401213000");
  }
  void Today(const char* date) {
    App::Get<ServerTimer>().SetServerTime(date);
    WakeResidents(Empty);
  }

  Client There;
  App::Scope Scope{There.Game};
  World Empty;  // at first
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

TEST_F(ResidentsTest, LeagueScoresMoveWithTheDaysAndNothingElse) {
  const Account before = *Empty.Read(Accounts, "000007");
  Empty.Edit(Accounts, "000007")->Info.message = "ただいま";
  Today("20260402090000");
  const Account after = *Empty.Read(Accounts, "000007");
  EXPECT_NE(after.Info.Leagues->front().Score, before.Info.Leagues->front().Score);
  EXPECT_EQ(after.Info.Message(), "ただいま");
  EXPECT_EQ(Empty.Keys(Accounts).size(), 200u);
}
