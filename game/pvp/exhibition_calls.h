// What the exhibition matches ask of the server: a room for two who know each other, and to be told of the end.
#pragma once
#include <string>
#include <vector>

#include "engine/base/task.h"
#include "game/net/base_data_model.h"

struct PvpMatchingResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (std::string, DisplayRoomId, "displayRoomId"),  // that players tell each other
            (std::string, RoomId, "roomId"), (std::string, ServerHost, "serverHost"))
};

// A room of the player's own, or the one with this number. Nothing when there is none, of which the player has been
// told. Who has made a room and types the number of somebody who is already on the way there gets that one.
Task<std::optional<PvpMatchingResponse>> GetRoom(std::string displayRoomId = {}, std::string madeRoomId = {});
Task<> DeleteRoom(std::string roomId);  // somebody else's goes on without the player
Task<bool> CmWatched();                 // an advertisement, for the right to enter
// `results`: by round, the code of who has won it. `playerCd`: of the opponent; empty for the computer.
Task<bool> EndExhibitionBattle(std::vector<std::string> results, int playerCharacterCount, std::string playerCd);
