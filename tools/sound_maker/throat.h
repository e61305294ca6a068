// A speaking voice, modelled on the body: vocal cords produce a buzz, and the mouth shapes it.
#pragma once
#include <string_view>

#include "tools/sound_maker/recording.h"

struct Throat {
  float Key = 55;  // half tones; the pitch of calm speech
  float Size = 1;  // of the mouth: 1 for a man, 0.8 for a child
  float Breath = 0.1f;
  float Rough = 0;
  float Pace = 1;
  float Range = 5;  // half tones between the lowest and the highest pitch
};

// Speaks words in Latin letters: "sentou manka!", "nya?". A sentence that ends with "!" is shouted, with "?" it rises,
// with "." it is calm. "," is a short pause, "~" holds the vowel before it, and "'" lets the pitch fall after a
// syllable.
Samples Speak(const Throat& throat, std::string_view words, unsigned seed);
