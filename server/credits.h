// The player's credits. Those that have recovered in the meantime are included.
#pragma once
#include "server/account.h"

UserCredit CreditsNow(const Account& player);
// A quest occupies one credit for a while. During that time other quests cost only their own price, and nothing with a
// subscription. False when there are too few credits.
bool StartQuestWithCredits(Account& player, int cost);
bool SpendCredits(Account& player, int count);  // for matches, which always cost the same
// Corrects the recovery times after the clock was set back.
void LimitCredits(Account& player);
// Restores credits at once, the last ones in the queue first. False when fewer are used.
bool GiveBackCredits(Account& player, int count);
