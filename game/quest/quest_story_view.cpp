#include "game/quest/quest_story_view.h"

#include "game/battle/data/battle_manager.h"
#include "game/battle/data/quest_missions.h"
#include "game/core/upward.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/master/battle_rows.h"
#include "game/master/picture_addresses.h"
#include "game/player/user_manager.h"
#include "game/quest/quest_manager.h"
#include "game/quest/quest_rules.h"

void QuestEpisodeCell::Fill(const QuestEpModel& episode) {
  const auto& quests = App::Get<QuestManager>();
  const QuestStoryModel& told = QuestStoryMap.OrFirst(episode.QuestStoryId);
  story.Set(Format("【{0} {1}話】", QuestSeriesMap.OrFirst(told.QuestSeriesId).QuestSeriesName, told.StoryNum));
  title.Set(Format("{0}  EPISODE {1}", told.StoryName, episode.EpNum));
  credits.Set(Format("クレジット {0}", episode.CreditCount));
  const auto all = QuestBattleMap.OrFirst(episode.QuestBattleId);
  waves.Set(Format("WAVE {0}", all.size()));
  if (!all.empty()) {
    const EnemyModel& last = EnemyMap.OrFirst(all[all.size() - 1].EnemyId);
    enemy.Load(GetCharacterIconAddress(last.CardAppearanceId, CharacterEnums::Rarity::N));
  }
  const auto missions = MissionsOf(episode.QuestEpId);
  for (std::size_t i = 0; i < stars.size() && i < missions.size(); ++i) {
    const bool isCleared = quests.IsMissionCleared(episode.QuestEpId, missions[i]->MissionMainId);
    stars[i].Load(isCleared ? "ui/star/on" : "ui/star/off");
  }
  cleared.Show(quests.GetUserQuestEpisode(episode.QuestEpId).ClearCount > 0);
}

Task<> QuestStoryView::Initialize() {
  list.Show(MainStoryEpisodes(), [this](QuestEpisodeCell& cell, const QuestEpModel* episode) {
    cell.Fill(*episode);
    const auto& info = App::Get<UserManager>().GetUser().Info;
    const bool isOpen = IsEpisodeOpen(*episode, info ? info->Level() : 1, [](int id) {
      return App::Get<QuestManager>().GetUserQuestEpisode(id).ClearCount > 0;
    });
    cell.startButton.Enable(isOpen);
    cell.startButton.SetText(isOpen ? "出撃" : "未解放");
    cell.startButton.OnClick([this, id = episode->QuestEpId] { return Start(id); });
  });
  co_return;
}

Task<> QuestStoryView::Start(int episodeId) {
  const auto& decks = App::Get<UserManager>().GetUser().Decks;
  if (decks.empty()) co_return co_await Tell("出撃", "チームがありません。");
  if (co_await Busy(App::Get<BattleManager>().StartBattle(episodeId, decks.front()))) Go(SceneNames::InGame);
}
