// The download screen.
#pragma once
#include "game/core/scene_names.h"

struct WhatToDownload {
  bool IsFull = false;    // includes the files that only some players need
  bool IsAgreed = false;  // the player has already agreed
  SceneName Next = SceneNames::Mypage;
};

namespace SceneNames {
inline constexpr Screen<WhatToDownload> Download{"Download"};
}
