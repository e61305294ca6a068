#include "game/quest/quest_ways.h"

#include "game/core/upward.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/guild/guild_offers.h"
#include "game/quest/quest_manager.h"

using QuestEnums::QuestPattern;

namespace {

Task<bool> Assert(const QuestSeriesModel* series) {
  auto& quests = App::Get<QuestManager>();
  if (!IsOnSchedule(*series)) {
    co_await Tell("イベント終了", "このイベントは終了しているので参加できません。");
    co_await Busy(quests.GetUserDataOnDemand());
    co_return false;
  }
  if (IsClearLimitReached(quests.Records(), *series)) {
    co_await Tell("クリア回数制限エラー", "クエストのクリア回数は制限を超えてます。");
    co_return false;
  }
  co_return true;
}

}  // namespace

void GoToFormation(int episodeId) {
  FormationFor.Set({.EpisodeId = episodeId});
  Go(SceneNames::QuestFormation);
}

void ReturnFromQuest(int episodeId, bool won, const std::optional<LimitBreakContext>& limitBreak) {
  if (limitBreak && limitBreak->IsForMate()) {
    if (!won) FromGuildSupport.Set(true);
    return ReturnTo(SceneNames::Guild);
  }
  if (limitBreak) {
    FromLimitBreakBattle.Set(limitBreak->FortifyCharacterCd);
    return ReturnTo(SceneNames::CharacterStrength);
  }
  const QuestSeriesModel& series = SeriesOf(episodeId);
  switch (series.QuestCategory) {
    case QuestEnums::Category::MainStory:
      QuestStoryToEpisode.Set(StoryOf(episodeId).QuestStoryId);
      if (won) InGameResultToEpisode.Set(episodeId);
      return ReturnTo(SceneNames::QuestEpisode);
    case QuestEnums::Category::FreeQuest:
      QuestPatterns.Set({QuestPattern::Free});
      TransitionFreeSeries.Set(series.QuestSeriesId);
      return ReturnTo(SceneNames::MiscQuests);
    default:
      QuestPatterns.Set({QuestPattern::Event, QuestPattern::Descendent, QuestPattern::Challenge});
      TransitionEventSeries.Set(series.QuestSeriesId);
      return ReturnTo(SceneNames::EventQuest);
  }
}

Task<bool> AssertQuestValidation(int storyId) {
  return Assert(&QuestSeriesMap.OrFirst(QuestStoryMap.OrFirst(storyId).QuestSeriesId));
}

Task<bool> AssertQuestEpisodeValidation(int episodeId, QuestEnums::QuestBattleType type) {
  if (type != QuestEnums::QuestBattleType::Quest) co_return true;
  co_return co_await Assert(&SeriesOf(episodeId));
}
