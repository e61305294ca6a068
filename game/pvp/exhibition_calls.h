// The calls of exhibition matches: for a room in which two friends meet, and for the end of a match.
#pragma once
#include <string>
#include <vector>

#include "engine/base/task.h"
#include "game/net/base_data_model.h"

struct PvpMatchingResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (std::string, DisplayRoomId, "displayRoomId"),  // the number that players tell each other
            (std::string, RoomId, "roomId"), (std::string, ServerHost, "serverHost"))
};

// Makes a room, or finds the one with this number. Without one it tells the player and returns nothing. When both
// players have made a room and typed the other's number, both get the same one.
Task<std::optional<PvpMatchingResponse>> GetRoom(std::string displayRoomId = {}, std::string madeRoomId = {});
Task<> DeleteRoom(std::string roomId);  // a room of another player stays, without this one
Task<bool> CmWatched();                 // the advertisement that opens the match
// `results`: the winner's code by round. `playerCd`: the opponent's code, empty for the computer.
Task<bool> EndExhibitionBattle(std::vector<std::string> results, int playerCharacterCount, std::string playerCd);
