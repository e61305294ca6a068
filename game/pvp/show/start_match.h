#pragma once
#include "game/pvp/pvp_battle_start_model.h"

// Opens the battle screen with a match against a player or the computer.
void StartMatch(PvpBattleStartModel match);
