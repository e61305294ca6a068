// What comes before every match of a league or battleship: the team, the credit, and somebody to fight.
#pragma once
#include "game/enums/misc_enums.h"
#include "game/player/user_deck_model.h"

// False once the player has read that the season is over or, without a league, the term of this battleship.
Task<bool> IsOpenForMatches(MiscEnums::LeagueType league, int battleShipId = 0);
// Tells what is missing, and asks for the credit.
Task<bool> MayEnterMatch(std::shared_ptr<UserDeckModel> deck, MiscEnums::LeagueType league);
