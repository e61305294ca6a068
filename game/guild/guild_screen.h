// The screen of the player's guild.
#pragma once
#include "game/core/screen.h"

struct GuildVisit {
  bool Helps = false;  // opens the list of calls for help
};

namespace SceneNames {
inline constexpr Screen<GuildVisit> Guild{"Guild"};
}
