// Fighters for tests and tuning without cards and master data, one for each tool, from content/fighters.json. The
// timing of their moves is that of the dolls.
#pragma once
#include <filesystem>
#include <string>
#include <vector>

#include "game/battle/fight/fighter.h"

struct ExampleFighter {
  std::string Tool;
  FighterData Data;
  std::vector<std::string> Moves;  // of the doll, one for each of its attacks
};
// Throws std::runtime_error with the reason.
std::vector<ExampleFighter> ReadExampleFighters(const std::filesystem::path& file);
