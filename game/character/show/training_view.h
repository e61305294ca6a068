// The training areas, the cards that are there, and those that have finished.
#pragma once
#include "engine/ui/gauge.h"
#include "engine/ui/list.h"
#include "game/character/show/training_result.h"
#include "game/character/training_manager.h"
#include "game/gui/fighter_view.h"
#include "game/gui/scene_view.h"
#include "game/icons/character_icon.h"
#include "game/icons/item_icon.h"

// One area: free, in use, finished, or locked.
class CharacterTrainingListItem : public Node {
  PARTS(Node, frame, costs, away, back, locked, stranger)
  PARTS(Image, banner)
  PARTS(Text, title, requiredTime, remainTime, unlockCondition)
  PARTS(FighterView, figure)
  PARTS(Gauge, gauge)
  PARTS(ItemIcon, ticketIcon)
  PARTS(Node, ticketRow, moneyRow, shortage)
  PARTS(Text, ticketCount, moneyCount)

 public:
  PARTS(OrbelButton, detailButton, cardSelectButton, skipButton, completeButton)
  void Fill(const TrainingModel& place, const UserTrainingModel* training);

 private:
  void SetRemainTime();
  const TrainingModel* _place = nullptr;
  std::string _completeDate;
};

class CharacterTrainingView : public BaseSceneView {
  PARTS(Text, awayCount, placeCount, backText)
  PARTS(Node, backBadge, campaign)
  PARTS(OrbelButton, campaignButton)
  PARTS(List, list)
  PARTS(CharacterTrainingResultView, result)

 public:
  Task<> Initialize() override;

 protected:
  void ShowRecord() override;

 private:
  void CountThoseWhoAreBack();
  Task<> SelectCard(const TrainingModel* place);
  Task<> Start(const TrainingModel* place, UserCharacterPtr card);
  Task<> Skip(const TrainingModel* place);
  Task<> Complete(const TrainingModel* place, int skipCostId);
};

// Whether the training is over. During the tutorial it never is: the player learns to skip it.
bool IsTrainingOver(const std::string& completeDate);
