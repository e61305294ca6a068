#pragma once

#include "engine/base/record.h"

struct UserLibraryModel;

// The player's five credits, which pay for fights. Each is unused, in use by a quest, or used and recovering.
struct UserCredit {
  RECORD((int, Unused, "unused"), (int, InUsed, "inUsed"),
         (int, SubscriptionItemId, "item_id"),         // the ticket that makes playing free until FinishDate
         (std::string, RecoveryDate, "recoveryDate"),  // when all have recovered
         (std::string, ReleaseDate, "releaseDate"),    // when the one in use is released
         (std::string, FinishDate, "finishDate"))
  int Used = 0;  // not sent

  static constexpr int Capacity = 5;

  // A copy for the functions below: without dates that have passed, and with the number of used credits.
  UserCredit Copy() const;

  // Seconds, below 0 when the date has passed.
  int RemainSec() const;         // until the next used credit has recovered
  int ReleaseRemainSec() const;  // until the one in use is released
  int FinishRemainSec() const;   // until the ticket ends
  int RemainSecToMax() const;

  // Call these when a date has passed. Each changes one credit at most.
  void OnEndCreditUse();
  void OnEndRecovered();
  void OnEndSubscription();  // keeps the date: the next ticket has to wait for it

  bool IsOnSubscription() const;
  bool MayPlayFree() const;  // a ticket works again a day after the last one was used
  bool IsRecovering() const;
  bool IsInUse() const;
  bool CanYouRecover(int count) const { return Used >= count; }
  bool CanYouRecoverAll() const { return Used > 0; }
};

// The seconds in which one credit recovers.
int CreditRecoveryTime(int level, const UserLibraryModel& library);
int GetCreditRecoveryTime();  // of this player
