// Describes the players of a match, and issues tickets for matches against residents.
#pragma once
#include "game/pvp/pvp_participants.h"
#include "server/endpoints.h"

// A player or resident with the team, and with the record and place in a league or battleship event.
PvpParticipants SideOf(World& world, const Account& account, const UserDeckModel* deck, MiscEnums::LeagueType league,
                       int battleShipId);
// The same with the cards of exhibition matches.
PvpParticipants ExhibitionSideOf(World& world, const Account& account);

// The right to one match against a resident, for a player whose search found no opponent.
struct Ticket {
  RECORD((std::string, UserCd, "userCd"), (std::string, Transaction, "transaction"),
         (MiscEnums::LeagueType, League, "league"), (int, BattleShipId, "battleShipId"))  // one of the two
};
inline constexpr Kind<Ticket> Tickets{"ticket"};  // by the player's id; a new one replaces the last
std::pair<std::string, std::string> IssueTicket(World& world, Ticket ticket);  // returns its iv and text
// Uses up the player's ticket if the fields "iv" and "data" match it. Else returns nothing.
std::optional<Ticket> TakeTicket(CallContext& context);
