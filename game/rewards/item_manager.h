// The items that the player holds. Gold and gems have item ids too, but lie in the player's own record.
#pragma once
#include <cstdint>

#include "engine/scene/app.h"
#include "game/master/reward_rows.h"
#include "game/rewards/user_item_model.h"

namespace ItemConst {
inline constexpr int MarkaId = 2001, ExchangeCharacterReward = 4004, FriendMedal = 4005, FreeGemId = 8001,
                     PaidGemId = 9001;
}

class ItemManager : public Manager {
 public:
  using Items = std::vector<std::shared_ptr<UserItemModel>>;
  Items GetQuestItems() const;                                 // those that can be taken into a quest
  Items GetCreditItems() const;                                // those that bring credits back
  std::shared_ptr<UserItemModel> GetItemBy(int itemId) const;  // or null
  int GetCount(int itemId) const;
};

// How many the player has of it, gold and gems included.
std::int64_t FetchItemPossessionFrom(int itemId);

std::string FormatDescription(const ItemModel& item);
std::string ThumbnailAddress(const ItemModel& item);
