#include "game/quest/quest_rules.h"

#include <algorithm>

#include "game/core/collections.h"
#include "game/core/display_texts.h"
#include "game/core/term.h"

using QuestEnums::Category;
using QuestEnums::ClearStatus;

namespace {

constexpr std::size_t MissionsInEpisode = 3;

std::vector<const QuestStoryModel*> StoriesOf(int seriesId) {
  std::vector<const QuestStoryModel*> stories;
  for (const QuestStoryModel& story : QuestStoryGroupedMap.Find(seriesId)) stories.push_back(&story);
  std::ranges::stable_sort(stories, {}, &QuestStoryModel::StoryNum);
  return stories;
}

// All stories of the main series in their order.
std::vector<const QuestStoryModel*> MainStories() {
  std::vector<const QuestSeriesModel*> series;
  for (const QuestSeriesModel& one : QuestSeriesMap) {
    if (one.QuestCategory == Category::MainStory) series.push_back(&one);
  }
  std::ranges::sort(series, {}, &QuestSeriesModel::QuestSeriesId);
  std::vector<const QuestStoryModel*> all;
  for (const QuestSeriesModel* one : series) std::ranges::copy(StoriesOf(one->QuestSeriesId), std::back_inserter(all));
  return all;
}

// The previous (-1) or the next (1) element; null when there is none.
template <class Row>
const Row* Beside(const std::vector<const Row*>& rows, const Row& row, int way) {
  const auto at = std::ranges::find(rows, &row) - rows.begin() + way;
  return at >= 0 && at < std::ssize(rows) ? rows[std::size_t(at)] : nullptr;
}

bool IsWon(const QuestRecords& records, const QuestStoryModel& story) {
  return std::ranges::all_of(EpisodesOf(story.QuestStoryId),
                             [&](const QuestEpModel* episode) { return IsCleared(records, episode->QuestEpId); });
}

bool OpensInTurn(Category category) {
  return category == Category::Event_Descendent || category == Category::Event_Medal ||
         category == Category::Event_Challenge;
}

}  // namespace

const UserQuestEpisode* RecordOf(const QuestRecords& records, int episodeId) {
  return FindBy(records, &UserQuestEpisode::QuestEpId, episodeId).get();
}

bool IsCleared(const QuestRecords& records, int episodeId) {
  const UserQuestEpisode* record = RecordOf(records, episodeId);
  return record && record->ClearCount > 0;
}

const QuestStoryModel& StoryOf(int episodeId) {
  return QuestStoryMap.OrFirst(QuestEpisodeMap.OrFirst(episodeId).QuestStoryId);
}

const QuestSeriesModel& SeriesOf(int episodeId) { return QuestSeriesMap.OrFirst(StoryOf(episodeId).QuestSeriesId); }

std::vector<const QuestEpModel*> EpisodesOf(int storyId) {
  std::vector<const QuestEpModel*> episodes;
  for (const QuestEpModel& episode : QuestEpisodesOfStory.Find(storyId)) episodes.push_back(&episode);
  std::ranges::stable_sort(episodes, {}, &QuestEpModel::EpNum);
  return episodes;
}

QuestEnums::QuestPattern DefineQuestPatternFrom(int questSeriesId) {
  if (questSeriesId < 0) return QuestEnums::QuestPattern::None;
  while (questSeriesId >= 10) questSeriesId /= 10;
  return QuestEnums::QuestPattern(questSeriesId);
}

bool IsStoryOnly(const QuestEpModel& episode) {
  return std::ranges::none_of(QuestBattleMap.Find(episode.QuestBattleId),
                              [](const QuestBattleModel& wave) { return wave.EnemyId > 0; });
}

const QuestScheduleModel* RunningPeriod(int questSeriesId) {
  for (const QuestScheduleModel& period : QuestScheduleMap.Find(questSeriesId)) {
    if (IsLive(period)) return &period;
  }
  return nullptr;
}

bool IsOnSchedule(const QuestSeriesModel& series) {
  if (!RunningPeriod(series.QuestSeriesId)) return false;
  // Weekday quests are closed on Saturday and Sunday.
  if (series.Dow == TimeEnums::DOW::WEEKDAY) return !CheckDowCorrect(TimeEnums::DOW::WEEKEND);
  return int(series.Dow) < 1 || CheckDowCorrect(series.Dow);
}

int ClearsInTerm(const UserQuestEpisode& record, const QuestSeriesModel& series) {
  if (record.ClearCount == 0 || record.UpdateDate.empty() || series.ClearLimit < 0) return record.ClearCount;
  return IsInTerm(series.ClearLimitDuration, record.UpdateDate) ? record.ClearCount : 0;
}

