// What begins and ends by itself while players play on, or stay away. The server asks before each call, and before a
// match begins.
#pragma once
#include "server/account.h"

// Seasons, ships and guilds' weeks end for all who took part, whoever is there. After the computer's clock was ahead
// and is right again, nothing goes on waiting for what was noted meanwhile.
void FollowTime(World& world);
// The first call on a day begins it, wherever the player stands.
void BeginDay(Account& player);
