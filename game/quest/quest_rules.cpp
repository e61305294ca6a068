#include "game/quest/quest_rules.h"

#include <algorithm>

std::vector<const QuestEpModel*> MainStoryEpisodes() {
  std::vector<const QuestEpModel*> episodes;
  for (const QuestEpModel& episode : QuestEpisodeMap) {
    const QuestStoryModel* story = QuestStoryMap.Find(episode.QuestStoryId);
    const QuestSeriesModel* series = story ? QuestSeriesMap.Find(story->QuestSeriesId) : nullptr;
    if (series && series->QuestCategory == QuestEnums::Category::MainStory) episodes.push_back(&episode);
  }
  std::ranges::stable_sort(episodes, {}, [](const QuestEpModel* episode) {
    const QuestStoryModel& story = QuestStoryMap.OrFirst(episode->QuestStoryId);
    return std::tuple(story.QuestSeriesId, story.StoryNum, episode->EpNum);
  });
  return episodes;
}

bool IsEpisodeOpen(const QuestEpModel& episode, int playerLevel, const std::function<bool(int)>& isCleared) {
  if (playerLevel < QuestStoryMap.OrFirst(episode.QuestStoryId).PlayerLevelForStory) return false;
  const auto episodes = MainStoryEpisodes();
  const auto at = std::ranges::find(episodes, episode.QuestEpId, &QuestEpModel::QuestEpId);
  return at == episodes.end() || at == episodes.begin() || isCleared((*(at - 1))->QuestEpId);
}
