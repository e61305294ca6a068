// After a loss: the fight goes on for a credit. Its answer: the player wants that.
#pragma once
#include "engine/ui/image.h"
#include "game/gui/popup_window.h"

class InGameContinuePopup : public PopupWindowBase {
  PARTS(Text, title)
  PARTS(Many<Image>, currentCredit, afterCredit)
  PARTS(OrbelButton, continueButton)

 public:
  using Answer = bool;
  void Fill();

 protected:
  void Created() override;
};
