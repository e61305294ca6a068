// The sheets of a card and the opponents on them.
#pragma once
#include "game/card/user_character_model.h"
#include "game/master/battle_rows.h"

inline constexpr int PanelsOfSheet = 9, LevelsOfSheet = 20;  // the limit rises by these levels

const EnemyModel* EnemyOf(const LimitBreakModel& panel);  // or null
// The clears that one win counts as: one, and more by the items that were taken along.
int WinsWith(const std::vector<int>& items);
int FinishedPanels(const UserCharacterModel& card, int sheet);
bool IsWon(const UserCharacterModel& card, int sheet, int panel);  // also when the sheet is no longer the current one
