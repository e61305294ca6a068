// Simulates players for some days and prints the result of each day: for one player, or the means of several players
// with different luck. Each player has a process of its own.
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <bit>
#include <cstdio>

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "tests/flow/week.h"
#include "tests/folder.h"

namespace {

constexpr const char* Help = R"(Usage: week [MINUTES [DAYS [PLAYERS [LUCK [START]]]]]
Simulates PLAYERS (1) who play MINUTES (40) a day for some DAYS (7). Each has a luck of its own, numbered from LUCK (1).
START is the evening of the first day (20260408190000). DayOfPlay in tests/flow/week.h explains the columns.
)";

// The members of DayOfPlay, in order.
constexpr const char* Names[] = {"taps",   "rank",   "episod", "stars",  "team",  "gems+",  "gems",   "gold+", "gold",
                                 "cards",  "R",      "R+",     "SR",     "SR+",   "fights", "lost",   "plain", "raised",
                                 "drawn",  "traind", "bought", "wait",   "dark",  "new",    "league", "won",   "score",
                                 "place",  "season", "said",   "answrd", "guild", "helped", "joys",   "still", "fest.",
                                 "firew.", "leag.",  "pieces", "coins",  "halves"};
using Numbers = std::array<int, std::size(Names)>;
static_assert(sizeof(DayOfPlay) == sizeof(Numbers));

Habits HabitsOf(int minutes, unsigned luck) {
  const int kind = minutes <= 15 ? 0 : minutes <= 40 ? 1 : 2;
  return {.Minutes = minutes,
          .FirstDay = std::array{30, 75, 150}[kind],
          .Hand = std::array{2, 3, 3}[kind],
          .Matches = std::array{1, 3, 8}[kind],
          .Luck = luck};
}

int Live(const Habits& habits, int days, DateTime start, int results) try {
  const Folder data, world;
  Week week(habits, data.Path, world.Path, start);
  for (int day = 0; day < days; ++day) {
    const DayOfPlay it = week.NextDay();
    if (write(results, &it, sizeof it) != sizeof it) return 1;
  }
  for (const std::string& text : week.Told()) std::printf("luck %u: %s\n", habits.Luck, text.c_str());
  std::fflush(stdout);
  return 0;
} catch (const std::exception& error) {
  std::fprintf(stderr, "luck %u: %s\n", habits.Luck, error.what());
  return 1;
}

// The change since `before` for sums; the current value for the others.
DayOfPlay Since(const DayOfPlay& before, DayOfPlay day) {
  for (int DayOfPlay::* sum :
       {&DayOfPlay::GemsEarned, &DayOfPlay::GoldEarned, &DayOfPlay::Fights, &DayOfPlay::Lost, &DayOfPlay::Plain,
        &DayOfPlay::Raised, &DayOfPlay::Drawn, &DayOfPlay::Trained, &DayOfPlay::Exchanged, &DayOfPlay::Dark,
        &DayOfPlay::Matches, &DayOfPlay::MatchesWon, &DayOfPlay::Answered, &DayOfPlay::Helped, &DayOfPlay::Joys})
    day.*sum += before.*sum;
  day.Wait = std::max(day.Wait, before.Wait), day.Still = std::max(day.Still, before.Still);
  return day;
}

// Prints the mean of all players, or the highest value.
void Print(const std::string& label, const std::vector<DayOfPlay>& players, bool isMost = false) {
  std::printf("%5s", label.c_str());
  for (std::size_t i = 0; i < std::size(Names); ++i) {
    double mean = 0;
    int most = 0;
    for (const DayOfPlay& one : players) {
      const int value = std::bit_cast<Numbers>(one)[i];
      mean += double(value) / double(players.size());
      most = std::max(most, value);
    }
    std::printf(mean < 100 && !isMost ? " %6.1f" : " %6.0f", isMost ? most : mean);
  }
  std::printf("\n");
  std::fflush(stdout);
}

void PrintNames(const char* first) {
  std::printf("%5s", first);
  for (const char* name : Names) std::printf(" %6s", name);
  std::printf("\n");
}

}  // namespace

int main(int count, char** arguments) {
  Log::SetLevel(Log::Level::Warning);  // so that the numbers are not mixed with log lines
  int numbers[] = {40, 7, 1, 1};
  const auto& [minutes, days, players, luck] = numbers;
  bool isRead = count <= 6;
  for (int i = 1; i < std::min(count, 5); ++i) isRead &= ReadNumber(arguments[i], numbers[i - 1]) && numbers[i - 1] > 0;
  const auto start = ParseDate(count > 5 ? arguments[5] : "20260408190000", "yyyyMMddHHmmss");
  if (!isRead || !start) return std::fputs(Help, stderr), 1;
  std::vector<int> results;
  for (int player = 0; player < players; ++player) {
    int ends[2];
    if (pipe(ends) != 0) return 1;
    if (fork() == 0) _exit(Live(HabitsOf(minutes, unsigned(luck + player)), days, *start, ends[1]));
    close(ends[1]);
    results.push_back(ends[0]);
  }
  PrintNames("day");
  std::vector<std::vector<DayOfPlay>> lives;  // for each day, the results of all players so far
  for (int day = 1; day <= days; ++day) {
    std::vector<DayOfPlay> today(results.size());
    for (std::size_t i = 0; i < results.size(); ++i) {
      if (read(results[i], &today[i], sizeof today[i]) != sizeof today[i]) return 1;  // its process has printed why
    }
    Print(std::to_string(day), today);
    if (day > 1) std::ranges::transform(lives.back(), today, today.begin(), Since);
    lives.push_back(std::move(today));
  }
  PrintNames("until");
  for (const int day : {1, 7, 30}) {
    if (day <= days) Print(std::to_string(day), lives[std::size_t(day - 1)]);
  }
  Print("most", lives.back(), true);
  int failed = 0;
  for (int state = 0; wait(&state) > 0;) failed += state != 0;
  return failed > 0;
}
