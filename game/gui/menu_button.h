#pragma once
#include "game/gui/count_badge.h"
#include "game/gui/orbel_button.h"

// A picture above its name.
class MenuButton : public OrbelButton {
  PARTS(CountBadge, badge)

 public:
  CountBadge& Badge() { return badge; }
};
