// The player's items. Gold, gems and friend coins have item ids, too, but are members of UserInfoModel.
#pragma once
#include <cstdint>
#include <optional>

#include "game/core/feature_manager.h"
#include "game/master/reward_rows.h"
#include "game/player/user_item_model.h"

struct UserInfoModel;

class ItemManager : public FeatureManager {
 public:
  using Items = std::vector<std::shared_ptr<UserItemModel>>;
  Items GetQuestItems() const;                                 // those that can be taken into a quest
  Items GetCreditItems() const;                                // those that recover credits
  std::shared_ptr<UserItemModel> GetItemBy(int itemId) const;  // or null

  Task<> LoadUserData(Caller by) override;
};

std::string FormatDescription(const ItemModel& item);
// The amount of gold, gems or friend coins. Nothing for other items.
std::optional<std::int64_t> InPurse(const UserInfoModel& info, int itemId);
