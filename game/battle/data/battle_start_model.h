// What a battle screen is handed to start a quest battle.
#pragma once
#include <memory>
#include <vector>

#include "game/character/user_character_model.h"
#include "game/core/handover.h"

struct BattleStartModel {
  int EpisodeId = 0;
  std::vector<std::shared_ptr<UserCharacterModel>> Characters;  // in the order in which they fight
};
inline constexpr Key<BattleStartModel> InGameEpisodeId{"INGAME_EPISODE_ID"};
