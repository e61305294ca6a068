// Battles of computer players.
#pragma once
#include <array>
#include <functional>
#include <memory>
#include <vector>

#include "game/battle/build/example_fighters.h"
#include "game/battle/fight/ai.h"

using Fighters = std::vector<ExampleFighter>;

// Rows as in m_ai_level: the higher, the quicker and the surer.
inline AILevel LevelOf(int level) {
  return {.Before = 12 - 2 * level, .After = 12 - 2 * level, .Response = 150 + 140 * level, .Combo = 200 + 140 * level};
}

inline std::shared_ptr<BattleStart> Duel(const Fighters& fighters, int left, int right) {
  auto start = std::make_shared<BattleStart>();
  start->Rules = {.Pairs = true, .LimitPerRound = true, .Limit = 180 * 30};
  start->Teams = {{{fighters[std::size_t(left)].Data}, {fighters[std::size_t(right)].Data}}};
  return start;
}

struct Players {
  std::array<int, 2> Levels;
  unsigned Seed;
};
struct Played {
  int Winner = -1;
  float Seconds = 0;
  std::uint64_t Digest = 0;
  bool Ended = false;
  std::vector<Input> Inputs = {};
};
Played Play(std::shared_ptr<const BattleStart> start, Players players, bool records = false);

// On all cores; `play` gets the number of the battle.
std::vector<Played> PlayAll(unsigned count, const std::function<Played(unsigned)>& play);
