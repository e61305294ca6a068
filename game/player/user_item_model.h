#pragma once

#include "game/master/reward_rows.h"

// An item that the player holds.
struct UserItemModel {
  RECORD((std::string, ObjectCd, "objectCd"), (int, ItemId, "item_id"), (int, Count, "count"),
         (int, OrderNum, "order_num"))

  const ItemModel& ItemMaster() const { return ItemMap.OrFirst(ItemId); }
};
