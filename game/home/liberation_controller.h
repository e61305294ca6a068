// Tells the player once of each feature that a won quest or a new level has opened.
#pragma once
#include "engine/scene/app.h"

class LiberationController : public Manager {
 public:
  Task<> TellAtHome();  // leagues and guilds
  Task<> TellAfterQuest(int episodeId, int levelsGained);
  Task<> TellAfterLeague(int leagueRankId);  // shops that have something new for this rank

 private:
  Task<> RunDeckLinkToast(int levelsGained);
  Task<> RunTrainingToast(int storyId);
  Task<> RunQuestStoryToast(int storyId);
  Task<> RunShopToast();
  Task<> RunMissionToast(int storyId);
};
