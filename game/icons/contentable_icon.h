// Any reward, price or ware with the right kind of icon.
#pragma once
#include "game/icons/character_icon.h"
#include "game/icons/item_icon.h"

// With the levels and skills that its receiver will find on it.
UserCharacterPtr CardIn(const ContentContextModel& content);

class ContentableIcon : public Node {
  PARTS(CharacterIcon, characterIcon)
  PARTS(ItemIcon, itemIcon)

 public:
  void Fill(const ContentContextModel& content, bool showsCount = false);
  void Fill(UserCharacterPtr card);
  void ExplainsItself(bool on);  // held or tapped; usually it does
};
