// What an item or another content is, and everything that the player holds.
#pragma once
#include "engine/ui/list.h"
#include "game/gui/popup_manager.h"
#include "game/icons/contentable_icon.h"
#include "game/player/user_item_model.h"

class ItemDetailSmallPopup : public PopupWindowBase {
  PARTS(Text, title, itemDescription)

 protected:
  PARTS(ContentableIcon, contentIcon)

 public:
  void Fill(ContentContextModel content);
};

// Tells also how many of the item the player has.
class ItemDetailPopup : public ItemDetailSmallPopup {
  PARTS(Text, itemPossession)

 public:
  void Fill(int itemId);
};

void ShowContentDetail(const ContentContextModel& content);

class ItemCell : public Node {
 public:
  PARTS(ContentableIcon, icon)
  PARTS(Text, name)
};

class ItemListPopup : public PopupWindowBase {
  PARTS(List, list)
  PARTS(Text, message)
  void Created() override;
};
