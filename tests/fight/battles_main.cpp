// Plays many battles of computer players at once, and tells who wins with what, how long they take and each battle's
// digest. A recording is the tools, the levels and the seed: with those a battle plays again, to the bit.
#include <cstdio>
#include <cstdlib>
#include <string>

#include "engine/base/files.h"
#include "tests/fight/play.h"

namespace {

constexpr const char* Help = R"(Usage: battles [COUNT]              all tools against all, COUNT seeds each
       battles again LEFT RIGHT SEED  plays one battle and tells its digest
)";

struct Total {
  int Battles = 0, Won = 0, Drawn = 0;
  double Seconds = 0;
};

int Again(const Fighters& fighters, int left, int right, unsigned seed) {
  const Played battle = Play(Duel(fighters, left, right), {{4, 4}, seed});
  std::printf("%016llx  %.1f s, won by %s\n", static_cast<unsigned long long>(battle.Digest), battle.Seconds,
              battle.Winner < 0 ? "nobody" : fighters[std::size_t(battle.Winner == 0 ? left : right)].Tool.c_str());
  return 0;
}

}  // namespace

int main(int count, char** arguments) {
  const Fighters fighters = ReadExampleFighters(ContentFolder() / "fighters.json");
  const int tools = int(fighters.size());
  if (count > 4 && std::string(arguments[1]) == "again") {
    return Again(fighters, std::atoi(arguments[2]), std::atoi(arguments[3]), unsigned(std::atoi(arguments[4])));
  }
  const int seeds = count > 1 ? std::atoi(arguments[1]) : 100;
  if (seeds < 1) return std::fputs(Help, stderr), 1;

  const std::vector<Played> played = PlayAll(unsigned(tools * tools * seeds), [&](unsigned at) {
    const int pair = int(at) / seeds;
    return Play(Duel(fighters, pair / tools, pair % tools), {{4, 4}, at % unsigned(seeds)});
  });
  std::vector<Total> byTool(fighters.size());
  Total left;
  std::uint64_t digest = 0;
  for (std::size_t at = 0; at < played.size(); ++at) {
    const Played& battle = played[at];
    const int pair = int(at) / seeds, tool[] = {pair / tools, pair % tools};
    digest = digest * 31 + battle.Digest;
    for (int side : {0, 1}) {
      Total& total = byTool[std::size_t(tool[side])];
      ++total.Battles, total.Won += battle.Winner == side, total.Drawn += battle.Winner < 0;
      total.Seconds += battle.Seconds;
    }
    ++left.Battles, left.Won += battle.Winner == 0, left.Drawn += battle.Winner < 0, left.Seconds += battle.Seconds;
  }
  const auto line = [](const std::string& name, const Total& total) {
    std::printf("%-8s wins %5.1f %%, draws %4.1f %%, %5.1f s\n", name.c_str(), 100.0 * total.Won / total.Battles,
                100.0 * total.Drawn / total.Battles, total.Seconds / total.Battles);
  };
  for (int tool = 0; tool < tools; ++tool) line(fighters[std::size_t(tool)].Tool, byTool[std::size_t(tool)]);
  line("left", left);
  std::printf("%d battles, digest %016llx\n", left.Battles, static_cast<unsigned long long>(digest));
}
