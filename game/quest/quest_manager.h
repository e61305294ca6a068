// The player's quest records, and the calls for quests.
#pragma once
#include "game/core/diff.h"
#include "game/core/feature_manager.h"
#include "game/quest/quest_responses.h"
#include "game/quest/quest_rules.h"

class QuestManager : public FeatureManager {
 public:
  LoadedList<UserQuestEpisode> QuestEpisodes;

  const QuestRecords& Records() const;
  UserQuestEpisode GetUserQuestEpisode(int episodeId) const;  // empty for an episode that was never played
  bool IsMissionCleared(int episodeId, int missionId) const;

  Signal<> OnQuestUpdated;       // after GetUserDataOnDemand
  Task<> GetUserDataOnDemand();  // loads the records again

  // Null after a failure that the player has read.
  Task<std::optional<QuestRankingModel>> FetchQuestRanking(int storyId);
  Task<std::optional<QuestLimitBreakQuestsResponse>> FetchLimitBreakQuests(Caller by = Caller::Player);
  Task<std::optional<UserAchievementRewardModel>> FetchAchievementRewards();

  Task<> LoadUserData(Caller by) override;
  void Merge(const UserResponse& news) override;
  void Reset() override { QuestEpisodes.reset(); }
};
