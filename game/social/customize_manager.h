// What the player owns for the home screen.
#pragma once
#include "engine/scene/app.h"
#include "game/core/diff.h"
#include "game/social/user_customize_model.h"

class CustomizeManager : public Manager {
 public:
  Held<UserCustomizeItem> CustomizeItems;
  void Reset() override { CustomizeItems.reset(); }
};
