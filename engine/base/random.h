// Chance: a shared generator for the game, and bytes that nobody can guess.
#pragma once
#include <random>
#include <string>
#include <vector>

// Of the current App, seeded from the system; tests give it a seed.
class Random {
 public:
  Random() : _engine(std::random_device()()) {}
  void Seed(unsigned seed) { _engine.seed(seed); }
  int Int(int from, int to) { return std::uniform_int_distribution<int>(from, to)(_engine); }  // both included
  float Share() { return std::uniform_real_distribution<float>()(_engine); }

 private:
  std::mt19937 _engine;
};

int RandomInt(int from, int to);
// One of them; a blank one when there is none.
template <class T>
T PickAtRandom(const std::vector<T>& from) {
  return from.empty() ? T{} : from[std::size_t(RandomInt(0, int(from.size()) - 1))];
}

std::string RandomBytes(std::size_t count);
std::string RandomUuid();  // version 4
