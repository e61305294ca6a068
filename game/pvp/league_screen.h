// The screen of a league.
#pragma once
#include "game/core/screen.h"
#include "game/enums/misc_enums.h"

struct LeagueToShow {
  MiscEnums::LeagueType League = MiscEnums::LeagueType::ALeague;
};

namespace SceneNames {
inline constexpr Screen<LeagueToShow> League{25, "League"};
}
