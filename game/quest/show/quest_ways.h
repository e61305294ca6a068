// Opens the screens before and after a quest.
#pragma once
#include "engine/base/task.h"
#include "game/deck/quest_formation.h"

// Opens the choice of fighters for an episode.
void GoToFormation(int episodeId);
// Returns after a battle to the list of its episode, or to the limit-break sheets of the card.
void ReturnFromQuest(int episodeId, bool won, const std::optional<LimitBreakContext>& limitBreak = {});

// Check whether a quest is open. False after a dialog that tells why not.
Task<bool> AssertQuestValidation(int storyId);
Task<bool> AssertQuestEpisodeValidation(int episodeId,
                                        QuestEnums::QuestBattleType type = QuestEnums::QuestBattleType::Quest);
