// What a player needs for a match of a league or battleship: an open season or term, a team, and a credit.
#pragma once
#include "game/enums/misc_enums.h"
#include "game/player/user_deck_model.h"

// False after telling the player that the league's season or, without a league, the battleship's term is over.
Task<bool> IsOpenForMatches(MiscEnums::LeagueType league, int battleShipId = 0);
// Tells the player what is missing, and asks whether to spend the credit.
Task<bool> MayEnterMatch(std::shared_ptr<UserDeckModel> deck, MiscEnums::LeagueType league);
