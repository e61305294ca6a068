// The player's items for the home screen, and the chosen ones.
#pragma once
#include "game/core/diff.h"
#include "game/core/feature_manager.h"
#include "game/player/user_customize_model.h"

class CustomizeManager : public FeatureManager {
 public:
  LoadedList<UserCustomizeItem> CustomizeItems;

  // The chosen costume, background or tune; null for none.
  const CustomizeItemModel* GetSettingItemBy(MiscEnums::CustomizeType type) const;
  int GetSettingNaviCharaId() const;  // the character with the chosen costume; -1: none
  bool HasCustomizeItem(int itemId) const;
  // The costumes of a character that the player owns, the first one first.
  std::vector<const CustomizeItemModel*> CostumesOf(int characterId) const;
  // The items that are marked as new in the list of this type. New costumes of characters other than the navigator are
  // in the list of navigators.
  std::vector<int> NewItems(MiscEnums::CustomizeType type) const;

  // Chooses an item, or a character in the first of the owned costumes. False when the server refuses it: then nothing
  // changes.
  Task<bool> RequestUpdateUserCustomize(MiscEnums::CustomizeType type, int id);
  Task<> RequestReadNewItems(std::vector<int> itemIds);

  Task<> LoadUserData(Caller by) override;
  void Merge(const UserResponse& news) override;
  void Reset() override { CustomizeItems.reset(); }
};
