// The icon of any content: a card, an item or a title.
#pragma once
#include "game/icons/character_icon.h"
#include "game/icons/item_icon.h"

// A card with the levels and skills that it is given with.
UserCharacterPtr CardIn(const ContentContextModel& content);

class ContentableIcon : public Node {
  PARTS(CharacterIcon, characterIcon)
  PARTS(ItemIcon, itemIcon)

 public:
  void Fill(const ContentContextModel& content, bool showsCount = false);
  void Fill(UserCharacterPtr card);
  void ExplainsItself(bool on);  // whether a tap or holding it opens its details; on at first
};
