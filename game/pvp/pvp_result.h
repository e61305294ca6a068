// What a match of a league or battleship has brought, and the screen that shows it.
#pragma once
#include "engine/base/task.h"
#include "game/core/screen.h"
#include "game/pvp/pvp_battle_start_model.h"
#include "game/pvp/pvp_responses.h"

// The screen from which a match was started.
Destination PvpScreenOf(const PvpBattleStartModel& match);

// Asks the server for what the match has brought, and goes to the screen that shows it; without an answer, to the one
// that the match was started from. `winners`: by round, a player's code, or "" for nobody.
Task<> ShowPvpResult(PvpBattleStartModel match, std::vector<std::string> winners);

// Of a match that was left, once it has been counted.
Task<> TellLeftMatch(bool isWon);

namespace SceneNames {
inline constexpr Screen<PvpGetBattleResultResponse> LeagueResult{1002, "LeagueResult"};
}
