// Asks after an explanation whether to repeat it. The answer is true to repeat.
#pragma once
#include "game/gui/popup_manager.h"

class TutorialAgainPopup : public PopupWindowBase {
  PARTS(OrbelButton, againButton)
  void Created() override {
    Options.TapCloses = false;
    againButton.OnClick([this] { Reply(true); });
  }

 public:
  using Answer = bool;
};
