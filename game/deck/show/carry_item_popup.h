// Up to two items that the player takes into a quest.
#pragma once
#include "engine/ui/list.h"
#include "game/gui/popup_manager.h"
#include "game/icons/item_icon.h"
#include "game/player/item_manager.h"

class QuestItemView : public Node {
 public:
  PARTS(Node, chosen)
  PARTS(ItemIcon, icon)
  PARTS(Text, itemName, description)
  PARTS(OrbelButton, button)
};

class CarryItemPopup : public PopupWindowBase {
  PARTS(Text, remaining, message)
  PARTS(List, listView)
  PARTS(OrbelButton, resetButton, decisionButton)

 public:
  using Answer = ItemManager::Items;
  void Fill(ItemManager::Items offered, ItemManager::Items chosen);

 private:
  Task<> Tap(std::shared_ptr<UserItemModel> item);
  void ShowChoice();
  Answer _chosen;
};
