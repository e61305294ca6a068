// What a card would add to a member of a team if it were linked to it.
#pragma once
#include <string>

#include "game/card/user_character_model.h"

// In per cent; empty when it cannot be linked or adds nothing special.
std::string ComputeLinkUpPercentageBy(const UserCharacterModel& base, const UserCharacterModel& candidate);
int ComputeLinkCharacterTotalPower(const UserCharacterModel& base, const UserCharacterModel& candidate,
                                   bool isBonusOnly);
