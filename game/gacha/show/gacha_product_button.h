// The button of a gacha's product, with its price.
#pragma once
#include "game/gacha/gacha_records.h"
#include "game/gui/orbel_button.h"

class GachaProductButton : public OrbelButton {
  PARTS(Text, costText)
  PARTS(Image, costSprite)
  OPTIONAL_PARTS(Text, appealText, stepText, remainingText)
  OPTIONAL_PARTS(Node, appealLabel, stepFrame, remainingFrame)

 public:
  void SetView(const GachaProductModel& product);
};

// The button that repeats a draw.
class GachaRetryButton : public GachaProductButton {
 public:
  void SetView(const GachaProductModel& product);
};
