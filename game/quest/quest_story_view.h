// The episodes of the main story. One tap pays for an episode and leads into its fight.
#pragma once
#include "engine/ui/list.h"
#include "game/gui/orbel_button.h"
#include "game/gui/scene_view.h"
#include "game/master/quest_rows.h"

class QuestEpisodeCell : public Node {
 public:
  PARTS(Image, enemy)
  PARTS(Text, story, title, waves, credits)
  PARTS(Many<Image>, stars)
  PARTS(Image, cleared)
  PARTS(OrbelButton, startButton)

  void Fill(const QuestEpModel& episode);
};

class QuestStoryView : public BaseSceneView {
  PARTS(List, list)

 public:
  Task<> Initialize() override;

 protected:
  void Shown() override { list.Refill(); }  // after a fight

 private:
  Task<> Start(int episodeId);
};
