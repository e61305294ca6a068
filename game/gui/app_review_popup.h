// Asks the player, once on this device, to rate the game in the store.
#pragma once
#include "game/gui/popup_manager.h"

class AppReviewPopup : public PopupWindowBase {
  PARTS(Text, title, message)
  PARTS(OrbelButton, reviewButton)

 protected:
  void Created() override;
};

namespace AppReviewWindow {
// For this version of the question; whoever was asked any of them is left in peace.
void Open(int version);
}  // namespace AppReviewWindow
