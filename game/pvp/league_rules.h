// When the leagues open for a player.
#pragma once
#include <string>

#include "game/master/misc_enums.h"

bool IsReleased(MiscEnums::LeagueType league);
std::string GetLeagueOpenConditionText(MiscEnums::LeagueType league);
