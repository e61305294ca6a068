// How far players have come in the quests. See quest_endpoints.cpp.
#pragma once
#include "server/account.h"

// Brings the episodes into view that are open by now, and gives the new records. The others follow the tables.
std::vector<std::shared_ptr<UserQuestEpisode>> OpenEpisodes(Account& player);
// What comes with the first win of a story's last episode and never again.
std::vector<ContentContextModel> ReachRewardsOf(int storyId);
// Other players' wins tell with which cards a story is beaten.
void CountWinners(World& world, int episodeId, const std::vector<int>& cardIds);
