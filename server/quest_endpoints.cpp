// Quests: the player's progress, the most successful cards, and the rewards of the challenge road.
#include <algorithm>

#include "game/core/collections.h"
#include "game/master/battle_rows.h"
#include "game/quest/quest_responses.h"
#include "game/quest/quest_rules.h"
#include "server/endpoints.h"
#include "server/quests.h"
#include "server/residents.h"

namespace {

constexpr std::size_t RankedCards = 10;

// How often a card was in a winning team.
struct StoryWinner {
  RECORD((int, CardId, "card"), (int, Wins, "wins"))
};
struct StoryWinners {
  RECORD((std::vector<StoryWinner>, Cards, "cards"))
};
constexpr Kind<StoryWinners> Winners{"winners"};

void CountCard(std::vector<StoryWinner>& cards, int id) {
  StoryWinner* known = FindBy(cards, &StoryWinner::CardId, id);
  if (!known) known = &cards.emplace_back(StoryWinner{.CardId = id});
  ++known->Wins;
}

int HardestOf(const QuestStoryModel& story) {
  int level = 0;
  for (const QuestEpModel* episode : EpisodesOf(story.QuestStoryId)) {
    for (const QuestBattleModel& wave : QuestBattleMap.Find(episode->QuestBattleId))
      level = std::max(level, EnemyMap.OrFirst(wave.EnemyId).EnemyLevel);
  }
  return level;
}

// Counts each resident who is strong enough for the story as one win.
std::vector<StoryWinner> WinnersOf(World& world, const QuestStoryModel& story) {
  const auto players = world.Read(Winners, std::to_string(story.QuestStoryId));
  auto cards = players ? players->Cards : std::vector<StoryWinner>();
  const int level = HardestOf(story);
  for (const auto& one : world.All(Accounts)) {
    if (!IsResident(*one) || one->Characters.empty() || one->Characters.front()->Level < level) continue;
    for (const auto& card : one->Characters) CountCard(cards, card->CharacterCardId);
  }
  return cards;
}

UserResponse ListQuests(CallContext& context) {
  OpenEpisodes(context.Player);
  UserResponse answer;
  answer.Quests = Diff<UserQuestEpisode>{.Updated = context.Player.Quests};
  return answer;
}

QuestRankingModel RankCards(CallContext& context) {
  const QuestStoryModel* story = QuestStoryMap.Find(context.Int("quest_story_id"));
  if (!story || QuestSeriesMap.OrFirst(story->QuestSeriesId).QuestCategory == QuestEnums::Category::MainStory)
    return context.Refuse(Status::QuestRankingNotExisted);
  QuestRankingModel answer;
  auto cards = WinnersOf(context.World, *story);
  std::ranges::stable_sort(cards, std::greater(), &StoryWinner::Wins);
  for (const StoryWinner& card : cards) {
    if (answer.QuestRankingSets.size() == RankedCards) break;
    answer.QuestRankingSets.push_back({card.CardId, int(answer.QuestRankingSets.size()) + 1});
  }
  return answer;
}

UserAchievementRewardModel ListReachRewards(CallContext& context) {
  UserAchievementRewardModel answer;
  bool hasNext = false;
  for (const QuestStoryModel& story : QuestStoryMap) {
    const QuestSeriesModel& series = QuestSeriesMap.OrFirst(story.QuestSeriesId);
    const auto episodes = EpisodesOf(story.QuestStoryId);
    if (series.QuestCategory != QuestEnums::Category::Event_Challenge || episodes.empty()) continue;
    const bool isReceived = IsCleared(context.Player.Quests, episodes.back()->QuestEpId);
    const bool isNext = !isReceived && !std::exchange(hasNext, hasNext || !isReceived);
    answer.AchievementRewardModels.push_back({.StoryName = story.StoryName,
                                              .Achievements = ReachRewardsOf(story.QuestStoryId),
                                              .isReceived = isReceived,
                                              .isNextReward = isNext});
  }
  return answer;
}

// Removes missions that the episode no longer has. Completeness is judged by the number of cleared missions, so old
// ones would count.
void ForgetOldMissions(UserQuestEpisode& record) {
  const QuestMissionModel& asked = QuestMissionMap.OrFirst(QuestEpisodeMap.OrFirst(record.QuestEpId).QuestMissionId);
  std::erase_if(record.ClearedMissions, [&](const UserQuestMissionModel& one) {
    const int id = one.QuestMissionId;
    return id != asked.MissionId1 && id != asked.MissionId2 && id != asked.MissionId3;
  });
}

}  // namespace

std::vector<std::shared_ptr<UserQuestEpisode>> OpenEpisodes(Account& player) {
  for (const auto& record : player.Quests) ForgetOldMissions(*record);
  std::vector<std::shared_ptr<UserQuestEpisode>> opened;
  for (const QuestEpModel& episode : QuestEpisodeMap) {
    if (RecordOf(player.Quests, episode.QuestEpId) || !IsInView(player.Quests, episode)) continue;
    opened.push_back(std::make_shared<UserQuestEpisode>(UserQuestEpisode{.QuestEpId = episode.QuestEpId}));
  }
  std::ranges::copy(opened, std::back_inserter(player.Quests));
  return opened;
}

std::vector<ContentContextModel> ReachRewardsOf(int storyId) {
  std::vector<ContentContextModel> rewards;
  const auto episodes = EpisodesOf(storyId);
  if (episodes.empty()) return rewards;
  for (const QuestClearRewardGroupModel& row : QuestClearRewardMap.Find(episodes.back()->QuestClearRewardGroupId)) {
    if (row.QuestClearRewardLotteryScaleFactor == 0) rewards.push_back({row.ContentType, row.ContentId, row.Amount});
  }
  return rewards;
}

void CountWinners(World& world, int episodeId, const std::vector<int>& cardIds) {
  const auto winners = world.EditOrAdd(Winners, std::to_string(StoryOf(episodeId).QuestStoryId));
  for (const int id : cardIds) CountCard(winners->Cards, id);
}

void AddQuestEndpoints(Endpoints& endpoints) {
  endpoints["quest/getUserData"] = Answers<ListQuests>();
  endpoints["quest/fetchQuestRanking"] = Answers<RankCards>();
  endpoints["quest/fetchAchievementRewards"] = Answers<ListReachRewards>();
}
