// What comes before every match of a league or battleship: the team, the credit, and somebody to fight.
#pragma once
#include "game/deck/user_deck_model.h"
#include "game/master/misc_enums.h"

// Three who fight, and whom the week's event of the league asks for.
bool IsPlayableInMatch(const UserDeckModel* deck, MiscEnums::LeagueType league);
// Tells what is missing, and asks for the credit. No league: the battleship.
Task<bool> MayEnterMatch(std::shared_ptr<UserDeckModel> deck, MiscEnums::LeagueType league);
