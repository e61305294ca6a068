// Plays many battles between computer players in parallel, for tuning the rules: win rates, durations, and each
// battle's digest. To find where two builds differ, play the same recording with both.
#include <algorithm>
#include <cstdio>
#include <exception>
#include <numeric>
#include <string>

#include "engine/base/files.h"
#include "engine/base/format.h"
#include "game/battle/build/battle_builder.h"
#include "game/battle/build/pvp_battle.h"
#include "game/battle/data/quest_missions.h"
#include "game/character/card_make.h"
#include "game/master/master_data.h"
#include "tests/fight/stories.h"

namespace {

constexpr const char* Help = R"(Usage: battles [MODE] [COUNT [LEVEL LEVEL]]
         All tools against all, COUNT battles each, the sides played at LEVEL 2 to 5, or 6, as beginners.
         MODE is duel, quest, challenge, league or online.
       battles stories [COUNT [LEVEL]]
         Every episode COUNT times with cards of its level, played at LEVEL, and how often each medal is won.
       battles stories tell EPISODE SEED
         One of these fights, blow by blow.
       battles taps [COUNT]
         What becomes of a finger that only taps, from 6 to 2 times a second.
       battles cards RARITY [COUNT]
         All cards of a rarity (100 to 310) against each other, COUNT battles each.
       battles exhibition [COUNT]
         What each hand wins against the computer's side, one against one and three against three, COUNT battles each.
       battles record FILE MODE LEFT RIGHT SEED
         Writes down one battle; LEFT and RIGHT are tools.
       battles again FILE
         Plays a recording and tells the digest of every second.
)";

using Words = std::vector<std::string>;

int NumberIn(const std::string& word) {
  int number = 0;
  if (!ReadNumber(word, number)) throw std::runtime_error(word + " is neither a mode nor a number");
  return number;
}

int ToolNamed(const Fighters& fighters, const std::string& name) {
  const auto found = std::ranges::find(fighters, name, &ExampleFighter::Tool);
  if (found == fighters.end()) throw std::runtime_error("there is no tool " + name);
  return int(found - fighters.begin());
}

const Mode& ModeOf(const std::string& name) {
  const Mode* mode = ModeNamed(name);
  if (!mode) throw std::runtime_error("there is no mode " + name);
  return *mode;
}

std::vector<int> TeamOf(const Mode& mode, int tool) {
  return std::vector<int>(&mode == &Modes[DuelMode] ? 1 : 3, tool);
}

void Record(const Fighters& fighters, const Words& words) {
  const Mode& mode = ModeOf(words.at(2));
  const Teams teams{{TeamOf(mode, ToolNamed(fighters, words.at(3))), TeamOf(mode, ToolNamed(fighters, words.at(4)))}};
  Recording recording{.Mode = mode.Name};
  for (std::size_t side : {0, 1}) recording.Tools[side].assign(teams.Members[side].size(), words.at(3 + side));
  recording.Inputs = Play(StartOf(fighters, mode, teams), unsigned(NumberIn(words.at(5))), true).Inputs;
  if (!WriteFile(words.at(1), Write(recording))) throw std::runtime_error("cannot write " + words.at(1));
}

void Again(const Fighters& fighters, const std::string& file) {
  const auto text = ReadFile(file);
  if (!text) throw std::runtime_error("cannot read " + file);
  const Recording recording = ReadRecording(*text);
  Teams teams;
  for (std::size_t side : {0, 1})
    for (const std::string& tool : recording.Tools[side]) teams.Members[side].push_back(ToolNamed(fighters, tool));
  Battle battle(StartOf(fighters, ModeOf(recording.Mode), teams));
  for (const Input& input : recording.Inputs) {
    Step(battle, input);
    if (battle.Step % 30 != 0 && std::size_t(battle.Step) != recording.Inputs.size()) continue;
    std::printf("%4d s  %016llx  %6d %6d\n", int(battle.Step / 30), static_cast<unsigned long long>(Digest(battle)),
                int(battle.Hp[0][std::size_t(battle.Fighters[0].Member)]),
                int(battle.Hp[1][std::size_t(battle.Fighters[1].Member)]));
  }
}

