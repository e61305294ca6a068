// Everything that begins or ends at a certain time. The server checks it before each call and each match.
#pragma once
#include "server/account.h"

// Ends seasons, events and guild weeks for all players. If the server's clock was set back, it also corrects dates that
// are now in the future.
void FollowTime(World& world);
// The player's first call on a day resets the daily limits.
void BeginDay(Account& player);
