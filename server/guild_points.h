// What members earn for their guild. On Mondays a week is over: its points bring prizes, and all begin at nothing.
#pragma once
#include "server/guilds.h"

inline constexpr int PointsOfQuest = 5, PointsOfHelp = 30, PointsOfLeagueWin = 5, PointsOfShipWin = 10;

// For the player's guild; returns those that count, 0 for who belongs to none.
int AddGuildPoints(World& world, const Account& player, int points);
// Residents earn theirs as a day begins, so no week begins with nothing but first places. And weeks end: their prizes
// go to all who took part.
void LiveOn(World& world, Guild& guild);
void TurnWeeks(World& world);  // of all guilds
// Of the last week, told once to each member.
GuildGetRankingResultResponse RankingResult(Visit& visit);
