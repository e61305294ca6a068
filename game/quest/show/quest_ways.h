// The ways into a quest and back out of it.
#pragma once
#include "engine/base/task.h"
#include "game/deck/quest_formation.h"

// The player chose the episode: next come the fighters.
void GoToFormation(int episodeId);
// After a battle, to the screen that lists its episode; or to the card whose limit it helps to break.
void ReturnFromQuest(int episodeId, bool won, const std::optional<LimitBreakContext>& limitBreak = {});

// False after telling the player why the quest is closed.
Task<bool> AssertQuestValidation(int storyId);
// Asks for the credits of a battle. False when the player declines, or after telling why the battle cannot begin.
Task<bool> AgreeToBattle(int episodeId, QuestEnums::QuestBattleType type = QuestEnums::QuestBattleType::Quest);
