// What a won quest has brought: experience, missions, rewards.
#pragma once
#include "engine/ui/gauge.h"
#include "game/battle/data/battle_result_model.h"
#include "game/battle/result/quest_mission_element.h"
#include "game/gui/fighter_view.h"
#include "game/gui/orbel_button.h"
#include "game/gui/scene_view.h"

class ResultCharacterView : public Node {
  PARTS(Image, icon, levelUp)
  PARTS(Gauge, gauge)
  PARTS(Text, level, exp)

 public:
  void Fill(const BattleResultCharacterModel& result);
};

class ResultItem : public Node {
  PARTS(Image, frame, picture)
  PARTS(Text, count)

 public:
  void Fill(const ContentContextModel& content, bool isMissionReward);
};

class InGameResultView : public BaseSceneView {
  PARTS(FighterView, winner)
  PARTS(Node, title)
  PARTS(Text, rank, addExp, restExp, money, noRewards)
  PARTS(Gauge, expGauge)
  PARTS(Many<ResultCharacterView>, resultCharacters)
  PARTS(Many<QuestMissionElement>, questMissionElements)
  PARTS(Many<ResultItem>, items)
  PARTS(OrbelButton, retryButton, nextButton)

 public:
  Task<> Initialize() override;
  bool BackScene() override;

 protected:
  void FirstShown() override;

 private:
  void ShowPlayer(const BattleResultModel& result);
  void ShowRewards(const BattleResultModel& result);
  Task<> Retry();
  Task<> Play();
  int _episodeId = 0, _secretCardId = 0;
  float _share = 0;  // of the player's level that is reached
};
