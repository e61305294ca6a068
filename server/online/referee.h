// Repeats a fight from the commands of both players. A battle has the same result on every machine, so this shows
// whether a player reports a false one.
#pragma once
#include <array>
#include <optional>

#include "game/battle/fight/fighter.h"
#include "game/pvp/pvp_battle_start_model.h"

using Commands = std::vector<CmdType>;  // of one player, from the first step

// Returns the winning side by round, 0 or 1, or -1 for a draw. Nothing when the commands end before the fight does.
// `match` is seen from the room's first player.
std::optional<std::vector<int>> FightAgain(PvpBattleStartModel match, const std::array<Commands, 2>& told);
