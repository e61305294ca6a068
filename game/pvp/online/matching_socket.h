// Asks the matching server for an opponent. Whoever stops waiting is no longer looked for.
#pragma once
#include "engine/net/socket_client.h"
#include "game/enums/misc_enums.h"
#include "game/pvp/exhibition_calls.h"

struct MatchingAnswer {
  enum { Matched, Timeout, Lost } Is = Lost;  // Lost: the server cannot be reached, or refuses
  PvpMatchingResponse Room = {};
  std::string Iv = {}, Transaction = {};  // the ticket for a match against a resident
};
Task<MatchingAnswer> StartMatching(MiscEnums::LeagueType league, int battleShipId = 0);  // above 0 it alone counts

// A connection that tells who the player is.
SocketClient::Headers SignedFor(const std::string& address);
