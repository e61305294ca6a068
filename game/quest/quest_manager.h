// How far the player has come in the quests.
#pragma once
#include "game/core/diff.h"
#include "game/core/feature_manager.h"
#include "game/quest/user_quest_episode.h"

class QuestManager : public FeatureManager {
 public:
  Held<UserQuestEpisode> QuestEpisodes;

  UserQuestEpisode GetUserQuestEpisode(int episodeId) const;  // a blank one for an episode that was never played
  bool IsMissionCleared(int episodeId, int missionId) const;

  Task<> LoadUserData() override;
  void Merge(const UserResponse& news) override;
  void Reset() override { QuestEpisodes.reset(); }
};
