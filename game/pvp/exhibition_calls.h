// The calls of the exhibition matches.
#pragma once
#include <string>
#include <vector>

#include "engine/base/task.h"
#include "game/net/base_data_model.h"

struct PvpMatchingResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (std::string, DisplayRoomId, "displayRoomId"),  // that players tell each other
            (std::string, RoomId, "roomId"), (std::string, ServerHost, "serverHost"))
};

// Creates a room, or finds the one with this number. Nothing when there is none; the player has been told then.
// `madeRoomId`: the player's own room. If the owner of the other room is already on the way to it, the server returns
// it.
Task<std::optional<PvpMatchingResponse>> GetRoom(std::string displayRoomId = {}, std::string madeRoomId = {});
Task<> DeleteRoom(std::string roomId);  // the room of another player stays, without this player
Task<bool> CmWatched();                 // reports the advertisement that entering a room asks for
// `results`: the winner's code by round. `playerCd`: of the opponent; empty for the computer.
Task<bool> EndExhibitionBattle(std::vector<std::string> results, int playerCharacterCount, std::string playerCd);
