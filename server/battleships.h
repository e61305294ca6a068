// The battleship event, where it differs from the leagues.
#pragma once
#include "server/leagues.h"

Standings ShipStandings(World& world, int battleShipId);
void CountShipMatch(CallContext& context, const PlayedMatch& match, const std::vector<std::string>& winners,
                    PvpGetBattleResultResponse& answer);
// Whether events have ended in which the player took part.
bool HasShipToSettle(const Account& player, const LeagueBook& book);
void SettleShips(World& world, Account& player, LeagueBook& book);
