// The ranks of a league lie one above the other; every score lies in one of them.
#pragma once
#include <optional>
#include <vector>

#include "game/master/pvp_rows.h"
#include "game/player/pvp_records.h"

// Beyond the highest rank, the highest one.
const LeagueRankModel& GetLeagueRankBy(MiscEnums::LeagueType league, int score);
const LeagueRankModel* GetLeagueRankBy(int leagueRankId);         // or null
int GetTotalScore(MiscEnums::LeagueType league, int score);       // at which the rank of this score begins
int GetScoreOfName(MiscEnums::LeagueType league, int score);      // at which the first rank of that name begins
int GetScoreToNextRank(MiscEnums::LeagueType league, int score);  // below 1 beyond the highest rank
bool IsHighestRank(MiscEnums::LeagueType league, int score);      // nothing comes after it
float GetShareOfRank(MiscEnums::LeagueType league, int score);    // how much of it is done, from 0 to 1

// A record for each league in which a player has fought, as the player's record holds them.
using LeagueRecords = std::optional<std::vector<UserLeagueModel>>;
const UserLeagueModel* FindRecord(const LeagueRecords& records, MiscEnums::LeagueType league);  // or null
bool HasReached(const LeagueRecords& records, const LeagueRankModel& rank);                     // at any time
