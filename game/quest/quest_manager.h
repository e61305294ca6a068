// How far the player has come in the quests.
#pragma once
#include "engine/scene/app.h"
#include "game/core/diff.h"
#include "game/quest/user_quest_episode.h"

class QuestManager : public Manager {
 public:
  Held<UserQuestEpisode> QuestEpisodes;
  void Reset() override { QuestEpisodes.reset(); }
};
