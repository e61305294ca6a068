// The limits of the exchange shops. Client and server use the same functions.
#pragma once
#include "game/master/shop_rows.h"
#include "game/player/user_exchange_model.h"

const ExchangeShopProductModel& RowOf(const UserExchangeProductModel& product);

int GetExchangedCount(const UserExchangeProductModel& product);
int GetExchangeableCount(const UserExchangeProductModel& product);  // -1: no limit besides the price
bool ShouldBadge(const ExchangeShopProductModel& row);              // free, or marked by the shop
bool CanYouExchange(const UserExchangeProductModel& product);
bool IsCardFrameAddProduct(const ExchangeShopProductModel& row);

// Counts an exchange. Those of an earlier term no longer count.
void Count(UserExchangeProductModel& product, std::int64_t units);
// Moves products that are sold out to the end.
void Sort(std::vector<UserExchangeProductModel>& products);

std::string ResetNote(int shopId);  // when its limits are reset
// The shops that get something new when a player rises to a rank of the leagues.
std::vector<const ExchangeShopModel*> GetLiberatedMExchangeShopsBy(int rank, int previousRank);
