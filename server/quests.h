// The players' progress in the quests. Defined in quest_endpoints.cpp.
#pragma once
#include "server/account.h"

// Adds records for newly opened episodes and returns them.
std::vector<std::shared_ptr<UserQuestEpisode>> OpenEpisodes(Account& player);
// The rewards for completing a story for the first time.
std::vector<ContentContextModel> ReachRewardsOf(int storyId);
// Counts the cards of a winning team, for the list of the most successful cards.
void CountWinners(World& world, int episodeId, const std::vector<int>& cardIds);
