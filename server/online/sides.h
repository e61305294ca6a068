// What a match is told of its players, and the right to fight a resident.
#pragma once
#include "game/pvp/pvp_participants.h"
#include "server/endpoints.h"

// A player or resident with a team, and with its record and place in a league or in a battleship event.
PvpParticipants SideOf(World& world, const Account& account, const UserDeckModel* deck, MiscEnums::LeagueType league,
                       int battleShipId);
// The same with the cards that everybody has in an exhibition match.
PvpParticipants ExhibitionSideOf(World& world, const Account& account);

// Given to whom the matching server found nobody for. Good for one match.
struct Ticket {
  RECORD((std::string, UserCd, "userCd"), (std::string, Transaction, "transaction"),
         (MiscEnums::LeagueType, League, "league"), (int, BattleShipId, "battleShipId"))  // one of the two
};
inline constexpr Kind<Ticket> Tickets{"ticket"};  // by the player's id: only the last one counts
std::pair<std::string, std::string> IssueTicket(World& world, Ticket ticket);  // its iv and its text
// The one that the fields "iv" and "data" show, if it is this player's; it is used up then.
std::optional<Ticket> TakeTicket(CallContext& context);
