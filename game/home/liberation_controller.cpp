#include "game/home/liberation_controller.h"

#include <algorithm>

#include "engine/base/format.h"
#include "engine/scene/input_guards.h"
#include "game/collection/exchange_rules.h"
#include "game/core/preference.h"
#include "game/gui/dialogs.h"
#include "game/gui/notify_tween.h"
#include "game/gui/ui_effect_manager.h"
#include "game/master/consts.h"
#include "game/master/player_rows.h"
#include "game/master/queries.h"
#include "game/master/quest_rows.h"
#include "game/player/user_manager.h"
#include "game/pvp/league_rules.h"
#include "game/quest/quest_manager.h"
#include "game/rewards/mission_manager.h"
#include "game/shop/shop_rules.h"

namespace {

using QuestEnums::Category;

// The id of the last thing that the player was told of, on this device.
Preference<int> Told(std::string what) { return Preference<int>(std::move(what)); }

bool IsStoryCleared(int storyId) {
  const QuestRecords& records = App::Get<QuestManager>().Records();
  return std::ranges::all_of(EpisodesOf(storyId), [&](const auto* one) { return IsCleared(records, one->QuestEpId); });
}

bool IsGuildFeatureLiberated() {
  return IsStoryCleared(ConstOr("guild_function_release_quest", 0)) &&
         App::Get<UserManager>().GetUser().Level() >= ConstOr("guild_function_release_level", 0);
}

// The main stories are won in order, so one number is enough. Each event has its own.
std::string DefineQuestKeyBy(Category category, int seriesId) {
  return category == Category::MainStory ? "LiberationMainQuestKey"
                                         : "LiberationEventQuestKey" + std::to_string(seriesId);
}

}  // namespace

Task<> LiberationController::TellAtHome() {
  struct Feature {
    const char *Key, *Name;
    bool IsOpen, IsLeague = true;
  };
  const auto opens = [](MiscEnums::LeagueType league) {
    return IsReleased(league) && CanLeagueLiberate(league == MiscEnums::LeagueType::SLeague);
  };
  const Feature features[] = {
      {"LiberationLeagueAKey", "蒼穹闘技祭Aリーグ", opens(MiscEnums::LeagueType::ALeague)},
      {"LiberationLeagueSKey", "蒼穹闘技祭Sリーグ", opens(MiscEnums::LeagueType::SLeague)},
      {"LiberationGuildKey", "同盟機能", IsGuildFeatureLiberated() && CanGuildLiberate(), false}};
  std::string names;
  bool hasLeague = false;
  for (const Feature& one : features) {
    if (!one.IsOpen || Told(one.Key).Get() > 0) continue;
    Told(one.Key).Set(1);
    names += "\n" + std::string(one.Name);
    hasLeague |= one.IsLeague;
  }
  if (names.empty()) co_return;
  {
    const InputBlock block;
    co_await App::Get<UIEffectManager>().Play(UIEffects::FeaturesLiberation);
  }
  co_await Tell("機能解放", "以下の機能が解放されました。" + names, "OK");
  if (hasLeague) co_await Notify("蒼穹闘技祭ミッションと交換所が追加されました");
}

Task<> LiberationController::TellAfterQuest(int episodeId, int levelsGained) {
  const QuestEpModel* episode = QuestEpisodeMap.Find(episodeId);
  const int story = episode && IsStoryCleared(episode->QuestStoryId) ? episode->QuestStoryId : 0;
  if (story > 0) co_await RunTrainingToast(story);
  co_await RunShopToast();
  if (story > 0) {
    co_await RunQuestStoryToast(story);
    co_await RunMissionToast(story);
  }
  co_await RunDeckLinkToast(levelsGained);
}

Task<> LiberationController::RunDeckLinkToast(int levelsGained) {
  const int level = App::Get<UserManager>().GetUser().Level();
  if (GetUnlockedDeckLinkCount(level - levelsGained) != GetUnlockedDeckLinkCount(level))
    co_await Notify("リンク枠が拡張されました");
}

Task<> LiberationController::RunTrainingToast(int storyId) {
  const auto told = Told("LiberationTrainingAreaId");
  const TrainingModel* opened = nullptr;
  for (const TrainingModel& place : TrainingMasters) {
    if (place.OpenQuest == storyId) opened = &place;
  }
  if (!opened || told.Get() >= opened->TrainingAreaId) co_return;
  told.Set(opened->TrainingAreaId);
  co_await Notify(Format("修行エリア「{0}」が解放されました。", opened->TrainingAreaName));
}

Task<> LiberationController::RunShopToast() {
  const auto told = Told("LiberationShopKey");
  const int level = App::Get<UserManager>().GetUser().Level();
  if (GetLiberatedMdShops(level, told.Get()).empty()) co_return;
  told.Set(level);
  co_await Notify("ショップに商品が追加されました。");
}

Task<> LiberationController::RunQuestStoryToast(int storyId) {
  const QuestStoryModel& story = QuestStoryMap.OrFirst(storyId);
  const Category category = QuestSeriesMap.OrFirst(story.QuestSeriesId).QuestCategory;
  const auto told = Told(DefineQuestKeyBy(category, story.QuestSeriesId));
  const QuestStoryModel* next = NextStory(story);
  const bool wasClosed = next && (category == Category::MainStory || StoryBefore(*next));  // free quests never are
  if (!wasClosed || told.Get() >= storyId || App::Get<UserManager>().GetUser().Level() < next->PlayerLevelForStory)
    co_return;
  told.Set(storyId);
  co_await Notify(category == Category::MainStory ? Format("メインストーリー{0}話が解放されました。", next->StoryNum)
                                                  : Format("{0}が解放されました。", next->StoryName));
}

Task<> LiberationController::RunMissionToast(int storyId) {
  const auto told = Told("LiberationMissionKey");
  if (told.Get() >= storyId) co_return;
  const auto groups = GetLiberatedMissionModels(storyId);
  if (!groups.empty()) told.Set(storyId);
  for (const MissionGroupModel* group : groups) co_await Notify(Format("{0}が追加されました。", group->MissionName));
}

Task<> LiberationController::TellAfterLeague(int leagueRankId) {
  const auto told = Told("LiberationPvpRankKey");
  const auto shops = GetLiberatedMExchangeShopsBy(leagueRankId, told.Get());
  if (!shops.empty()) told.Set(leagueRankId);
  for (const ExchangeShopModel* shop : shops)
    co_await Notify(Format("{0}にアイテムが追加されました。", shop->ExchangeShopName));
}
