// The pause menu. Its answer: the player wants to retire, and has confirmed it.
#pragma once
#include "engine/ui/text.h"
#include "game/battle/show/result/quest_mission_element.h"
#include "game/gui/popup_window.h"

Task<bool> ConfirmRetiring();

class InGameMenuPopup : public PopupWindowBase {
  PARTS(Text, title, series, story, episode)
  PARTS(Many<QuestMissionElement>, missions)
  PARTS(OrbelButton, retireButton)

 public:
  using Answer = bool;
  void Fill(int episodeId);

 protected:
  void Created() override;

 private:
  Task<> Retire();
};
