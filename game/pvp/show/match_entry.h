// The checks before each match of a league or the battleship event: the team, the credit and the opening hours.
#pragma once
#include "game/enums/misc_enums.h"
#include "game/player/user_deck_model.h"

// Whether the team has three fighters and the cards that the league's event asks for.
bool IsPlayableInMatch(const UserDeckModel* deck, MiscEnums::LeagueType league);
// False when the league is closed or, without a league, the battleship event. Then it has told the player.
Task<bool> IsOpenForMatches(MiscEnums::LeagueType league, int battleShipId = 0);
// Tells the player what is missing, and asks before a credit is used.
Task<bool> MayEnterMatch(std::shared_ptr<UserDeckModel> deck, MiscEnums::LeagueType league);
