// Any reward, price or ware with the right kind of icon.
#pragma once
#include "game/character/character_icon.h"
#include "game/rewards/item_icon.h"

class ContentableIcon : public Node {
  PARTS(CharacterIcon, characterIcon)
  PARTS(ItemIcon, itemIcon)

 public:
  // A card has the levels and skills that its receiver will find on it.
  void Fill(const ContentContextModel& content, bool showsCount = false);
  void Fill(UserCharacterPtr card);
  void ExplainsItself(bool on);  // held or tapped; usually it does
};
