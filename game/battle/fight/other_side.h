// Mirrors a battle for the player of side 1, who also sees the own fighter on the left, as side 0. Both machines of a
// match still compute the same battle, bit for bit.
#pragma once
#include "game/battle/fight/battle.h"

std::shared_ptr<const BattleStart> FromOtherSide(const BattleStart& start);
// Swaps the sides of the battle, and its start with the one given. Applied twice it changes nothing.
void TurnRound(Battle& battle, std::shared_ptr<const BattleStart>& start);
