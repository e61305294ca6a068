// The gacha screen.
#pragma once
#include "game/core/screen.h"

struct GachaToShow {
  int Gacha = 0;  // 0: the first one
};

namespace SceneNames {
inline constexpr Screen<GachaToShow> Gacha{"Gacha"};
}
