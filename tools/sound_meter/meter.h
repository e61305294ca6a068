// What people notice about a sound, measured as it is heard: after it was stored, and played again.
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

// What is wrong with a sound of this name. Sounds of a kind are equally loud.
std::vector<std::string> FaultsOf(const std::string& name, const Measures& measures);
