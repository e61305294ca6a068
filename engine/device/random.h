// Random numbers for the game, and random bytes that are safe for keys.
#pragma once
#include <random>
#include <string>
#include <vector>

// The generator of the current App. Tests seed it.
class Random {
 public:
  Random() : _engine(std::random_device()()) {}
  void Seed(unsigned seed) { _engine.seed(seed); }
  int Int(int from, int to) { return std::uniform_int_distribution<int>(from, to)(_engine); }  // both ends included
  float Share() { return std::uniform_real_distribution<float>()(_engine); }

 private:
  std::mt19937 _engine;
};

int RandomInt(int from, int to);
// A random element, or a default value when the list is empty.
template <class T>
T PickAtRandom(const std::vector<T>& from) {
  return from.empty() ? T{} : from[std::size_t(RandomInt(0, int(from.size()) - 1))];
}

std::string RandomBytes(std::size_t count);
std::string RandomUuid();  // version 4
