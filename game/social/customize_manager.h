// What the player owns for the home screen, and what of it is chosen.
#pragma once
#include "engine/scene/app.h"
#include "game/core/diff.h"
#include "game/social/user_customize_model.h"

class CustomizeManager : public Manager {
 public:
  Held<UserCustomizeItem> CustomizeItems;

  int GetSettingNaviCharaId() const;  // -1 for none
  // The chosen costume, background or tune; null for none.
  const CustomizeItemModel* GetSettingItemBy(MiscEnums::CustomizeType type) const;

  void Reset() override { CustomizeItems.reset(); }
};
