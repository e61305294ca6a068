// The ways to get credits back, as far as the player has the means. It closes when the player has what was missing, or
// when there is nothing left to recover.
#pragma once
#include "engine/ui/list.h"
#include "game/gui/popup_manager.h"
#include "game/icons/item_icon.h"

class CreditElementItem : public Node {
 public:
  PARTS(ItemIcon, icon)
  PARTS(Text, itemName, itemDescription, itemCount)
  PARTS(OrbelButton, button)
};

class CreditAddPopup : public PopupWindowBase {
  PARTS(Text, description)
  PARTS(List, listView)

 public:
  // What the player lacks credits for, as `CreditController::CanYouPlayBattleBy` asks.
  struct Wish {
    int Count = 0;
    bool IsQuest = false, IsContinue = false;
  };
  void Fill(std::optional<Wish> wish);

 private:
  struct Way;
  std::vector<Way> WaysNow() const;
  void ShowRecord() override;
  bool IsDone() const;
  Task<> Use(Task<> (CreditAddPopup::*way)());
  Task<> UseGems(), BuyGems(), WatchCm(), UseItem(), PlayFree();
  std::optional<Wish> _wish;
  TaskSlot _using;
};

// Before a quest fight: whether the player has the credits, and agrees to pay them.
Task<bool> AgreeToCredits(int need);
