// A match of two players' teams, or of one against the computer: in each round one fighter of both.
#pragma once
#include "game/battle/build/battle_builder.h"
#include "game/pvp/pvp_battle_start_model.h"

// Team 0 is the player's.
BuiltBattle BuildPvpBattle(const PvpBattleStartModel& match);

// The digest of this match after a minute of fixed pseudo-random commands. Two machines compare it before they fight:
// it is equal when both use the same rules.
std::string Rehearse(const BattleStart& start, int playerId);
