// Plays some days as players do, and tells what each of them brought.
#include <cstdio>
#include <cstdlib>

#include "tests/flow/week.h"
#include "tests/folder.h"

int main(int count, char** arguments) try {
  const auto number = [&](int at, int otherwise) { return count > at ? std::atoi(arguments[at]) : otherwise; };
  Habits habits{.Minutes = number(1, 40)};
  habits.FirstDay = habits.Minutes <= 15 ? 30 : habits.Minutes <= 40 ? 75 : 150;
  habits.Hand = habits.Minutes <= 15 ? 2 : 3;
  habits.Matches = habits.Minutes <= 15 ? 1 : habits.Minutes <= 40 ? 3 : 8;
  const int days = number(2, 7);
  const Folder own;
  const std::filesystem::path folder = count > 3 ? std::filesystem::path(arguments[3]) : own.Path;
  std::filesystem::create_directories(folder / "data");
  std::filesystem::create_directories(folder / "world");
  const auto start = ParseDate(count > 4 ? arguments[4] : "20260408190000", "yyyyMMddHHmmss");
  Week week(habits, folder / "data", folder / "world", start.value());
  std::printf(
      "day taps waits | rank episode team | gems earned held | gold earned held | cards R R+ SR SR+ | "
      "fights lost plain | raised drawn trained bought | longest wait, dark | league won score place season | "
      "guild answered | friend | medals\n");
  for (int day = 1; day <= days; ++day) {
    const DayOfPlay it = week.NextDay();
    std::printf(
        "%3d %4d %5d | %4d %7d %4d | %11d %4d | %11d %6d | %5d %d %d %d %d | %6d %4d %5d | %6d %5d %7d %6d | %d, %d "
        "min | %d %d %d %d %d | %d %d | %d |",
        day, it.Taps, it.Waiting, it.Rank, it.Episodes, it.TeamLevel, it.GemsEarned, it.Gems, it.GoldEarned, it.Gold,
        it.Cards, it.Kinds[0], it.Kinds[1], it.Kinds[2], it.Kinds[3], it.Fights, it.Lost, it.Plain, it.Raised, it.Drawn,
        it.Trained, it.Exchanged, it.Wait, it.Dark, it.Matches, it.MatchesWon, it.LeagueScore, it.Place, it.SeasonScore,
        it.GuildScore, it.Answered, it.Helped);
    for (const int medals : it.Medals) std::printf(" %d", medals);
    std::printf("\n");
    std::fflush(stdout);
  }
  for (const std::string& text : week.Told()) std::printf("  %s\n", text.c_str());
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
