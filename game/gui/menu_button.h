#pragma once
#include "game/gui/count_badge.h"
#include "game/gui/orbel_button.h"

// A button with a picture above its label.
class MenuButton : public OrbelButton {
  PARTS(CountBadge, badge)

 public:
  CountBadge& Badge() { return badge; }
};
