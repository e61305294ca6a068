// The history of a player's gems.
#pragma once
#include "game/shop/shop_responses.h"
#include "server/account.h"

// Call it after everything that can change them.
void NoteGems(World& world, const Account& player, const UserInfoModel& before, std::string_view call);
// The newest first, starting below entry `before`; 0: all.
std::vector<UserGemTransaction> GemHistoryOf(World& world, const Account& player, int before);
