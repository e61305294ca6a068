// The list of a series' stories, with the condition of those that are locked.
#pragma once
#include "engine/ui/list.h"
#include "game/gui/orbel_button.h"
#include "game/master/quest_rows.h"

std::vector<const QuestStoryModel*> StoriesInView(int seriesId);  // the newest first

class StoryListItem : public Node {
  PARTS(Image, picture, mark)
  PARTS(Text, number, storySubTitle, storyTitle, difficulty, episodeCount, noContinue, clearCount, unlockCondition)
  PARTS(Node, lock, facts)

 public:
  PARTS(OrbelButton, selectButton)
  void UpdateItem(const QuestStoryModel& story, bool isNext);
};

class StoryListView : public List {
 public:
  void SetStories(int seriesId, std::function<void(int storyId)> onSelect);
};
