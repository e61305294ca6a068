// Everything that begins or ends at a certain time. The server checks it before each call and each match.
#pragma once
#include "server/account.h"

// Ends seasons, events and guild weeks for all players.
void FollowTime(World& world);
// Corrects dates that are in the future since the server's clock was set back, and those of fights that go on.
void SetBack(World& world);
// The player's first call on a day resets the daily limits.
void BeginDay(Account& player);
