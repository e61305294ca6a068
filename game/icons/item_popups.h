// Popups for the details of an item, and for all items of the player.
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

// Also shows how many the player has.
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
