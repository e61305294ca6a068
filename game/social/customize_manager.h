// What the player owns for the home screen, and what of it is chosen.
#pragma once
#include "game/core/diff.h"
#include "game/core/feature_manager.h"
#include "game/social/user_customize_model.h"

class CustomizeManager : public FeatureManager {
 public:
  Held<UserCustomizeItem> CustomizeItems;

  int GetSettingNaviCharaId() const;  // -1 for none
  // The chosen costume, background or tune; null for none.
  const CustomizeItemModel* GetSettingItemBy(MiscEnums::CustomizeType type) const;

  Task<> LoadUserData() override;
  void Merge(const UserResponse& news) override;
  void Reset() override { CustomizeItems.reset(); }
};
