// What stands for a series, a story or an episode on the screens.
#pragma once
#include <string>
#include <vector>

#include "game/master/quest_rows.h"

// "dusk/town/21", from the series' own picture.
std::string LandscapeOf(const QuestSeriesModel& series);
int HostOf(const QuestEpModel& episode);                   // the appearance of its last opponent
int HostOf(const QuestStoryModel& story);                  // who waits at its end
std::vector<int> CastOf(const QuestSeriesModel& series);   // up to three appearances, the leading one last
std::string SceneAddress(const QuestSeriesModel& series);  // behind its screens
std::string StoryPicture(const QuestStoryModel& story);
std::string StoryLabel(const QuestStoryModel& story);  // 灯籠町の夜1話
std::string DifficultyText(QuestEnums::Difficulty difficulty);
std::string DifficultyTag(QuestEnums::Difficulty difficulty);  // the picture behind that text
std::string CreditLabel(int ownCredits);                       // what an episode with these takes to begin now
// The picture for how far the player has come; empty for nothing special.
std::string MarkOf(QuestEnums::ClearStatus status, bool isNew);
