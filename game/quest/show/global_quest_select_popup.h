// The quest menu: main story, free quests, events and limit-break quests.
#pragma once
#include "game/core/screen.h"
#include "game/gui/popup_manager.h"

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
  void Choose(SceneName scene);
};

// Opens the menu, or tells that quests are under maintenance.
Task<> OpenQuestMenu();
