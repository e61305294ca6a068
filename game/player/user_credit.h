#pragma once

#include "engine/base/record.h"

// What the player needs to play: five credits, each unused, in use by a quest, or used and coming back.
struct UserCredit {
  RECORD((int, Unused, "unused"), (int, InUsed, "inUsed"),
         (int, SubscriptionItemId, "item_id"),         // the ticket that makes playing free until FinishDate
         (std::string, RecoveryDate, "recoveryDate"),  // when the last one is back
         (std::string, ReleaseDate, "releaseDate"),    // when the one in use is free
         (std::string, FinishDate, "finishDate"))
  int Used = 0;  // not sent
};
