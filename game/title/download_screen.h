// The screen that fetches what the game needs.
#pragma once
#include "game/core/scene_names.h"

struct WhatToDownload {
  bool IsFull = false;    // also what only some players need
  bool IsAgreed = false;  // the player was asked before
  SceneName Next = SceneNames::Mypage;
};

namespace SceneNames {
inline constexpr Screen<WhatToDownload> Download{"Download"};
}
