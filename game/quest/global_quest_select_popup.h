// The ways to the quests: story, free quests, events and KALTOR.
#pragma once
#include "game/core/scene_names.h"
#include "game/gui/popup_manager.h"
#include "game/master/quest_enums.h"

class GlobalQuestSelectPopup : public PopupWindowBase {
  PARTS(Text, title)
  PARTS(OrbelButton, storyQuestButton, freeQuestButton, eventQuestButton, limitBreakButton)
  OPTIONAL_PARTS(Node, storyCampaign, freeCampaign, eventCampaign, limitBreakCampaign)

 public:
  void Fill() {}

 protected:
  void Created() override;
  void ShowRecord() override;

 private:
  void Choose(SceneNames scene, std::vector<QuestEnums::QuestPattern> patterns);
};

// Nothing while quests are closed, of which the player is told.
Task<> OpenQuestMenu();
