#include "game/icons/contentable_icon.h"

#include "game/character/card_make.h"
#include "game/icons/item_popups.h"

namespace {

CardSpec SpecOf(const ContentContextModel& content) {
  if (content.ContentType != ContentType::Card) {
    const ContentableCardModel& row = ContentableCardMap.OrFirst(content.ContentId);
    const bool hasThird = CharacterCardMap.OrFirst(row.CharacterCardId).AbilityId3 > 0;
    return {.CardId = row.CharacterCardId,
            .Level = row.Level,
            .LimitBreak = row.LimitBreakSheetClear,
            .Ability1 = row.Ability1Level,
            .Ability2 = row.Ability2Level,
            .Ability3 = hasThird ? row.Ability3Level : 0,
            .SpecialAttack = row.SpecialAttackLevel,
            .OverdriveAttack = row.OverdriveAttackLevel};
  }
  const CharacterCardModel& card = CharacterCardMap.OrFirst(content.ContentId);
  const auto& look = CharacterSeriesAppearanceMap.OrFirst(card.CharacterAppearanceId);
  return {.CardId = card.CharacterCardId,
          .Level = 1,
          .Ability3 = card.AbilityId3 > 0 && look.Style != CharacterEnums::Style::Attack ? 1 : 0,
          .SpecialAttack = card.SpecialAttackId > 0 ? 1 : 0,
          .OverdriveAttack = card.OverdriveAttackId > 0 ? 1 : 0};
}

}  // namespace

UserCharacterPtr CardIn(const ContentContextModel& content) {
  auto card = std::make_shared<UserCharacterModel>(CreateCharacter(SpecOf(content)));
  card->IsCatalogSpec = true;
  return card;
}

void ContentableIcon::Fill(const ContentContextModel& content, bool showsCount) {
  if (IsCard(content.ContentType)) {
    Fill(CardIn(content));
    return characterIcon.OnClick([content] { ShowContentDetail(content); });
  }
  characterIcon.Hide();
  itemIcon.Show();
  itemIcon.Fill(content, showsCount);
}

void ContentableIcon::Fill(UserCharacterPtr card) {
  itemIcon.Hide();
  characterIcon.Show();
  characterIcon.SetCharacter(std::move(card));
}

void ContentableIcon::ExplainsItself(bool on) {
  itemIcon.ExplainsItself(on);
  characterIcon.SetEnableLongPress(on);
}
