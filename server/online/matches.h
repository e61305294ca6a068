// Matches between two players, from their being matched on: who may enter the room, and what both have told of the end.
#pragma once
#include "game/enums/misc_enums.h"
#include "server/world.h"

struct Match {
  RECORD((std::vector<std::string>, UserCds, "userCds"),  // an exhibition room is open for a second one
         (MiscEnums::LeagueType, League, "league"), (int, BattleShipId, "battleShipId"),  // neither: an exhibition
         (std::string, DisplayRoomId, "displayRoomId"), (bool, IsOver, "isOver"),
         // Of each round, "" for nobody: as both told, else as the fight itself tells. None at all when that broke off
         // by nobody's fault: then nobody gains anything. Who leaves a fight that has begun has lost it.
         (std::vector<std::string>, Winners, "winners"))
};
inline constexpr Kind<Match> Matches{"match"};             // by the room's id
inline constexpr Kind<std::string> RoomNumbers{"roomNo"};  // the room of a number that players tell each other
