// The battleship: lanterns race out to sea. An event lasts some days; in its terms there are opponents to be found.
#pragma once
#include "game/master/pvp_rows.h"
#include "game/player/pvp_records.h"

const BattleShipModel* GetOpenedBattleShip();                     // the first one that is open now; or null
const BattleShipModel* GetNextBattleShip();                       // the first one still to come; or null
const BattleShipMatchingModel* GetCurrentTerm(int battleShipId);  // null while nobody can be met
inline bool IsInTerm(int battleShipId) { return GetCurrentTerm(battleShipId) != nullptr; }
UserBattleShip GetUserBattleShip(int battleShipId);  // all 0 before the first match
bool HasBattleShipReward(int place);                 // in the event that the player has fought in last
