// After a loss: the fight goes on for a credit. Its answer: the player wants that.
#pragma once
#include "game/player/credit_confirm_popups.h"

class InGameContinuePopup : public PopupWindowBase {
  PARTS(Text, title)
  PARTS(CreditViewController, currentCredit, afterCredit)
  PARTS(OrbelButton, continueButton)

 public:
  using Answer = bool;
  void Fill();

 protected:
  void Created() override;
};
