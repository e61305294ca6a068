// From the end of a match of a league or battleship to its result screen.
#pragma once
#include "engine/base/task.h"
#include "game/core/screen.h"
#include "game/pvp/pvp_battle_start_model.h"
#include "game/pvp/pvp_responses.h"

// The screen from which a match was started.
Destination PvpScreenOf(const PvpBattleStartModel& match);

using PvpResult = std::optional<PvpGetBattleResultResponse>;
// Tells the server the winners: by round, a player's code, or "" for a draw. Nothing without an answer, and after an
// exhibition match, which has no result.
Task<PvpResult> EndPvpMatch(PvpBattleStartModel match, std::vector<std::string> winners);
// Waits for the answer, then opens the result screen or, without one, the screen from which the match was started.
Task<> ShowPvpResult(PvpBattleStartModel match, Task<PvpResult> answer);

// Tells the player the result of a match that was left.
Task<> TellLeftMatch(PvpGetBattleResultResponse match);

namespace SceneNames {
inline constexpr Screen<PvpGetBattleResultResponse> LeagueResult{"LeagueResult"};
}
