// Which quests are open, and how far somebody has come in them. The server refuses by the same rules by which the
// screens show a quest as closed.
#pragma once
#include <memory>
#include <vector>

#include "game/master/quest_rows.h"
#include "game/player/user_quest_episode.h"

// What is known of the player: a record for each episode that has come into view.
using QuestRecords = std::vector<std::shared_ptr<UserQuestEpisode>>;
const UserQuestEpisode* RecordOf(const QuestRecords& records, int episodeId);  // or null
bool IsCleared(const QuestRecords& records, int episodeId);

const QuestStoryModel& StoryOf(int episodeId);
const QuestSeriesModel& SeriesOf(int episodeId);
std::vector<const QuestEpModel*> EpisodesOf(int storyId);            // in their order
QuestEnums::QuestPattern DefineQuestPatternFrom(int questSeriesId);  // its first digit
bool IsStoryOnly(const QuestEpModel& episode);                       // nobody fights in it

// The series takes place now, by its schedule and its day of the week.
bool IsOnSchedule(const QuestSeriesModel& series);
const QuestScheduleModel* RunningPeriod(int questSeriesId);  // from when to when; or null

// Wins that still count for the series' limit, which begins anew after each term.
int ClearsInTerm(const UserQuestEpisode& record, const QuestSeriesModel& series);
int ClearsInTerm(const QuestRecords& records, const QuestSeriesModel& series);
bool IsClearLimitReached(const QuestRecords& records, const QuestSeriesModel& series);

// Episodes come into view one after another: in the main story through all its series, elsewhere within their story.
bool IsInView(const QuestRecords& records, const QuestEpModel& episode);
// Episodes that may be played: those that were won, and the next one. The newest first.
std::vector<const QuestEpModel*> PlayableEpisodes(const QuestRecords& records, int storyId);
// Stories of events open one after another, others with their first episode and the player's level.
const QuestStoryModel* StoryBefore(const QuestStoryModel& story);  // the one to be won first; or null
bool IsStoryOpen(const QuestRecords& records, const QuestStoryModel& story, int playerLevel);

QuestEnums::ClearStatus StatusOf(const UserQuestEpisode* record);
QuestEnums::ClearStatus StatusOf(const QuestRecords& records, int storyId);

// The story of the newest episode of the main story that is still to be won, or of its last one.
int LatestMainStory(const QuestRecords& records);
// The story after this one, also in the next series; null after the last.
const QuestStoryModel* NextStory(const QuestStoryModel& story);

// Why a quest cannot be played now.
enum class QuestRefusal { None, Over, LimitReached, Closed };
QuestRefusal RefusalOf(const QuestRecords& records, const QuestEpModel& episode, int playerLevel);
