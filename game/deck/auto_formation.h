// Proposes a team from the player's strongest cards: the members by their power, led by an attacker and with as many
// fighters as a match needs, then the links that add most.
#pragma once
#include <span>

#include "game/deck/lineup.h"

// Empty when there is no attacker to lead it.
Lineup ProcessAutoFormation(std::span<const std::shared_ptr<UserCharacterModel>> cards, int unlockedLinks);
