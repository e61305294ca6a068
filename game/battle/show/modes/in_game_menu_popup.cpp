#include "game/battle/show/modes/in_game_menu_popup.h"

#include "game/battle/data/quest_missions.h"
#include "game/gui/dialogs.h"
#include "game/gui/popup_samples.h"
#include "game/player/user_manager.h"
#include "game/quest/quest_manager.h"

Task<bool> ConfirmRetiring() { co_return co_await Ask("バトル中", "降参しますか？", "降参", "キャンセル"); }

void InGameMenuPopup::Created() {
  Options.KeepsDisplay = true;
  retireButton.OnClick([this] { return Retire(); });
}

// When the player cancels, the menu stays open.
Task<> InGameMenuPopup::Retire() {
  if (co_await ConfirmRetiring()) Reply(true);
}

void InGameMenuPopup::Fill(int episodeId) {
  retireButton.Show(App::Get<UserManager>().GetUser().IsFinishedTutorial());  // not during the tutorial
  const QuestEpModel& row = QuestEpisodeMap.OrFirst(episodeId);
  const QuestStoryModel& told = QuestStoryMap.OrFirst(row.QuestStoryId);
  const QuestSeriesModel& from = QuestSeriesMap.OrFirst(told.QuestSeriesId);
  series.Set(Format("【{0} {1}話】", from.QuestSeriesName, told.StoryNum));
  story.Set(told.StoryName);
  episode.Set(Format("EPISODE {0}", row.EpNum));
  const auto all = MissionsOf(episodeId);
  const auto texts = MissionTexts(episodeId);
  for (std::size_t i = 0; i < missions.size() && i < all.size(); ++i)
    missions[i].Fill(texts[i], App::Get<QuestManager>().IsMissionCleared(episodeId, all[i]->MissionMainId));
}

extern constexpr PopupSamples InGameMenuSamples = {PlayerSample<InGameMenuPopup, 1001>};
