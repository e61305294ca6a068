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
// `version` is that of the question. A player who has seen any version is not asked again.
void Open(int version);
}  // namespace AppReviewWindow
