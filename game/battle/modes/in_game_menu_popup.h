// The pause menu. Its answer: the player wants to retire.
#pragma once
#include "engine/ui/text.h"
#include "game/battle/result/quest_mission_element.h"
#include "game/gui/popup_window.h"

class InGameMenuPopup : public PopupWindowBase {
  PARTS(Text, title, series, story, episode)
  PARTS(Many<QuestMissionElement>, missions)
  PARTS(OrbelButton, retireButton)

 public:
  using Answer = bool;
  void Fill(int episodeId);

 protected:
  void Created() override;
};
