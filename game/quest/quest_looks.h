// The pictures and labels of series, stories and episodes.
#pragma once
#include <string>
#include <vector>

#include "game/master/quest_rows.h"

// Such as "dusk/town/21", taken from the series' own picture.
std::string LandscapeOf(const QuestSeriesModel& series);
int HostOf(const QuestEpModel& episode);                   // the appearance of its last opponent
int HostOf(const QuestStoryModel& story);                  // that of the story's last episode
std::vector<int> CastOf(const QuestSeriesModel& series);   // up to three appearances, the leading one last
std::string SceneAddress(const QuestSeriesModel& series);  // the background of its screens
std::string StoryPicture(const QuestStoryModel& story);
std::string StoryLabel(const QuestStoryModel& story);  // 灯籠町の夜1話
std::string DifficultyText(QuestEnums::Difficulty difficulty);
std::string DifficultyTag(QuestEnums::Difficulty difficulty);  // the background of DifficultyText
std::string CreditLabel(int ownCredits);                       // what an episode with this CreditCount costs now
// The picture for the progress; empty when there is nothing to mark.
std::string MarkOf(QuestEnums::ClearStatus status, bool isNew);
