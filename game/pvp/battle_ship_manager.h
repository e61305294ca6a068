// The battleship: lanterns race out to sea. An event lasts some days; in its terms there are opponents to be found.
#pragma once
#include "game/master/pvp_rows.h"
#include "game/player/pvp_records.h"

const BattleShipModel* GetOpenedBattleShip();                  // the first one that is open now; or null
const BattleShipMatchingModel* CurrentTerm(int battleShipId);  // or null
inline bool IsInTerm(int battleShipId) { return CurrentTerm(battleShipId); }
UserBattleShip GetUserBattleShip(int battleShipId);  // all 0 before the first match
bool HasBattleShipReward(int place);                 // in the event that the player has fought in last
