// The missions of a quest episode: conditions on how it is fought.
#pragma once
#include <string>
#include <vector>

#include "game/battle/fight/battle.h"
#include "game/master/quest_rows.h"

std::vector<const QuestMissionMainModel*> MissionsOf(int episodeId);
std::vector<std::string> MissionTexts(int episodeId);  // a mere story has its own
// The ids of those that a won battle has fulfilled. A mere story fulfils them all.
std::vector<int> ClearedMissionIds(int episodeId, const Battle* battle, bool usesFriend);
// The same of the one that nobody is told of.
std::vector<int> ClearedSecretMissionIds(int episodeId, const Battle* battle, bool usesFriend);
