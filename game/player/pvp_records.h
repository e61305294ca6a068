#pragma once

#include "engine/base/record.h"
#include "game/enums/misc_enums.h"

// The player's record in a league.
struct UserLeagueModel {
  RECORD((MiscEnums::LeagueType, LeagueType, "leagueType"), (int, Score, "score"), (int, PrevScore, "previousScore"),
         (int, TotalMaxScore, "totalMaxScore"), (int, WinCount, "winCount"), (int, LoseCount, "loseCount"),
         (int, ConsecutiveWinCount, "consecutiveWinCount"), (int, PerfectWinCount, "perfectWinCount"),
         (int, MaxConsecutiveWinCount, "maxConsecutiveWinCount"), (std::string, LastPlayDate, "lastPlayDate"))
};

// The player's record in a battleship event.
struct UserBattleShip {
  RECORD((int, BattleShipId, "battle_ship_id"), (int, Score, "score"), (int, WinCount, "winCount"),
         (int, LoseCount, "loseCount"), (int, ConsecutiveWinCount, "consecutiveWinCount"),
         (int, MaxConsecutiveWinCount, "maxConsecutiveWinCount"), (int, PerfectWinCount, "perffectWinCount"),
         (std::string, LastPlayDate, "lastPlayDate"))
};
