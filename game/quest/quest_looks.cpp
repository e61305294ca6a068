#include "game/quest/quest_looks.h"

#include <algorithm>

#include "engine/base/format.h"
#include "game/master/battle_rows.h"
#include "game/master/card_rows.h"
#include "game/player/credit_controller.h"
#include "game/quest/quest_rules.h"

using QuestEnums::ClearStatus;

namespace {
constexpr std::string_view Scenes = "scene/";
}

std::string LandscapeOf(const QuestSeriesModel& series) {
  const std::string& picture = series.RecommendImagePath;
  return picture.starts_with(Scenes) ? picture.substr(Scenes.size()) : Format("dusk/town/{0}", series.QuestSeriesId);
}

int HostOf(const QuestEpModel& episode) {
  int host = 0;
  for (const QuestBattleModel& wave : QuestBattleMap.Find(episode.QuestBattleId)) {
    if (const EnemyModel* enemy = EnemyMap.Find(wave.EnemyId)) host = enemy->CardAppearanceId;
  }
  return host;
}

int HostOf(const QuestStoryModel& story) {
  const auto episodes = EpisodesOf(story.QuestStoryId);
  return episodes.empty() ? 0 : HostOf(*episodes.back());
}

std::vector<int> CastOf(const QuestSeriesModel& series) {
  const CharacterCardModel* card = CharacterCardMap.Find(int(series.RecommendCardId));
  std::vector<int> cast;
  for (const QuestStoryModel& story : QuestStoryGroupedMap.Find(series.QuestSeriesId)) {
    const int host = HostOf(story);
    const bool leads = card && card->CharacterAppearanceId == host;
    if (host > 0 && !leads && std::ranges::count(cast, host) == 0) cast.push_back(host);
  }
  if (card) cast.resize(std::min<std::size_t>(cast.size(), 2));
  if (card) cast.push_back(card->CharacterAppearanceId);
  cast.resize(std::min<std::size_t>(cast.size(), 3));
  return cast;
}

std::string SceneAddress(const QuestSeriesModel& series) { return std::string(Scenes) + LandscapeOf(series); }

// Each story of a series shows another part of its landscape.
std::string StoryPicture(const QuestStoryModel& story) {
  constexpr std::string_view hours[] = {"night", "dusk", "mist", "dawn", "fire", "void", "snow"};
  constexpr std::string_view places[] = {"town", "shrine", "hills", "grove"};
  return Format("vista/{0}/{1}/{2}/{3}", hours[std::size_t(story.QuestStoryId) % std::size(hours)],
                places[std::size_t(story.StoryNum) % std::size(places)], story.QuestStoryId, HostOf(story));
}

std::string StoryLabel(const QuestStoryModel& story) {
  return Format("{0}{1}話", QuestSeriesMap.OrFirst(story.QuestSeriesId).QuestSeriesName, story.StoryNum);
}

std::string DifficultyText(QuestEnums::Difficulty difficulty) {
  constexpr const char* names[] = {"初級", "中級", "上級", "超級", "地獄級", "冥淵級"};
  const int at = int(difficulty) - 1;
  return at >= 0 && at < int(std::size(names)) ? names[at] : "";
}

std::string CreditLabel(int ownCredits) {
  const int count = App::Get<CreditController>().CreditsToStart(ownCredits);
  return count > 0 ? Format("×{0}", count) : "なし";
}

std::string DifficultyTag(QuestEnums::Difficulty difficulty) {
  return Format("ui/tag/grade/{0}", std::clamp(int(difficulty), 1, 5));
}

std::string MarkOf(ClearStatus status, bool isNew) {
  switch (status) {
    case ClearStatus::New:
      return isNew ? "quest/new" : "";
    case ClearStatus::InProgress:
      return "quest/playing";
    case ClearStatus::Cleared:
      return "quest/won";
    default:
      return "quest/complete";
  }
}
