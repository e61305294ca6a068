// Ends a short guide. Closing is the main thing to do; who wants to hear it again says so.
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
