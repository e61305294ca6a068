// The sheets of a card and the opponents on them.
#pragma once
#include "game/card/user_character_model.h"
#include "game/master/battle_rows.h"

inline constexpr int PanelsOfSheet = 9, LevelsOfSheet = 20;  // by so many the limit rises

const EnemyModel* EnemyOf(const LimitBreakModel& panel);  // or null
// How often one win counts: once more for each mark among the items that were taken along.
int WinsWith(const std::vector<int>& items);
int FinishedPanels(const UserCharacterModel& card, int sheet);
bool IsWon(const UserCharacterModel& card, int sheet, int panel);  // also when the whole sheet lies behind it
