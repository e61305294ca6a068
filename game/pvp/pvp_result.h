// From the end of a match of a league or battleship to its result screen.
#pragma once
#include "engine/base/task.h"
#include "game/core/screen.h"
#include "game/pvp/pvp_battle_start_model.h"
#include "game/pvp/pvp_responses.h"

// The screen from which a match was started.
Destination PvpScreenOf(const PvpBattleStartModel& match);

// Gets the result from the server and opens the result screen or, without an answer, the screen from which the match
// was started. `winners`: by round, a player's code, or "" for a draw.
Task<> ShowPvpResult(PvpBattleStartModel match, std::vector<std::string> winners);

// Tells the player the result of a match that was left.
Task<> TellLeftMatch(PvpGetBattleResultResponse match);

namespace SceneNames {
inline constexpr Screen<PvpGetBattleResultResponse> LeagueResult{"LeagueResult"};
}
