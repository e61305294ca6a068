// The ways to get credits back, as far as the player has the means. It closes when there is nothing left to recover.
#pragma once
#include "engine/ui/list.h"
#include "game/gui/popup_manager.h"

class CreditElementItem : public Node {
 public:
  PARTS(Image, icon)
  PARTS(Text, itemName, itemDescription, itemCount)
  PARTS(OrbelButton, button)
};

class CreditAddPopup : public PopupWindowBase {
  PARTS(Text, description)
  PARTS(List, listView)

 public:
  void Fill(bool isShort);  // true: the player lacks credits for something

 private:
  void ShowWays();
};
