// The rules for which quests are open, and the progress in them. Client and server use the same functions.
#pragma once
#include <memory>
#include <vector>

#include "game/master/quest_rows.h"
#include "game/player/user_quest_episode.h"

// A player's records: one for each episode that is in view.
using QuestRecords = std::vector<std::shared_ptr<UserQuestEpisode>>;
const UserQuestEpisode* RecordOf(const QuestRecords& records, int episodeId);  // null when there is none
bool IsCleared(const QuestRecords& records, int episodeId);

const QuestStoryModel& StoryOf(int episodeId);
const QuestSeriesModel& SeriesOf(int episodeId);
std::vector<const QuestEpModel*> EpisodesOf(int storyId);            // ordered by EpNum
QuestEnums::QuestPattern DefineQuestPatternFrom(int questSeriesId);  // by the first digit of the id
bool IsStoryOnly(const QuestEpModel& episode);                       // true for an episode without a battle

// Whether the series is open now, by its schedule and its day of the week.
bool IsOnSchedule(const QuestSeriesModel& series);
const QuestScheduleModel* RunningPeriod(int questSeriesId);  // null when it is closed now

// The wins in the current term, which count for the series' limit.
int ClearsInTerm(const UserQuestEpisode& record, const QuestSeriesModel& series);
int ClearsInTerm(const QuestRecords& records, const QuestSeriesModel& series);
bool IsClearLimitReached(const QuestRecords& records, const QuestSeriesModel& series);

// An episode comes into view when the one before it is won: in the main story across its series, elsewhere within a
// story.
bool IsInView(const QuestRecords& records, const QuestEpModel& episode);
// The episodes that were won and the next one, the newest first.
std::vector<const QuestEpModel*> PlayableEpisodes(const QuestRecords& records, int storyId);
// A story is open when its first episode is in view and the player's level is high enough. Those of events also need a
// win of the story before.
const QuestStoryModel* StoryBefore(const QuestStoryModel& story);  // null when there is none to be won first
bool IsStoryOpen(const QuestRecords& records, const QuestStoryModel& story, int playerLevel);

QuestEnums::ClearStatus StatusOf(const UserQuestEpisode* record);
QuestEnums::ClearStatus StatusOf(const QuestRecords& records, int storyId);

// The main story's newest story that can be played.
int LatestMainStory(const QuestRecords& records);
// The next story, which may belong to the next series. Null after the last one.
const QuestStoryModel* NextStory(const QuestStoryModel& story);

// Why a quest cannot be played now.
enum class QuestRefusal { None, Over, LimitReached, Closed };
QuestRefusal RefusalOf(const QuestRecords& records, const QuestEpModel& episode, int playerLevel);
