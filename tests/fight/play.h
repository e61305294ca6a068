// Battles between computer players.
#pragma once
#include <array>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "game/battle/build/example_fighters.h"
#include "game/battle/fight/ai.h"

using Fighters = std::vector<ExampleFighter>;

struct Mode {
  const char* Name;
  ::Rules Rules;
};
inline constexpr Mode Modes[] = {
    {"duel", {.Pairs = true, .LimitPerRound = true, .Limit = 180 * 30, .First = 1}},  // the rules of the league,
                                                                                      // against one opponent
    {"quest", {.Limit = 300 * 30}},
    {"challenge", {.Pairs = true, .LossEnds = true, .Limit = 300 * 30}},
    {"league", {.Pairs = true, .LimitPerRound = true, .Limit = 180 * 30, .First = 1}},
    {"online", {.Pairs = true, .ByHp = true, .LimitPerRound = true, .Limit = 180 * 30}},
};
constexpr int DuelMode = 0;
const Mode* ModeNamed(const std::string& name);

// The members of both teams, as indices in the list of fighters, and the skill of both players.
struct Teams {
  std::array<std::vector<int>, 2> Members;
  std::array<int, 2> Levels{4, 4};
};
std::shared_ptr<BattleStart> StartOf(const Fighters& fighters, const Mode& mode, const Teams& teams);

// The behaviour of the computer at a level, from m_ai_level. Below 1 it does nothing. 2 to 5 get better, 1 is used in
// leagues, and Beginner is for new players.
constexpr int Beginner = 6;
AILevel HandOf(int level);

struct Played {
  int Winner = -1;
  float Seconds = 0;  // duration of the fight
  float Idle = 0;     // seconds in gaps of more than 1.5 s without a blow
  float Full = 0;     // longest time for which a fighter had a full gauge without using it
  std::uint64_t Digest = 0;
  float Left = 0;  // remaining share of the winner's HP
  bool Ended = false;
  std::vector<Input> Inputs = {};
};
// With `taps`, the left side only taps, once in so many steps.
Played Play(std::shared_ptr<const BattleStart> start, unsigned seed, bool records = false, int taps = 0);
Battle AtItsEnd(std::shared_ptr<const BattleStart> start, const std::vector<Input>& inputs);

// Plays on all cores. `play` gets the battle's number.
std::vector<Played> PlayAll(unsigned count, const std::function<Played(unsigned)>& play);

// A readable text file: the mode, both teams, then pairs of commands with the number of steps for which they last.
struct Recording {
  std::string Mode;
  std::array<std::vector<std::string>, 2> Tools;
  std::vector<Input> Inputs;
};
std::string Write(const Recording& recording);
Recording ReadRecording(const std::string& text);  // throws std::runtime_error that describes the error
