#include "game/master/shop_rows.h"

#include "game/master/table_reader.h"

extern constexpr MasterTable ExchangeShopTable = TableOf(ExchangeShopMap, 3);
extern constexpr MasterTable ExchangeShopProductListTable = TableOf(ExchangeShopProductListMap, 4);
extern constexpr MasterTable ShopTable = TableOf(ShopMap, 41);
extern constexpr MasterTable ShopGroupTable = TableOf(ShopGroupMap, 42);
