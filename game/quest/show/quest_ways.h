// Opens the screens before and after a quest.
#pragma once
#include "engine/base/task.h"
#include "game/deck/quest_formation.h"

// Opens the choice of fighters for an episode.
void GoToFormation(int episodeId);
// Returns after a battle to the list of its episode, or to the limit-break sheets of the card.
void ReturnFromQuest(int episodeId, bool won, const std::optional<LimitBreakContext>& limitBreak = {});

// False after telling the player why the quest is closed.
Task<bool> AssertQuestValidation(int storyId);
// Asks for the credits of a battle. False when the player declines, or after telling why the battle cannot begin.
Task<bool> AgreeToBattle(int episodeId, QuestEnums::QuestBattleType type = QuestEnums::QuestBattleType::Quest);
