#include "game/battle/modes/in_game_menu_popup.h"

#include "game/master/quest_rows.h"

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
}
