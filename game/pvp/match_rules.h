// Which teams may fight in a match.
#pragma once
#include "game/enums/misc_enums.h"
#include "game/player/user_deck_model.h"

// Whether enough cards of the team can fight, with those that the league's present event asks for.
bool IsPlayableInMatch(const UserDeckModel* deck, MiscEnums::LeagueType league);
