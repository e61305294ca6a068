// Shared by all battles against the computer. Defined in battle_endpoints.cpp.
#pragma once
#include "game/battle/data/battle_result_model.h"
#include "game/master/quest_rows.h"
#include "server/endpoints.h"

// Whether so many fights could have been won since then.
bool TookItsTime(const std::string& since, std::size_t fights);

// Starts a battle: checks the fighters and takes the items and credits. In limit breaks the difficulty decides which
// items help.
UserResponse BeginBattle(CallContext& context, const QuestEpModel& episode, int difficulty = 0);
// The battle that the client reports as ended. It began at Account::BattleSince.
struct EndedBattle {
  const QuestEpModel* Episode;
  PlayedPanel Panel;
  bool IsWon;
};
// Nothing when the report is impossible: there was no battle, it was already lost, or it was won too quickly.
std::optional<EndedBattle> TakeBattle(CallContext& context);
// Updates titles and unlocked features at the end of a battle. Call it last.
void TellNews(CallContext& context, bool isWon, BattleResultModel& answer);
// Adds the experience of a win, for the player and the fighters.
void Grow(CallContext& context, const QuestEpModel& episode, BattleResultModel& answer);
// Draws the rewards by chance. The first win brings all of them, and also those without a chance.
void DrawRewards(CallContext& context, const QuestEpModel& episode, bool isFirst, BattleResultModel& answer);
// Counts a fight against an opponent of a limit break. Items may add further wins. Defined in
// limit_break_endpoints.cpp.
void CountPanel(UserCharacterModel& card, int sheet, int panel, bool won, const std::vector<int>& items = {});
