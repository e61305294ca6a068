// The player's credits as time goes by: the one live copy, moved on once a second.
#pragma once
#include "engine/base/signal.h"
#include "engine/scene/app.h"
#include "game/player/user_credit.h"

class CreditController : public Manager {
 public:
  CreditController();
  const UserCredit& GetCurrentUserCredit() const { return _model; }
  Signal<> Changed;  // once a second, and with every answer that tells of credits

  // Whether a battle may start. A quest also takes one credit for as long as it lasts.
  bool CanYouPlayBattleBy(int count, bool isQuest, bool isContinue = false) const;
  // What a quest takes that begins now: credits of its own, and one that burns for a while unless one does already.
  int CreditsToStart(int ownCredits) const;

  // The four ways to get credits back. Each tells the player how it went; true when there is a credit more.
  Task<bool> RecoverCreditByGem();
  Task<bool> RecoverCreditAllByGemUse();
  Task<bool> RecoverCreditByCmWatch();
  Task<bool> RecoverCreditByItem(int itemId);

  void Reset() override;

 private:
  void Take(const UserCredit& credit);
  void Step();
  Task<bool> Done(bool isDone, int count);
  UserCredit _model;
};
