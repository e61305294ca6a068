#include "game/collection/exchange_manager.h"

#include "game/collection/exchange_errors.h"
#include "game/net/api_client.h"
#include "game/player/user_response.h"

Task<> ExchangeManager::LoadUserData() { co_await SendNeeded(Call<UserResponse>{"exchange", "getUserData"}); }

Task<bool> ExchangeManager::AddCardFrame(ExchangeShopProductModel product) {
  co_return bool(co_await Send(Call<UserResponse>{"exchange", "addCardFrame", ExchangeErrors},
                               {{"exchangeShopId", product.ExchangeShopId},
                                {"exchangeShopProductId", product.ExchangeShopProductId},
                                {"gemCount", product.MedalCount},
                                {"cardFrameAdd", product.ContentAmount}}));
}

void ExchangeManager::Merge(const UserResponse& news) {
  if (news.Exchanges) Exchanges = *news.Exchanges;
}
