// The ranks of a league. Each covers a range of scores.
#pragma once
#include <optional>
#include <vector>

#include "game/master/pvp_rows.h"
#include "game/player/pvp_records.h"

// For a score beyond all ranks this is the highest one.
const LeagueRankModel& GetLeagueRankBy(MiscEnums::LeagueType league, int score);
const LeagueRankModel* GetLeagueRankBy(int leagueRankId);         // or null
int GetTotalScore(MiscEnums::LeagueType league, int score);       // the lowest score of this score's rank
int GetScoreOfName(MiscEnums::LeagueType league, int score);      // the lowest score of all ranks with the same name
int GetScoreToNextRank(MiscEnums::LeagueType league, int score);  // below 1 beyond the highest rank
bool IsHighestRank(MiscEnums::LeagueType league, int score);
float GetShareOfRank(MiscEnums::LeagueType league, int score);  // the way through the rank, from 0 to 1

// A record for each league in which a player has fought, as the player's record holds them.
using LeagueRecords = std::optional<std::vector<UserLeagueModel>>;
const UserLeagueModel* FindRecord(const LeagueRecords& records, MiscEnums::LeagueType league);  // or null
bool HasReached(const LeagueRecords& records, const LeagueRankModel& rank);  // also when the score has fallen since