struct Total {
  std::string Name;
  int Won = 0, Drawn = 0;
  std::vector<float> Seconds = {}, Full = {};
  float Idle = 0;
  void Add(const Played& battle, bool won) {
    Won += won;
    Drawn += battle.Winner < 0;
    Seconds.push_back(battle.Seconds);
    Full.push_back(battle.Full);
    Idle += battle.Idle;
  }
  void Print() {
    std::ranges::sort(Seconds);
    std::ranges::sort(Full);
    const std::size_t count = Seconds.size();
    const float all = std::reduce(Seconds.begin(), Seconds.end());
    std::printf(
        "%-11s wins %5.1f %%, draws %4.1f %%; %3.0f s, of 100 battles 90 take %.0f to %.0f s; %2.0f %% pauses; "
        "a full gauge waits %.0f s at most, in 5 of 100 battles more than %.0f\n",
        Name.c_str(), 100.0 * Won / double(count), 100.0 * Drawn / double(count), Seconds[count / 2],
        Seconds[count / 20], Seconds[count - 1 - count / 20], 100 * Idle / all, Full[count / 2],
        Full[count - 1 - count / 20]);
  }
};

void PlayMany(const Fighters& fighters, Words words) {
  const Mode* mode = words.empty() ? nullptr : ModeNamed(words.front());
  if (mode) words.erase(words.begin());
  if (!mode) mode = &Modes[DuelMode];
  const unsigned seeds = words.empty() ? 100 : unsigned(NumberIn(words[0]));
  Teams levels;
  if (words.size() == 3) levels.Levels = {NumberIn(words[1]), NumberIn(words[2])};
  const unsigned tools = unsigned(fighters.size());
  const std::vector<Played> played = PlayAll(tools * tools * seeds, [&](unsigned at) {
    Teams teams = levels;
    teams.Members = {TeamOf(*mode, int(at / seeds / tools)), TeamOf(*mode, int(at / seeds % tools))};
    return Play(StartOf(fighters, *mode, teams), at % seeds);
  });
  std::vector<Total> totals;
  for (const ExampleFighter& fighter : fighters) totals.push_back({fighter.Tool});
  totals.push_back({"left"});
  for (std::size_t at = 0; at < played.size(); ++at) {
    const Played& battle = played[at];
    const std::size_t sides[] = {at / seeds / tools, at / seeds % tools};
    std::printf("%s %s %s %zu: %016llx, %.1f s, %s\n", mode->Name, fighters[sides[0]].Tool.c_str(),
                fighters[sides[1]].Tool.c_str(), at % seeds, static_cast<unsigned long long>(battle.Digest),
                battle.Seconds, battle.Winner < 0 ? "drawn" : fighters[sides[battle.Winner]].Tool.c_str());
    for (int side : {0, 1})
      if (sides[0] != sides[1]) totals[sides[side]].Add(battle, battle.Winner == side);
    totals.back().Add(battle, battle.Winner == 0);
  }
  for (Total& total : totals) total.Print();
}

// Prints what both fighters do, blow by blow.
void Tell(std::shared_ptr<const BattleStart> start, unsigned seed) {
  constexpr const char* Motions[] = {"stands", "dashes", "steps back", "guards", "",        "charges",
                                     "",       "",       "falls",      "",       "gets up", ""};
  constexpr const char* Attacks[] = {"swing", "dash", "charge", "skill", "overdrive", "burst swing", "", ""};
  Battle battle(start);
  for (const Input& input : Play(start, seed, true).Inputs) {
    Step(battle, input);
    for (const Event& event : battle.Events) {
      const bool isBlow = event.What >= Event::Struck && event.What <= Event::GuardBroken;
      const std::size_t side = std::size_t(isBlow ? 1 - event.Side : event.Side);
      const auto& attacks = start->Teams[side][std::size_t(battle.Fighters[side].Member)].Attacks;
      std::string text = event.What == Event::MotionStarts ? Motions[event.Id] : "";
      if (isBlow || event.What == Event::AttackStarts) {
        const AttackData& attack = attacks[std::size_t(event.Id)];
        text = Attacks[int(attack.Type)] + std::to_string(attack.Motion);
      }
      if (isBlow)
        text = "-" + std::to_string(event.Value) + (event.What == Event::Guarded ? " guarded" : " by a ") + text;
      if (event.What == Event::Boosted) text = "bursts";
      if (event.What == Event::CutIn) text = "cuts in";
      if (text.empty()) continue;
      std::printf("%6.2f %5.1f  %*s%s\n", float(battle.Step) / 30, battle.Fighters[1].X - battle.Fighters[0].X,
                  event.Side * 30, "", text.c_str());
    }
  }
}

