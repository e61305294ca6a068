// A match against a resident, when no player was found within some seconds.
#pragma once
#include "game/player/user_response.h"
#include "game/pvp/pvp_participants.h"

struct PvpLeagueBattleStartResponse : UserResponse {
  RECORD_OF(UserResponse, (std::string, RoomId, "roomId"), (PvpParticipants, Player, "player"),
            (PvpParticipants, Enemy, "enemy"))
};

// Begins the match with the ticket of the matching server. Nothing when the server refuses; the player has been told
// then.
Task<std::optional<PvpLeagueBattleStartResponse>> RequestNPCBattleStart(bool isLeague, std::string iv,
                                                                        std::string transaction);
