// A match against a resident, for a player whose search found no opponent.
#pragma once
#include "game/player/user_response.h"
#include "game/pvp/pvp_participants.h"

struct PvpLeagueBattleStartResponse : UserResponse {
  RECORD_OF(UserResponse, (std::string, RoomId, "roomId"), (PvpParticipants, Player, "player"),
            (PvpParticipants, Enemy, "enemy"))
};

// Begins the match with the ticket from the matching server. When the server refuses, it tells the player and returns
// nothing.
Task<std::optional<PvpLeagueBattleStartResponse>> RequestNPCBattleStart(bool isLeague, std::string iv,
                                                                        std::string transaction);
