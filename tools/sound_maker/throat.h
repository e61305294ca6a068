// A speaking voice, made of what a body is made of: a throat that buzzes and a mouth that shapes the sound.
#pragma once
#include <string_view>

#include "tools/sound_maker/recording.h"

struct Throat {
  float Key = 55;  // half tones: where it lies when it speaks calmly
  float Size = 1;  // of the mouth: a grown man's is 1, a child's 0.8
  float Breath = 0.1f;
  float Rough = 0;
  float Pace = 1;
  float Range = 5;  // half tones that its melody spans
};

// Says words as they are written in Latin letters: "sentou manka!", "nya?". A sentence that ends with "!" is shouted,
// with "?" it rises, with "." it is calm. "," is a short rest, "~" holds the vowel before it, "'" lets the melody fall
// after a syllable.
Samples Speak(const Throat& throat, std::string_view words, unsigned seed);
