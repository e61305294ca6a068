// Leads from the end of a match to its result.
#pragma once
#include "engine/base/task.h"
#include "game/core/screen.h"
#include "game/pvp/pvp_battle_start_model.h"
#include "game/pvp/pvp_responses.h"

// The screen from which a match was started.
Destination PvpScreenOf(const PvpBattleStartModel& match);

// Fetches the result and opens the screen that shows it. Without an answer it returns to the screen from which the
// match was started. `winners`: by round a player's code, or "" for a draw.
Task<> ShowPvpResult(PvpBattleStartModel match, std::vector<std::string> winners);

// Tells the result of a match that the player had left.
Task<> TellLeftMatch(bool isWon);

// What the result screen shows after a match of a league or the battleship event.
inline constexpr Key<PvpGetBattleResultResponse> PvpResult{"PVP_RESULT_MODEL"};
