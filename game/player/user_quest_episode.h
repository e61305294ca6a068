#pragma once

#include "game/master/quest_rows.h"

// A mission that was fulfilled: the id of a QuestMissionMainModel.
struct UserQuestMissionModel {
  RECORD((int, QuestMissionId, "quest_mission_id"))
};

// How far the player has come in an episode.
struct UserQuestEpisode {
  RECORD((int, QuestEpId, "quest_ep_id"), (int, PlayCount, "playCount"), (int, ClearCount, "clearCount"),
         (std::vector<UserQuestMissionModel>, ClearedMissions, "clearedMissions"),
         (std::string, UpdateDate, "updateDate"))
};
