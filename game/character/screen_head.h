// The strip over a screen: the way back, its title, and what the player owns.
#pragma once
#include "game/gui/bar_button.h"

class ScreenHead : public Node {
  PARTS(BarButton, backButton)
  PARTS(Text, title, gold, gem)

 public:
  void SetTitle(std::string text) { title.Set(std::move(text)); }

 protected:
  void Created() override;

 private:
  void ShowWallet();
};
