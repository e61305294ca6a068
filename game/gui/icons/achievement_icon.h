// Icons of titles, and of what the home screen can wear.
#pragma once
#include "game/gui/icons/icon_base.h"

class AchievementIcon : public IconBase {
  OPTIONAL_PARTS(Image, frame)

 public:
  virtual void SetItemImage(int masterId);
};

class CustomizeIcon : public AchievementIcon {
 public:
  void SetItemImage(int masterId) override;
};
