// Replaces an advertisement: a short scene about the game. The player gets a reward for watching it to the end.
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

// True when the player has watched to the end. The game's own sounds pause during the scene.
Task<bool> ShowAdMove();
