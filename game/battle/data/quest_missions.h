// The missions of a quest episode: conditions on how it is fought.
#pragma once
#include <string>
#include <vector>

#include "game/battle/fight/battle.h"
#include "game/master/quest_rows.h"

std::vector<const QuestMissionMainModel*> MissionsOf(int episodeId);
std::vector<std::string> MissionTexts(int episodeId);  // an episode without a fight has its own
// The ids of those that a won battle has fulfilled. An episode without a fight fulfils them all.
std::vector<int> ClearedMissionIds(int episodeId, const Battle* battle, bool usesFriend);
// The same for the secret mission, which the player is not shown.
std::vector<int> ClearedSecretMissionIds(int episodeId, const Battle* battle, bool usesFriend);
