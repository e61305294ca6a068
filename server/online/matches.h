// A match between two players, from the moment in which they are brought together until both know its result.
#pragma once
#include "game/enums/misc_enums.h"
#include "server/world.h"

struct Match {
  RECORD((std::vector<std::string>, UserCds, "userCds"),  // an exhibition room begins with one player
         (MiscEnums::LeagueType, League, "league"), (int, BattleShipId, "battleShipId"),  // neither: an exhibition
         (std::string, DisplayRoomId, "displayRoomId"), (bool, IsOver, "isOver"),
         // By round, "" for a draw. Empty when the match was broken off and does not count.
         (std::vector<std::string>, Winners, "winners"))
  bool IsExhibition() const { return League == MiscEnums::LeagueType::None && BattleShipId == 0; }
};
inline constexpr Kind<Match> Matches{"match"};             // by the room's id
inline constexpr Kind<std::string> RoomNumbers{"roomNo"};  // the room's id by the number that players tell each other
