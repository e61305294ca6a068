// The items that the player holds. Gold and gems have item ids too, but lie in the player's own record.
#pragma once
#include <cstdint>

#include "game/core/feature_manager.h"
#include "game/master/reward_rows.h"
#include "game/rewards/user_item_model.h"

namespace ItemConst {
inline constexpr int MarkaId = 2001, CreditRecovery = 3001, PlaySubscription = 3002, ExchangeCharacterReward = 4004,
                     FriendMedal = 4005, FreeGemId = 8001, PaidGemId = 9001;
}

class ItemManager : public FeatureManager {
 public:
  using Items = std::vector<std::shared_ptr<UserItemModel>>;
  Items GetQuestItems() const;                                 // those that can be taken into a quest
  Items GetCreditItems() const;                                // those that bring credits back
  std::shared_ptr<UserItemModel> GetItemBy(int itemId) const;  // or null

  Task<> LoadUserData() override;
};

std::string FormatDescription(const ItemModel& item);
