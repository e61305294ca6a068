// Where a player's gems came from and went.
#pragma once
#include "game/shop/shop_responses.h"
#include "server/account.h"

struct Gems {
  std::int64_t Free = 0, Paid = 0;
};
Gems GemsOf(const Account& player);
// After a call that may have changed them.
void NoteGems(World& world, const Account& player, Gems before, std::string_view call);
// The newest first, from before this entry on; 0: from the newest.
std::vector<UserGemTransaction> GemHistoryOf(World& world, const Account& player, int before);
