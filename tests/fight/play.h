// Battles of computer players.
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
    {"duel", {.Pairs = true, .LimitPerRound = true, .Limit = 180 * 30, .First = 1}},  // the league's, against one
    {"quest", {.Limit = 300 * 30}},
    {"challenge", {.Pairs = true, .LossEnds = true, .Limit = 300 * 30}},
    {"league", {.Pairs = true, .LimitPerRound = true, .Limit = 180 * 30, .First = 1}},
    {"online", {.Pairs = true, .ByHp = true, .LimitPerRound = true, .Limit = 180 * 30}},
};
constexpr int DuelMode = 0;
const Mode* ModeNamed(const std::string& name);

// Who fights: places in the list of fighters, and how well each side is played.
struct Teams {
  std::array<std::vector<int>, 2> Members;
  std::array<int, 2> Levels{4, 4};
};
std::shared_ptr<BattleStart> StartOf(const Fighters& fighters, const Mode& mode, const Teams& teams);

// How the computer plays at a level, a row of m_ai_level; below 1 not at all. From 2 to 5 it gets better, 1 is the
// league's, and beginners meet the last one.
constexpr int Beginner = 6;
AILevel HandOf(int level);

struct Played {
  int Winner = -1;
  float Seconds = 0;  // of fighting
  float Idle = 0;     // of them in gaps of more than 1.5 s without a blow
  float Full = 0;     // how long at most somebody had a full gauge, and did not burst
  std::uint64_t Digest = 0;
  float Left = 0;  // what its fighter has left of its HP
  bool Ended = false;
  std::vector<Input> Inputs = {};
};
// With `taps` a finger plays the left side that taps once in so many steps, and does nothing else.
Played Play(std::shared_ptr<const BattleStart> start, unsigned seed, bool records = false, int taps = 0);
Battle AtItsEnd(std::shared_ptr<const BattleStart> start, const std::vector<Input>& inputs);

// On all cores; `play` gets the number of the battle.
std::vector<Played> PlayAll(unsigned count, const std::function<Played(unsigned)>& play);

// A text that people can read: the mode, both teams, then how many steps had which two commands.
struct Recording {
  std::string Mode;
  std::array<std::vector<std::string>, 2> Tools;
  std::vector<Input> Inputs;
};
std::string Write(const Recording& recording);
Recording ReadRecording(const std::string& text);  // throws std::runtime_error that says what is wrong
