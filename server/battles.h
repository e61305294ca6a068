// What all of a player's battles against the computer have in common. See battle_endpoints.cpp.
#pragma once
#include "game/battle/data/battle_result_model.h"
#include "game/master/quest_rows.h"
#include "server/endpoints.h"

// Whether so many fights, one after another, can have been won since then.
bool TookItsTime(const std::string& since, std::size_t fights);

// Looks at the fighters and takes items and credits; then the episode is being fought. Where a limit is to be broken,
// its difficulty says which items help.
UserResponse BeginBattle(Visit& visit, const QuestEpModel& episode, int difficulty = 0);
// The battle that went on, as its player tells its end. It began at Account::BattleSince.
struct EndedBattle {
  const QuestEpModel* Episode;
  PlayedPanel Panel;
  bool IsWon;
};
// Nothing when it cannot have ended so: there was none, it was lost before, or it was won sooner than anybody can.
std::optional<EndedBattle> TakeBattle(Visit& visit);
// The end of each of them: what it means for titles, and what it has opened. After all else.
void TellNews(Visit& visit, bool isWon, BattleResultModel& answer);
// What a win teaches the player and the fighters.
void Grow(Visit& visit, const QuestEpModel& episode, BattleResultModel& answer);
// Each reward has its own chance, and the first win brings them all. Those without a chance come only then.
void DrawRewards(Visit& visit, const QuestEpModel& episode, bool isFirst, BattleResultModel& answer);
// In limit_break_endpoints.cpp: counts a won or lost fight against an opponent of the card's sheet. What was taken
// along may count as further wins.
void CountPanel(UserCharacterModel& card, int sheet, int panel, bool won, const std::vector<int>& items = {});
