// What a player gets who plays forty minutes a day. The program `week` prints the details, also for other players.
#include "tests/flow/week.h"

#include <gtest/gtest.h>

#include "tests/folder.h"

TEST(Week, BringsEveryDaySomethingAndNothingInHeaps) {
  const Folder data, world;
  Week week({}, data.Path, world.Path, ParseDate("20260408190000", "yyyyMMddHHmmss").value());
  DayOfPlay before;
  int gems = 0, matches = 0, matchesWon = 0, seasons = 0, answered = 0, exchanged = 0, fights = 0, lost = 0;
  for (int number = 1; number <= 7; ++number) {
    SCOPED_TRACE(number);
    const DayOfPlay day = week.NextDay();
    gems += day.GemsEarned, matches += day.Matches, answered += day.Answered, exchanged += day.Exchanged;
    matchesWon += day.MatchesWon, seasons += day.SeasonScore > 0, fights += day.Fights, lost += day.Lost;
    EXPECT_LE(day.Taps, 8) << "before the home screen is free";
    EXPECT_GT(day.Waiting, 0) << "nothing new for who comes back";
    EXPECT_GT(day.Rank + day.Episodes + day.TeamLevel, before.Rank + before.Episodes + before.TeamLevel);
    EXPECT_LE(day.Wait, 30) << "minutes without a success";
    EXPECT_LE(day.Dark, 5) << "minutes without a credit";
    EXPECT_GT(day.Raised + day.Trained, 0) << "nothing can be paid";
    EXPECT_LT(day.Gold, 120000);
    before = day;
  }
  EXPECT_TRUE(before.Rank >= 15 && before.Rank <= 27) << before.Rank;
  EXPECT_TRUE(before.Episodes >= 40 && before.Episodes <= 75) << before.Episodes;
  EXPECT_TRUE(gems >= 1500 && gems <= 2800) << gems;
  EXPECT_TRUE(before.Kinds[3] >= 1 && before.Kinds[3] <= 8) << before.Kinds[3];
  EXPECT_LE(lost * 8, fights);
  EXPECT_GE(matches, 15);
  EXPECT_TRUE(matchesWon * 2 >= matches && matchesWon < matches) << matchesWon << " of " << matches;
  EXPECT_EQ(seasons, 1) << "it ends on Monday";
  EXPECT_GE(answered, 3) << "nobody in the guild needs help";
  EXPECT_GE(exchanged, 5) << "medals buy nothing";
}
