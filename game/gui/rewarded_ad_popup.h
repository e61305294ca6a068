// In place of an advertisement: a short scene about something in the game. Who watches it to its end is rewarded.
#pragma once
#include "game/gui/fighter_view.h"
#include "game/gui/popup_manager.h"

class RewardedAdPopup : public PopupWindowBase {
  PARTS(Image, place)
  PARTS(FighterView, left, right)
  PARTS(Text, headline, line, countdown)
  PARTS(OrbelButton, receiveButton)

 public:
  using Answer = bool;

 protected:
  void Created() override;
  void OnOpen() override;

 private:
  Task<> CountDown();
  Task<> Act(const char* leftMove, const char* rightMove);
};

// True when the player has watched one. The game is silent meanwhile.
Task<bool> ShowAdMove();
