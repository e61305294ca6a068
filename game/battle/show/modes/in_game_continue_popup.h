// After a loss: the fight goes on for a credit. Its answer: whether the player wants that; none when it was just
// closed.
#pragma once
#include "game/player/show/credit_confirm_popups.h"

class InGameContinuePopup : public PopupWindowBase {
  PARTS(Text, title)
  PARTS(CreditViewController, currentCredit, afterCredit)
  PARTS(OrbelButton, continueButton)

 public:
  using Answer = bool;
  void Dismiss() override { Close(); }

 protected:
  void Created() override;
  void ShowRecord() override;
};
