// When the leagues open for a player, when seasons begin and end, and the texts for ranks and places.
#pragma once
#include <string>

#include "engine/base/date.h"
#include "game/player/league_ranks.h"
#include "game/player/user_quest_episode.h"

enum class LeagueOpenStatus { NotRelease, Opened, Result };  // Result: on Monday the server counts

bool IsReleased(MiscEnums::LeagueType league);
// The same of any player.
bool IsReleased(MiscEnums::LeagueType league, const std::vector<std::shared_ptr<UserQuestEpisode>>& quests,
                const LeagueRecords& leagues);
LeagueOpenStatus GetLeagueOpenStatus(MiscEnums::LeagueType league);
std::string GetLeagueOpenConditionText(MiscEnums::LeagueType league);

// Seasons begin and end on Mondays. Between two of them the server counts for a while.
DateTime GetCloseDateTime();  // of the season that runs
std::string GetCloseTimeString();
std::string GetOpenTime();  // of the next one
bool IsCounting();
// The number of the season at a date. Each begins when the one before it ends.
int SeasonAt(DateTime date);
DateTime EndOfSeason(int season);  // its last second

int GetMyLeagueExchangeShopId();                                         // -1: none yet
std::string GetLeagueRankText(const std::string& name, int hierarchy);   // 提灯  ★★☆☆
int LastPlaceTold(MiscEnums::LeagueType league);                         // places after it are shown as 圏外
std::string GetToNextRankText(MiscEnums::LeagueType league, int score);  // あと13
std::string GetRankingText(int ranking, MiscEnums::LeagueType league);
