// Plays the voices of the fighters. A new word of a fighter ends its last one.
#pragma once
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "game/assets/sound_types.h"
#include "game/battle/build/battle_builder.h"

// The sheets of all voices, overdrives and music that will be heard in this fight, each once.
std::vector<std::string> SoundsOf(const BattleLooks& looks);

class BattleVoices {
 public:
  void AfterStep(const Battle& battle, const BattleLooks& looks);

 private:
  struct Mouth {
    int Playback = 0;
    VoiceType Says = VoiceType::None;
  };
  void Say(int side, VoiceType type, const FighterLook& look, int attackId);
  std::array<Mouth, 2> _mouths;
  bool _isNew = false;         // the fighter on the left has not spoken yet
  bool _isAtLastBlow = false;  // of an overdrive
};
