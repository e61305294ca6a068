// A stereo recording, and the processing at its end.
#pragma once
#include <cmath>
#include <numbers>
#include <span>
#include <vector>

inline constexpr int Rate = 48000;
inline constexpr float Turn = 2 * std::numbers::pi_v<float>;
using Samples = std::vector<float>;

// Pseudo-random numbers that are the same for the same seed.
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
  // `pan` goes from -1 (left) to 1. A sound that reaches over the end of a loop continues at its start.
  void Add(const Samples& sound, float seconds, float loud, float pan);
  Samples Left, Right;
  bool Loops;
  std::vector<float> Sections = {};  // start of each section in seconds, for music
};

// Adds reverb. `wet` is its share, `seconds` its duration.
void AddRoom(Track& take, float wet, float seconds);
// Removes harsh high and rumbling low frequencies.
void Warm(Track& take);

// The perceived loudness in decibels below full scale: of the loudest part of `seconds`, or of everything.
float Loudness(std::span<const float> left, std::span<const float> right, float seconds = 0);
// Sets the loudness. Stays below it where the peaks would clip.
void Level(Track& take, float loudness, float seconds = 0);

// Removes silence at the start and the end.
void CutSilence(Track& take);
