// Which episodes of the main story a player may fight: one after another.
#pragma once
#include <functional>
#include <vector>

#include "game/master/quest_rows.h"

std::vector<const QuestEpModel*> MainStoryEpisodes();  // in the order in which they are played

// An episode opens when the one before it was cleared and the player's level suffices for its story. Others, as those
// of events, follow no order.
bool IsEpisodeOpen(const QuestEpModel& episode, int playerLevel, const std::function<bool(int episodeId)>& isCleared);
