// Any reward, price or ware with the right kind of icon.
#pragma once
#include "game/gui/icons/achievement_icon.h"
#include "game/gui/icons/character_icon.h"
#include "game/gui/icons/item_icon.h"
#include "game/master/content_type.h"

class ContentableIcon : public Node {
  PARTS(CharacterIcon, characterIcon)
  PARTS(ItemIcon, itemIcon)
  PARTS(AchievementIcon, achievementIcon)
  PARTS(CustomizeIcon, customizeIcon)

 public:
  // A kind that has no icon changes nothing.
  void LoadContentIcon(ContentType type, int contentId, std::int64_t count, bool enableLongPress = true);
  // A card with the skills that its receiver will find on it.
  CharacterIcon& LoadCardIcon(ContentType type, int contentId, bool enableLongPress = true);
  CharacterIcon& LoadCharacterIcon(UserCharacterPtr card, bool enableLongPress = true);
  ItemIcon& LoadItemIcon(int itemId, std::int64_t count, bool enableLongPress = true);
  ItemIcon& LoadItemIcon(std::string address, std::int64_t count, bool enableLongPress = true);

 private:
  void ShowOnly(const Node& icon);
};

// How many of it the player has.
int DefineYourResourceCount(ContentType type, int contentId);
