// What a card gains by a card that is linked to it in a team.
#pragma once
#include <string>

#include "game/card/user_character_model.h"

CardStats DefineCharacterLinkParameterBy(const UserCharacterModel& member, const UserCharacterModel& linked);
int GetLinkTotalPowerIncreaseValue(const UserCharacterModel& member, const UserCharacterModel& linked);

// Advice on which card to link. Here all characters of a group count as the same one.
// In per cent; empty when the card cannot be linked or adds nothing special.
std::string ComputeLinkUpPercentageBy(const UserCharacterModel& base, const UserCharacterModel& candidate);
int ComputeLinkCharacterTotalPower(const UserCharacterModel& base, const UserCharacterModel& candidate);