int ClearsInTerm(const QuestRecords& records, const QuestSeriesModel& series) {
  return Sum(records, [&](const auto& record) {
    return SeriesOf(record->QuestEpId).QuestSeriesId == series.QuestSeriesId ? ClearsInTerm(*record, series) : 0;
  });
}

bool IsClearLimitReached(const QuestRecords& records, const QuestSeriesModel& series) {
  return series.ClearLimit > 0 && ClearsInTerm(records, series) >= series.ClearLimit;
}

bool IsInView(const QuestRecords& records, const QuestEpModel& episode) {
  const QuestStoryModel* story = QuestStoryMap.Find(episode.QuestStoryId);
  const QuestSeriesModel* series = story ? QuestSeriesMap.Find(story->QuestSeriesId) : nullptr;
  if (!series || series->QuestCategory == Category::LimitBreak) return false;
  if (const QuestEpModel* before = Beside(EpisodesOf(episode.QuestStoryId), episode, -1))
    return IsCleared(records, before->QuestEpId);
  if (series->QuestCategory != Category::MainStory) return true;
  const QuestStoryModel* last = Beside(MainStories(), *story, -1);
  return !last || IsWon(records, *last);
}

std::vector<const QuestEpModel*> PlayableEpisodes(const QuestRecords& records, int storyId) {
  std::vector<const QuestEpModel*> playable;
  bool hasNext = false;
  for (const QuestEpModel* episode : EpisodesOf(storyId)) {
    const UserQuestEpisode* record = RecordOf(records, episode->QuestEpId);
    if (!record || (record->ClearCount == 0 && std::exchange(hasNext, true))) continue;
    playable.push_back(episode);
  }
  std::ranges::reverse(playable);
  return playable;
}

const QuestStoryModel* StoryBefore(const QuestStoryModel& story) {
  const bool inTurn = OpensInTurn(QuestSeriesMap.OrFirst(story.QuestSeriesId).QuestCategory);
  return inTurn ? Beside(StoriesOf(story.QuestSeriesId), story, -1) : nullptr;
}

bool IsStoryOpen(const QuestRecords& records, const QuestStoryModel& story, int playerLevel) {
  if (playerLevel < story.PlayerLevelForStory || PlayableEpisodes(records, story.QuestStoryId).empty()) return false;
  const QuestStoryModel* before = StoryBefore(story);
  return !before || IsWon(records, *before);
}

ClearStatus StatusOf(const UserQuestEpisode* record) {
  if (!record) return ClearStatus::New;
  if (record->ClearedMissions.size() == MissionsInEpisode) return ClearStatus::Completed;
  if (record->ClearCount > 0) return ClearStatus::Cleared;
  return record->PlayCount > 0 ? ClearStatus::InProgress : ClearStatus::New;
}

ClearStatus StatusOf(const QuestRecords& records, int storyId) {
  const auto episodes = EpisodesOf(storyId);
  std::size_t cleared = 0, missions = 0;
  for (const QuestEpModel* episode : episodes) {
    const UserQuestEpisode* record = RecordOf(records, episode->QuestEpId);
    if (!record) continue;
    cleared += record->ClearCount > 0;
    missions += record->ClearedMissions.size();
  }
  if (cleared == 0) return ClearStatus::New;
  if (cleared < episodes.size()) return ClearStatus::InProgress;
  return missions / MissionsInEpisode < cleared ? ClearStatus::Cleared : ClearStatus::Completed;
}

int LatestMainStory(const QuestRecords& records) {
  const auto stories = MainStories();
  int latest = stories.empty() ? 0 : stories.front()->QuestStoryId;
  for (const QuestStoryModel* story : stories) {
    if (PlayableEpisodes(records, story->QuestStoryId).empty()) break;
    latest = story->QuestStoryId;
  }
  return latest;
}

const QuestStoryModel* NextStory(const QuestStoryModel& story) {
  const bool isMain = QuestSeriesMap.OrFirst(story.QuestSeriesId).QuestCategory == Category::MainStory;
  return Beside(isMain ? MainStories() : StoriesOf(story.QuestSeriesId), story, 1);
}

QuestRefusal RefusalOf(const QuestRecords& records, const QuestEpModel& episode, int playerLevel) {
  const QuestStoryModel& story = StoryOf(episode.QuestEpId);
  const QuestSeriesModel& series = QuestSeriesMap.OrFirst(story.QuestSeriesId);
  if (!IsOnSchedule(series)) return QuestRefusal::Over;
  if (IsClearLimitReached(records, series)) return QuestRefusal::LimitReached;
  const auto playable = PlayableEpisodes(records, episode.QuestStoryId);
  const bool isOpen = std::ranges::count(playable, &episode) > 0 && IsStoryOpen(records, story, playerLevel);
  return isOpen ? QuestRefusal::None : QuestRefusal::Closed;
}
