// Asks the matching server for an opponent. Ending the task ends the search.
#pragma once
#include "engine/net/socket_client.h"
#include "game/enums/misc_enums.h"
#include "game/pvp/exhibition_calls.h"

struct MatchingAnswer {
  enum { Matched, Timeout, Lost } Is = Lost;  // Lost: the server is unreachable or refuses
  PvpMatchingResponse Room = {};
  std::string Iv = {}, Transaction = {};  // the ticket for a match against a resident
};
Task<MatchingAnswer> StartMatching(MiscEnums::LeagueType league,
                                   int battleShipId = 0);  // an event id overrides the league

// Headers that prove who the player is.
SocketClient::Headers SignedFor(const std::string& address);
