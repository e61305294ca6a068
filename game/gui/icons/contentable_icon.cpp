#include "game/gui/icons/contentable_icon.h"

#include <algorithm>

#include "game/character/card_make.h"
#include "game/player/user_manager.h"

namespace {

// What a player finds who receives the card.
CardSpec SpecOf(ContentType type, int contentId) {
  if (type != ContentType::Card) {
    const ContentableCardModel& row = ContentableCardMap.OrFirst(contentId);
    const bool hasThird = CharacterCardMap.OrFirst(row.CharacterCardId).AbilityId3 > 0;
    return {.CardId = row.CharacterCardId,
            .Level = row.Level,
            .Ability1 = row.Ability1Level,
            .Ability2 = row.Ability2Level,
            .Ability3 = hasThird ? row.Ability3Level : 0,
            .SpecialAttack = row.SpecialAttackLevel,
            .OverdriveAttack = row.OverdriveAttackLevel};
  }
  const CharacterCardModel& card = CharacterCardMap.OrFirst(contentId);
  const auto& look = CharacterSeriesAppearanceMap.OrFirst(card.CharacterAppearanceId);
  return {.CardId = card.CharacterCardId,
          .Level = 1,
          .Ability3 = card.AbilityId3 > 0 && look.Style != CharacterEnums::Style::Attack ? 1 : 0,
          .SpecialAttack = card.SpecialAttackId > 0 ? 1 : 0,
          .OverdriveAttack = card.OverdriveAttackId > 0 ? 1 : 0};
}

}  // namespace

void ContentableIcon::LoadContentIcon(ContentType type, int contentId, std::int64_t count, bool enableLongPress) {
  switch (type) {
    case ContentType::Card:
    case ContentType::Contentable:
      LoadCardIcon(type, contentId, enableLongPress);
      break;
    case ContentType::Item:
      LoadItemIcon(contentId, count, enableLongPress);
      break;
    case ContentType::Achievement:
      achievementIcon.SetItemImage(contentId);
      ShowOnly(achievementIcon);
      break;
    case ContentType::Customized:
      customizeIcon.SetItemImage(contentId);
      ShowOnly(customizeIcon);
      break;
    default:
      break;
  }
}

CharacterIcon& ContentableIcon::LoadCardIcon(ContentType type, int contentId, bool enableLongPress) {
  auto card = std::make_shared<UserCharacterModel>(CreateCharacter(SpecOf(type, contentId)));
  card->IsCatalogSpec = true;
  return LoadCharacterIcon(std::move(card), enableLongPress);
}

CharacterIcon& ContentableIcon::LoadCharacterIcon(UserCharacterPtr card, bool enableLongPress) {
  characterIcon.SetCharacter(std::move(card), enableLongPress);
  ShowOnly(characterIcon);
  return characterIcon;
}

ItemIcon& ContentableIcon::LoadItemIcon(int itemId, std::int64_t count, bool enableLongPress) {
  itemIcon.SetItemImage(itemId, count, enableLongPress);
  ShowOnly(itemIcon);
  return itemIcon;
}

ItemIcon& ContentableIcon::LoadItemIcon(std::string address, std::int64_t count, bool enableLongPress) {
  itemIcon.SetItemImage(std::move(address), count, enableLongPress);
  ShowOnly(itemIcon);
  return itemIcon;
}

void ContentableIcon::ShowOnly(const Node& icon) {
  for (Node* each : Children()) each->Show(each == &icon);
}

int DefineYourResourceCount(ContentType type, int contentId) {
  const UserManager& user = App::Get<UserManager>();
  if (type == ContentType::Item) return user.HaveItemCount(contentId);
  const auto& cards = user.GetUser().Characters;
  if ((type != ContentType::Card && type != ContentType::Contentable) || !cards) return 0;
  return int(std::ranges::count(*cards, contentId, [](const auto& card) { return card->CharacterCardId; }));
}
