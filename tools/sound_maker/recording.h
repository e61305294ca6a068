// What was played so far, as samples for the left and right ear, and what is done to it in the end.
#pragma once
#include <cmath>
#include <numbers>
#include <span>
#include <vector>

inline constexpr int Rate = 48000;
inline constexpr float Turn = 2 * std::numbers::pi_v<float>;
using Samples = std::vector<float>;

// The same chance every time, from a seed.
class Dice {
 public:
  explicit Dice(unsigned seed) : _state(seed * 2654435761u + 1) {}
  unsigned Next() {
    _state ^= _state << 13;
    _state ^= _state >> 17;
    _state ^= _state << 5;
    return _state;
  }
  float Share() { return float(Next() >> 8) / float(1 << 24); }
  float Noise() { return Share() * 2 - 1; }
  int Below(int count) { return int(Share() * float(count)); }
  bool Happens(float chance) { return Share() < chance; }

 private:
  unsigned _state;
};

struct Track {
  Track(float seconds, bool loops) : Left(std::size_t(seconds * Rate)), Right(Left.size()), Loops(loops) {}
  // `pan` from -1 (left) to 1. What reaches over the end of a loop sounds at its start.
  void Add(const Samples& sound, float seconds, float loud, float pan);
  Samples Left, Right;
  bool Loops;
  std::vector<float> Sections = {};  // of music, where each begins, in seconds
};

// A room around it. `wet` is its share, `seconds` how long it rings.
void AddRoom(Track& take, float wet, float seconds);
// Takes away what is shrill and what rumbles.
void Warm(Track& take);

// How loud people hear it, in decibels below full scale: the loudest stretch of `seconds`, or all of it.
float Loudness(std::span<const float> left, std::span<const float> right, float seconds = 0);
// Makes it so loud, and lower where it would go over the peak.
void Level(Track& take, float loudness, float seconds = 0);

// It begins and ends where something is heard.
void CutSilence(Track& take);
