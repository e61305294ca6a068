#include "game/collection/exchange_manager.h"

#include "game/net/api_client.h"
#include "game/player/user_response.h"

Task<> ExchangeManager::LoadUserData() { co_await SendNeeded(Call<UserResponse>{"exchange", "getUserData"}); }

void ExchangeManager::Merge(const UserResponse& news) {
  if (news.Exchanges) Exchanges = *news.Exchanges;
}
