// Guild points. Each week they bring prizes and start again at 0 on Monday.
#pragma once
#include "server/guilds.h"

inline constexpr int PointsOfQuest = 5, PointsOfHelp = 30, PointsOfLeagueWin = 5, PointsOfShipWin = 10;

// Returns the points that were added; 0 without a guild.
int AddGuildPoints(World& world, const Account& player, int points);
// Adds the residents' points for each new day, and ends past weeks: then all who took part get prizes.
void LiveOn(World& world, Guild& guild);
void TurnWeeks(World& world);  // of all guilds
// Last week's result, shown once to each member.
GuildGetRankingResultResponse RankingResult(CallContext& context);
