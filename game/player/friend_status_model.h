#pragma once

#include "engine/base/record.h"

// Medals for cards that helped other players. Deposited ones wait to be received.
struct FriendCoinModel {
  RECORD((int, DepositAmount, "depositAmount"), (int, Amount, "amount"), (int, HelpedFriendCount, "friendCount"),
         (int, HelperGuestCount, "guestCount"))
};

// The player's own settings for friends.
struct FriendStatusModel {
  RECORD((FriendCoinModel, Coin, "coin"), (bool, EnabledAutoApproval, "enabledAutoApproval"))
};
