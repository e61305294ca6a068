// A battle as the player on its right sees it: there that player's side is 0 and stands left. Both players of a match
// run one battle to the bit, and each has itself on the left.
#pragma once
#include "game/battle/fight/battle.h"

std::shared_ptr<const BattleStart> FromOtherSide(const BattleStart& start);
// Turns the battle round, and exchanges its start for the other view's. Turned twice it is as it was.
void TurnRound(Battle& battle, std::shared_ptr<const BattleStart>& start);
