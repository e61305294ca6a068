// The items that the player holds. Gold, gems and the coins that friends bring have item ids too, but lie in the
// player's own record.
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
  Items GetCreditItems() const;                                // those that bring credits back; for a list of them
  std::shared_ptr<UserItemModel> GetItemBy(int itemId) const;  // or null

  Task<> LoadUserData(Caller by) override;
};

std::string FormatDescription(const ItemModel& item);
// How many the player's own record holds of it; nothing for what lies among the items.
std::optional<std::int64_t> InPurse(const UserInfoModel& info, int itemId);