// All cards of a rarity against each other, with the highest levels.
void PlayCards(const Words& words) {
  App game({.ByHand = true});
  App::Scope scope(game);
  LoadTables();
  const int rarity = NumberIn(words.at(1));
  const unsigned count = words.size() > 2 ? unsigned(NumberIn(words[2])) : 20;
  std::vector<CharacterParameters> all;
  std::vector<std::string> names;
  for (const CharacterCardModel& row : CharacterCardMap) {
    if (int(row.Rarity) != rarity) continue;
    const UserCharacterModel card = CreateByCatalog(row);
    all.push_back(ParametersOf(card, ComputePassiveEffects({.Characters = {{&card}}})[0].After));
    names.push_back(std::to_string(row.CharacterCardId) + " power " + std::to_string(card.GetViewDeckTotalPower()) +
                    (card.Style() == CharacterEnums::Style::Attack ? " A" : " S"));
  }
  std::vector<Total> totals;
  for (const std::string& name : names) totals.push_back({name});
  for (std::size_t left = 0; left < all.size(); ++left) {
    for (std::size_t right = 0; right < all.size(); ++right) {
      if (left == right) continue;
      BuiltBattle built;
      built.Start->Rules = Modes[DuelMode].Rules;
      AddFighter(built, 0, all[left]);
      AddFighter(built, 1, all[right]);
      AimAbilities(built);
      for (auto& team : built.Start->Teams) team[0].Ai = HandOf(4);
      for (const Played& battle :
           PlayAll(count, [&](unsigned at) { return Play(built.Start, at * 977 + unsigned(left * 31 + right)); })) {
        totals[left].Add(battle, battle.Winner == 0);
        totals[right].Add(battle, battle.Winner == 1);
      }
    }
  }
  for (Total& total : totals) total.Print();
}

// Every episode with cards of its level, or a single fight of one episode.
void PlayStories(const Words& words) {
  App game({.ByHand = true});
  App::Scope scope(game);
  LoadTables();
  if (words.size() == 4 && words[1] == "tell") {
    const QuestEpModel& episode = QuestEpisodeMap.OrFirst(NumberIn(words[2]));
    return Tell(BuildStory(episode, CardsFor(LevelOf(episode))).Start, unsigned(NumberIn(words[3])));
  }
  const unsigned count = words.size() > 1 ? unsigned(NumberIn(words[1])) : 100;
  const int hand = words.size() > 2 ? NumberIn(words[2]) : 5;
  Total all{"all"};
  for (const QuestEpModel& episode : QuestEpisodeMap) {
    const int level = LevelOf(episode);
    Total total{std::to_string(episode.QuestEpId) + " Lv" + std::to_string(level)};
    const auto missions = MissionsOf(episode.QuestEpId);
    std::vector<int> medals(missions.size());
    int stars = 0;
    const Cards cards = CardsFor(level);
    const auto start = BuildStory(episode, cards).Start;
    for (const Played& battle : PlayEpisode(episode, cards, hand, count)) {
      total.Add(battle, battle.Winner == 0);
      all.Add(battle, battle.Winner == 0);
      if (battle.Winner != 0) continue;
      const Battle end = AtItsEnd(start, battle.Inputs);
      const auto won = ClearedMissionIds(episode.QuestEpId, &end, false);
      for (std::size_t i = 0; i < missions.size(); ++i)
        medals[i] += int(std::ranges::count(won, missions[i]->MissionMainId));
      stars += won.size() == missions.size();
    }
    total.Print();
    std::printf("            all medals %3d of %u;", stars, count);
    const auto texts = MissionTexts(episode.QuestEpId);
    for (std::size_t i = 0; i < medals.size(); ++i) std::printf(" %s %d;", texts[i].c_str(), medals[i]);
    std::printf("\n");
  }
  all.Print();
}

