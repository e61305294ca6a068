// Fighters from a file that people can read, one for each tool. They show and tune the fight without cards and master
// data; how long their moves last and when they hit is that of the dolls.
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
