#include "game/quest/quest_manager.h"

#include "game/core/collections.h"
#include "game/net/api_client.h"
#include "game/player/user_response.h"
#include "game/quest/quest_errors.h"

namespace {
constexpr Call<UserResponse> GetUserData{"quest", "getUserData"};
constexpr Call<QuestRankingModel> GetRanking{"quest", "fetchQuestRanking", QuestErrors};
constexpr Call<UserAchievementRewardModel> GetAchievementRewards{"quest", "fetchAchievementRewards", QuestErrors};
constexpr Call<QuestLimitBreakQuestsResponse> GetLimitBreakQuests{"quest", "fetchLimitBreakQuests", QuestErrors};
}  // namespace

const QuestRecords& QuestManager::Records() const {
  static const QuestRecords none;
  return QuestEpisodes ? *QuestEpisodes : none;
}

UserQuestEpisode QuestManager::GetUserQuestEpisode(int episodeId) const {
  const UserQuestEpisode* episode = RecordOf(Records(), episodeId);
  return episode ? *episode : UserQuestEpisode();
}

bool QuestManager::IsMissionCleared(int episodeId, int missionId) const {
  return FindBy(GetUserQuestEpisode(episodeId).ClearedMissions, &UserQuestMissionModel::QuestMissionId, missionId);
}

Task<> QuestManager::LoadUserData(Caller by) { co_await SendNeeded(GetUserData.From(by)); }

Task<> QuestManager::GetUserDataOnDemand() {
  co_await Send(GetUserData);
  OnQuestUpdated.Raise();
}

Task<std::optional<QuestRankingModel>> QuestManager::FetchQuestRanking(int storyId) {
  const auto answer = co_await Send(GetRanking, {{"quest_story_id", storyId}});
  co_return answer ? std::optional<QuestRankingModel>(*answer) : std::nullopt;
}

Task<std::optional<UserAchievementRewardModel>> QuestManager::FetchAchievementRewards() {
  const auto answer = co_await Send(GetAchievementRewards);
  co_return answer ? std::optional<UserAchievementRewardModel>(*answer) : std::nullopt;
}

Task<std::optional<QuestLimitBreakQuestsResponse>> QuestManager::FetchLimitBreakQuests(Caller by) {
  const auto answer = co_await Send(GetLimitBreakQuests.From(by));
  co_return answer ? std::optional<QuestLimitBreakQuestsResponse>(*answer) : std::nullopt;
}

void QuestManager::Merge(const UserResponse& news) {
  if (news.Quests) ::Merge(QuestEpisodes, *news.Quests, &UserQuestEpisode::QuestEpId);
}
