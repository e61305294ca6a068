// The instruments of content/sound/instruments.xml. Each has a kind and some parameters.
#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "tools/sound_maker/recording.h"

struct Note {
  float Key = 69;        // half tones; 69 is A4, 440 Hz
  float Seconds = 0.3f;  // how long it is held
  float Loud = 1;
  unsigned Seed = 1;
  std::string_view Says = {};  // the syllables that a voice sings: "ho shi"
};

class Instrument {
 public:
  // `kind` is string, pipe, bar, skin, breeze, reed or voice.
  Instrument(std::string_view kind, std::map<std::string, std::vector<float>, std::less<>> numbers);
  Samples Play(const Note& note) const;

  float Number(std::string_view name, float usual) const;
  std::vector<float> Numbers(std::string_view name, std::vector<float> usual) const;

 private:
  using Player = Samples (*)(const Instrument&, const Note&);
  Player _player;
  std::map<std::string, std::vector<float>, std::less<>> _numbers;
  float _gain = 1;  // gives all instruments the same volume
};

float KeyNamed(std::string_view name);  // "D4", "F#5"
