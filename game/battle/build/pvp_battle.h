// A match of two players' teams, or of one against the computer: in each round one fighter of both.
#pragma once
#include "game/battle/build/battle_builder.h"
#include "game/pvp/pvp_battle_start_model.h"

// Team 0 is the player's.
BuiltBattle BuildPvpBattle(const PvpBattleStartModel& match);

// What a match comes to after a minute of the same blind commands: equal on two machines that fight alike.
std::string Rehearse(const BattleStart& start, int playerId);
