// The episode list of a main story: plaques on a rope, the newest first.
#pragma once
#include "engine/ui/list.h"
#include "game/gui/orbel_button.h"
#include "game/gui/scene_view.h"
#include "game/quest/quest_rules.h"
#include "game/quest/quest_screens.h"

class EpisodeListItem : public Node {
  PARTS(Image, face, mark, lamp)
  PARTS(Node, plaque, waveAndEnemyParent, adv)
  PARTS(Text, episodeTitle, wavesCount, enemyLevel, requireCredit)
  PARTS(Many<Image>, missionStars)

 public:
  PARTS(OrbelButton, detailButton, selectButton)
  void UpdateItem(const QuestEpModel& episode, bool isNew, int place);
  void Swing(float degrees) { plaque.Motion.Turn = degrees; }

 protected:
  void Created() override;

 private:
  void ShowCredit();
  int _ownCredits = 0;  // the episode's CreditCount
};

class QuestEpisodeView : public BaseSceneView {
  PARTS(Image, landscape)
  PARTS(Node, rope)
  PARTS(Text, mainTitle, subTitle)
  PARTS(List, episodeList)
  PARTS(OrbelButton, outlineButton, campaignButton)

 public:
  Task<> Initialize() override;
  Task<bool> ReInitialize() override;
  bool BackScene() override;

 protected:
  void FirstShown() override { _arriving = Arrive(); }
  void Shown() override;
  void ShowRecord() override;
  void Frame(float seconds) override;

 private:
  void UpdateView();
  Task<> Arrive();
  Task<> TellOutline();
  int StoryId() const { return Given(SceneNames::QuestEpisode).Story; }
  TaskSlot _arriving;
  float _offset = 0, _swing = 0;
};
