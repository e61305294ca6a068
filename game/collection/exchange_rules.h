// What a player may still take from the exchange shops. The server goes by the same rules.
#pragma once
#include "game/master/shop_rows.h"
#include "game/player/user_exchange_model.h"

const ExchangeShopProductModel& RowOf(const UserExchangeProductModel& product);

int GetExchangedCount(const UserExchangeProductModel& product);
int GetExchangeableCount(const UserExchangeProductModel& product);  // -1: as many as one can pay
bool ShouldBadge(const ExchangeShopProductModel& row);              // free, or marked by the shop
bool CanYouExchange(const UserExchangeProductModel& product);
bool IsCardFrameAddProduct(const ExchangeShopProductModel& row);

// One more exchange. What was taken in an earlier term no longer counts.
void Count(UserExchangeProductModel& product, std::int64_t units);
// What can still be had comes first.
void Sort(std::vector<UserExchangeProductModel>& products);

std::string ResetNote(int shopId);  // when its limits begin anew
// The shops that get something new when a player rises to a rank of the leagues.
std::vector<const ExchangeShopModel*> GetLiberatedMExchangeShopsBy(int rank, int previousRank);
