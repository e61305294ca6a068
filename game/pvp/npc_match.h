// Who finds no opponent within some seconds fights a resident.
#pragma once
#include "game/player/user_response.h"
#include "game/pvp/pvp_participants.h"

struct PvpLeagueBattleStartResponse : UserResponse {
  RECORD_OF(UserResponse, (std::string, RoomId, "roomId"), (PvpParticipants, Player, "player"),
            (PvpParticipants, Enemy, "enemy"))
};

// Begins such a match with the ticket that the matching server has given. Nothing when the server refuses, of which the
// player has been told.
Task<std::optional<PvpLeagueBattleStartResponse>> RequestNPCBattleStart(bool isLeague, std::string iv,
                                                                        std::string transaction);
