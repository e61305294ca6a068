// How far the player has come in the quests.
#pragma once
#include <algorithm>

#include "engine/scene/app.h"
#include "game/core/diff.h"
#include "game/quest/user_quest_episode.h"

class QuestManager : public Manager {
 public:
  Held<UserQuestEpisode> QuestEpisodes;

  // A blank one for an episode that was never played.
  UserQuestEpisode GetUserQuestEpisode(int episodeId) const {
    if (!QuestEpisodes) return {};
    const auto found = std::ranges::find(*QuestEpisodes, episodeId, [](const auto& one) { return one->QuestEpId; });
    return found == QuestEpisodes->end() ? UserQuestEpisode() : **found;
  }
  bool IsMissionCleared(int episodeId, int missionId) const {
    return std::ranges::count(GetUserQuestEpisode(episodeId).ClearedMissions, missionId,
                              &UserQuestMissionModel::QuestMissionId) > 0;
  }
  void Reset() override { QuestEpisodes.reset(); }
};
