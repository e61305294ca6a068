// The screen on which cards are drawn.
#pragma once
#include "game/core/screen.h"

struct GachaToShow {
  int Gacha = 0;  // none: the first one
};

namespace SceneNames {
inline constexpr Screen<GachaToShow> Gacha{"Gacha"};
}
