// The battleship, an event of some days. Players can only be matched during its terms.
#pragma once
#include "game/master/pvp_rows.h"
#include "game/player/pvp_records.h"

const BattleShipModel* GetOpenedBattleShip();                     // the first one that is open now; or null
const BattleShipModel* GetNextBattleShip();                       // the first one still to come; or null
const BattleShipMatchingModel* GetCurrentTerm(int battleShipId);  // null between two terms
inline bool IsInTerm(int battleShipId) { return GetCurrentTerm(battleShipId) != nullptr; }
std::vector<const BattleShipMatchingModel*> TermsLeft(int battleShipId);  // that are not over, in order
std::string NextTermText();  // "次のタームは 04/17 18:00 から", of any event; empty when none is planned
UserBattleShip GetUserBattleShip(int battleShipId);  // all 0 before the first match
int LastBattleShipOver();                            // that the player has taken part in; 0: none
bool HasBattleShipReward(int place);                 // in the event that the player has fought in last
