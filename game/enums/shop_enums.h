#pragma once

namespace ShopEnums {

// How much money a player of that age may spend in a month.
enum class PurchaseAgeLimitType : int { NONE = 0, SMALL = 1, MEDIUM = 2, UNLIMITED = 3 };

}  // namespace ShopEnums
