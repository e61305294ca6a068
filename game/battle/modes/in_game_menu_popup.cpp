#include "game/battle/modes/in_game_menu_popup.h"

#include <algorithm>

#include "game/battle/data/quest_missions.h"
#include "game/quest/quest_manager.h"

namespace {

bool IsCleared(int episodeId, int missionId) {
  for (const auto& progress :
       App::Get<QuestManager>().QuestEpisodes.value_or(std::vector<std::shared_ptr<UserQuestEpisode>>())) {
    if (progress->QuestEpId == episodeId)
      return std::ranges::count(progress->ClearedMissions, missionId, &UserQuestMissionModel::QuestMissionId) > 0;
  }
  return false;
}

}  // namespace

void InGameMenuPopup::Created() {
  PopupWindowBase::Created();
  retireButton.OnClick([this] { Reply(true); });
}

void InGameMenuPopup::Fill(int episodeId) {
  const QuestEpModel& row = QuestEpisodeMap.OrFirst(episodeId);
  const QuestStoryModel& told = QuestStoryMap.OrFirst(row.QuestStoryId);
  const QuestSeriesModel& from = QuestSeriesMap.OrFirst(told.QuestSeriesId);
  series.Set(Format("【{0} {1}話】", from.QuestSeriesName, told.StoryNum));
  story.Set(told.StoryName);
  episode.Set(Format("EPISODE {0}", row.EpNum));
  const auto& all = MissionsOf(episodeId);
  for (std::size_t i = 0; i < missions.size() && i < all.size(); ++i)
    missions[i].Fill(*all[i], IsCleared(episodeId, all[i]->MissionMainId));
}
