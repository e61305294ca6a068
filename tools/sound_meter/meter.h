// Measures what is audible about a sound, after it was compressed and decoded.
#pragma once
#include <string>
#include <vector>

#include "tools/sound_maker/recording.h"

struct Measures {
  float Seconds = 0, Peak = 0, Loud = 0;  // decibels below full scale
  float Click =
      0;  // how much its end, or the seam of a loop, sticks out against the sharpest moments of the sound itself
};
Measures Measure(const Track& take);

// The faults of a sound. Its name determines its kind, and all sounds of a kind should be equally loud.
std::vector<std::string> FaultsOf(const std::string& name, const Measures& measures);
