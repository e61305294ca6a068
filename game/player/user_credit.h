#pragma once

#include "engine/base/record.h"

struct UserLibraryModel;

// What the player needs to play: five credits, each unused, in use by a quest, or used and coming back.
struct UserCredit {
  RECORD((int, Unused, "unused"), (int, InUsed, "inUsed"),
         (int, SubscriptionItemId, "item_id"),         // the ticket that makes playing free until FinishDate
         (std::string, RecoveryDate, "recoveryDate"),  // when the last one is back
         (std::string, ReleaseDate, "releaseDate"),    // when the one in use is free
         (std::string, FinishDate, "finishDate"))
  int Used = 0;  // not sent

  static constexpr int Capacity = 5;

  // As the rules below need it: dates that have passed are empty, and all credits are accounted for.
  UserCredit Copy() const;

  // Seconds, below 0 when the date has passed.
  int RemainSec() const;         // until the next used credit is back
  int ReleaseRemainSec() const;  // until the one in use is free
  int FinishRemainSec() const;   // of playing for free
  int RemainSecToMax() const;

  // Steps of time: at most one credit moves.
  void OnEndCreditUse();
  void OnEndRecovered();
  void OnEndSubscription();  // its end stays known: the next ticket waits for it

  bool IsOnSubscription() const;
  bool MayPlayFree() const;  // a ticket works again a day after the last one was used
  bool IsRecovering() const;
  bool IsInUse() const;
  bool CanYouRecover(int count) const { return Used >= count; }
  bool CanYouRecoverAll() const { return Used > 0; }
};

// Seconds that one credit takes to come back.
int CreditRecoveryTime(int level, const UserLibraryModel& library);
int GetCreditRecoveryTime();  // of this player