// Every choice of fighters against the computer's.
void PlayExhibition(const Words& words) {
  App game({.ByHand = true});
  App::Scope scope(game);
  LoadTables();
  const unsigned count = words.size() > 1 ? unsigned(NumberIn(words[1])) : 100;
  const Cards own = ExhibitionCards(true), rivals = ExhibitionCards(false);
  for (const int hand : {Beginner, 2, 3, 4, 5}) {
    Total alone{"hand " + std::to_string(hand) + ", 1:1"}, three{"hand " + std::to_string(hand) + ", 3:3"};
    const auto play = [&](Total& total, const Cards& players, const Cards& opponents) {
      const auto start = BuildPvpBattle({.PlayerCharacters = players, .OpponentCharacters = opponents}).Start;
      for (FighterData& fighter : start->Teams[0]) fighter.Ai = HandOf(hand);
      for (const Played& battle : PlayAll(count, [&](unsigned seed) { return Play(start, seed); }))
        total.Add(battle, battle.Winner == 0);
    };
    for (std::size_t i = 0; i < own.size(); ++i) {
      for (const auto& rival : rivals) play(alone, {own[i]}, {rival});
      play(three, {own[i], own[(i + 1) % own.size()], own[(i + 2) % own.size()]}, rivals);
    }
    alone.Print(), three.Print();
  }
}

// A player who only taps, against opponents of each level, and in some episodes.
void PlayTaps(const Fighters& fighters, const Words& words) {
  constexpr int Most = 6, Least = 2;  // taps a second
  const unsigned count = words.size() > 1 ? unsigned(NumberIn(words[1])) : 20, tools = unsigned(fighters.size());
  std::printf("Wins in %%, and the HP that are left, by the steps from tap to tap\n%-13s", "");
  for (int taps = StepsASecond / Most; taps <= StepsASecond / Least; ++taps) std::printf("%8d", taps);
  const auto tell = [](const std::string& name, unsigned battles, const auto& startOf) {
    std::printf("\n%-13s", name.c_str());
    for (int taps = StepsASecond / Most; taps <= StepsASecond / Least; ++taps) {
      int won = 0;
      float left = 0;
      for (const Played& battle : PlayAll(battles, [&](unsigned at) { return Play(startOf(at), at, false, taps); })) {
        won += battle.Winner == 0;
        left += battle.Left;
      }
      std::printf(" %3.0f %3.0f", 100.0 * won / battles, 100.0 * double(left) / battles);
    }
  };
  for (int level = 1; level <= 5; ++level)
    tell("level " + std::to_string(level), tools * tools * count, [&](unsigned at) {
      return StartOf(fighters, Modes[DuelMode], {{{{int(at / count / tools)}, {int(at / count % tools)}}}, {0, level}});
    });
  App game({.ByHand = true});
  App::Scope scope(game);
  LoadTables();
  for (const int id : {1001, 1005, 1011, 1015, 1021, 1025, 1105, 1205, 1305}) {
    const QuestEpModel& episode = QuestEpisodeMap.OrFirst(id);
    const auto start = BuildStory(episode, CardsFor(LevelOf(episode))).Start;
    tell("episode " + std::to_string(id), count, [&](unsigned) { return start; });
  }
  std::printf("\n");
}

}  // namespace

int main(int count, char** arguments) try {
  const Words words(arguments + 1, arguments + count);
  if (words == Words{"--help"}) return std::fputs(Help, stdout), 0;
  const Fighters fighters = ReadExampleFighters(ContentFolder() / "fighters.json");
  if (words.size() > 1 && words[0] == "cards") return PlayCards(words), 0;
  if (words.size() == 6 && words[0] == "record") return Record(fighters, words), 0;
  if (words.size() == 2 && words[0] == "again") return Again(fighters, words[1]), 0;
  if (!words.empty() && words[0] == "taps") return PlayTaps(fighters, words), 0;
  if (!words.empty() && words[0] == "exhibition") return PlayExhibition(words), 0;
  if (!words.empty() && words[0] == "stories") return PlayStories(words), 0;
  return PlayMany(fighters, words), 0;
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n\n%s", error.what(), Help);
  return 1;
}
