// The player's credits as the server counts them: what time has brought is there to be spent.
#pragma once
#include "server/account.h"

UserCredit CreditsNow(const Account& player);
// A quest puts one credit in use for a while. As long as it is, quests cost only what they ask for themselves; while a
// ticket runs, nothing. False, and nothing happens, when too few are left.
bool StartQuestWithCredits(Account& player, int cost);
bool SpendCredits(Account& player, int count);  // a match costs so many, whatever else is going on
// After the clock was ahead: nothing comes back later than it can take from now.
void LimitCredits(Account& player);
// The last ones of the queue are back at once. False when fewer are used.
bool GiveBackCredits(Account& player, int count);
