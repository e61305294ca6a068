// Fights a match once more from what both machines have told each other, step by step. A battle comes out the same
// everywhere, so nobody can tell of another end.
#pragma once
#include <array>
#include <optional>

#include "game/battle/fight/fighter.h"
#include "game/pvp/pvp_battle_start_model.h"

using Commands = std::vector<CmdType>;  // of one player, from the first step on

// By round the side that won it, 0 or 1, or -1 for nobody. Nothing when the commands end before the fight does. The
// match is that of the room's first player.
std::optional<std::vector<int>> FightAgain(PvpBattleStartModel match, const std::array<Commands, 2>& told);
