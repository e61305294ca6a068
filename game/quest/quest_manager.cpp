#include "game/quest/quest_manager.h"

#include "game/core/collections.h"
#include "game/net/api_client.h"
#include "game/player/user_response.h"

UserQuestEpisode QuestManager::GetUserQuestEpisode(int episodeId) const {
  const auto episode = QuestEpisodes ? FindBy(*QuestEpisodes, &UserQuestEpisode::QuestEpId, episodeId) : nullptr;
  return episode ? *episode : UserQuestEpisode();
}

bool QuestManager::IsMissionCleared(int episodeId, int missionId) const {
  return FindBy(GetUserQuestEpisode(episodeId).ClearedMissions, &UserQuestMissionModel::QuestMissionId, missionId);
}

Task<> QuestManager::LoadUserData() { co_await SendNeeded(Call<UserResponse>{"quest", "getUserData"}); }

void QuestManager::Merge(const UserResponse& news) {
  if (news.Quests) ::Merge(QuestEpisodes, *news.Quests, &UserQuestEpisode::QuestEpId);
}
