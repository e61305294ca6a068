// Music, effects and voices of the game.
#pragma once
#include "engine/base/owner.h"
#include "game/assets/sound_types.h"

class SoundManager : public Manager {
 public:
  void PlaySe(SeType type, bool loop = false);
};
