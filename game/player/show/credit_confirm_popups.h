// What credits will be after a decision: before gems are paid for them, before a fight takes them, and before a ticket
// makes playing free.
#pragma once
#include "game/gui/popup_manager.h"
#include "game/icons/item_icon.h"
#include "game/player/user_credit.h"

// All of a player's credits as paper lamps: lit, in use, dark.
class CreditViewController : public Node {
  PARTS(Many<Image>, lamp)

 public:
  void SetCredits(const UserCredit& credit);
};

// One credit for gems, or all of them.
class CreditAddConfirmPopup : public PopupWindowBase {
  PARTS(CreditViewController, current)
  PARTS(Text, currentGemCount, singleGemCount, allGemCount)
  PARTS(OrbelButton, singleButton, totalButton)

 public:
  enum class Count { One, All };
  using Answer = Count;
  void Fill();

 private:
  void ShowRecord() override;
};

// Before a fight: what it takes, and what is left.
class CreditConfirmPopup : public PopupWindowBase {
  PARTS(Text, description)
  PARTS(CreditViewController, pre, after)
  PARTS(OrbelButton, confirmButton)

 public:
  enum class For { Quest, League, BattleShip };
  using Answer = bool;
  // A quest takes `useCount` credits for itself; `shouldUse`: and one for as long as the player goes on playing.
  void Fill(int useCount, bool shouldUse, For what);
};

class PlayByZeroConfirmPopup : public PopupWindowBase {
  PARTS(Text, description, count)
  PARTS(ItemIcon, itemIcon)
  PARTS(OrbelButton, button)

 public:
  using Answer = bool;
  void Fill(int itemId);
};

int FreeHours();  // that a ticket gives
UserCredit CreditAfter(UserCredit credit, int useCount, bool shouldUse);
