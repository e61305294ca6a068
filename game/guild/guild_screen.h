// The screen of the player's guild.
#pragma once
#include "game/core/screen.h"

struct GuildVisit {
  bool Helps = false;  // the list of those who want help opens once more
};

namespace SceneNames {
inline constexpr Screen<GuildVisit> Guild{"Guild"};
}
