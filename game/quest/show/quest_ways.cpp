#include "game/quest/show/quest_ways.h"

#include "game/character/card_screens.h"
#include "game/core/scene_names.h"
#include "game/core/upward.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/guild/guild_screen.h"
#include "game/player/show/credit_add_popup.h"
#include "game/quest/quest_manager.h"
#include "game/quest/quest_screens.h"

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

// Battles for a limit break belong to no event.
Task<bool> AssertQuestEpisodeValidation(int episodeId, QuestEnums::QuestBattleType type) {
  if (type != QuestEnums::QuestBattleType::Quest) co_return true;
  co_return co_await Assert(&SeriesOf(episodeId));
}

}  // namespace

void GoToFormation(int episodeId) { Go(SceneNames::QuestFormation({.EpisodeId = episodeId})); }

void ReturnFromQuest(int episodeId, bool won, const std::optional<LimitBreakContext>& limitBreak) {
  if (limitBreak && limitBreak->IsForMate()) return ReturnTo(SceneNames::Guild({.Helps = !won}));
  if (limitBreak)
    return ReturnTo(SceneNames::CharacterStrength({.Card = limitBreak->FortifyCharacterCd, .Breaks = true}));
  const QuestSeriesModel& series = SeriesOf(episodeId);
  switch (series.QuestCategory) {
    case QuestEnums::Category::MainStory:
      return ReturnTo(SceneNames::QuestEpisode({.Story = StoryOf(episodeId).QuestStoryId, .Won = won ? episodeId : 0}));
    case QuestEnums::Category::FreeQuest:
      return ReturnTo(SceneNames::MiscQuests({.Series = series.QuestSeriesId}));
    default:
      return ReturnTo(SceneNames::EventQuest({.Series = series.QuestSeriesId}));
  }
}

Task<bool> AssertQuestValidation(int storyId) {
  return Assert(&QuestSeriesMap.OrFirst(QuestStoryMap.OrFirst(storyId).QuestSeriesId));
}

// Checks the quest twice, since an event may end while the player is asked.
Task<bool> AgreeToBattle(int episodeId, QuestEnums::QuestBattleType type) {
  if (!co_await AssertQuestEpisodeValidation(episodeId, type)) co_return false;
  if (!co_await AgreeToCredits(QuestEpisodeMap.OrFirst(episodeId).CreditCount)) co_return false;
  co_return co_await AssertQuestEpisodeValidation(episodeId, type);
}
