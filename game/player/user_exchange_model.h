#pragma once

#include "engine/base/record.h"

// A product of an exchange shop, and how much of it the player has taken.
struct UserExchangeProductModel {
  RECORD((int, ProductId, "exchange_shop_product_id"), (int, ShouldDisplay, "shouldDisplay"),  // 1: the shop shows it
         (int, ExchangedCount, "exchangedCount"),  // in the term of LastExchangeDate
         (std::string, LastExchangeDate, "lastExchangeDate"))
};

// An exchange shop for this player.
struct UserExchangeModel {
  RECORD((int, CanTransit, "canTransit"),  // 0: shown, but closed
         (int, ShopId, "exchange_shop_id"), (std::int64_t, Medals, "medals"),
         (std::vector<UserExchangeProductModel>, Products, "exchangeProducts"))
};
