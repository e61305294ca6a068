// The race of the battleship, as far as it is not like a league.
#pragma once
#include "server/leagues.h"

Standings ShipStandings(World& world, int battleShipId);
void CountShipMatch(Visit& visit, const PlayedMatch& match, const std::vector<std::string>& winners,
                    PvpGetBattleResultResponse& answer);
// Events that have ended with the player among those who took part.
bool HasShipToSettle(const Account& player, const LeagueBook& book);
void SettleShips(World& world, Account& player, LeagueBook& book);
