// The ways into a quest and back out of it.
#pragma once
#include "engine/base/task.h"
#include "game/deck/quest_formation.h"

// The player chose the episode: next come the fighters.
void GoToFormation(int episodeId);
// After a battle, to the screen that lists its episode; or to the card whose limit it helps to break.
void ReturnFromQuest(int episodeId, bool won, const std::optional<LimitBreakContext>& limitBreak = {});

// Whether a quest may be entered, or a battle begun. Of a refusal the player has been told.
Task<bool> AssertQuestValidation(int storyId);
Task<bool> AssertQuestEpisodeValidation(int episodeId,
                                        QuestEnums::QuestBattleType type = QuestEnums::QuestBattleType::Quest);
