// The player's credits at this moment. They are updated once a second, as credits recover with time.
#pragma once
#include "engine/base/signal.h"
#include "engine/scene/app.h"
#include "game/player/user_credit.h"

class CreditController : public Manager {
 public:
  CreditController();
  const UserCredit& GetCurrentUserCredit() const { return _model; }
  Signal<> Changed;  // raised once a second, and for every answer with credits

  // Whether a battle may start. A quest also takes one credit for as long as it lasts.
  bool CanYouPlayBattleBy(int count, bool isQuest, bool isContinue = false) const;
  // The credits that a quest takes if it starts now: its own, and one that stays in use for a while, unless one is in
  // use.
  int CreditsToStart(int ownCredits) const;

  // The four ways to recover credits. Each shows the result to the player, and returns true when a credit was
  // recovered.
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
