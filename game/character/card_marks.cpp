#include "game/character/card_marks.h"

#include "game/character/card_rules.h"

namespace {

std::string_view UseOf(const UserCharacterModel& card) {
  return card.IsDeckLeader ? "リーダー"
         : card.InDeckSlot ? "編成中"
         : card.InDeckLink ? "リンク中"
         : card.IsTraining ? "修行中"
                           : "";
}

std::string Percent(const std::string& value) { return value.empty() ? "" : value + "%"; }

}  // namespace

CardMarks MarksFor(CharacterEnums::Modes mode, const UserCharacterModel& card, const UserCharacterModel* base,
                   bool isFavoriteMode) {
  using enum CharacterEnums::Modes;
  CardMarks marks{.IsFavorite = card.IsFavorite, .IsProtected = card.IsProtect(), .Use = UseOf(card)};
  switch (mode) {
    case Normal:
      marks.IsGrey = card.IsSkillLevelsMax() && card.IsLimitBreakMaxedOut() && !isFavoriteMode;
      marks.IsLimitBreakReady = card.ShouldLimitBreakBadge;
      marks.CanOverrideLimitBreak = card.CanOverrideLimitBreak;
      break;
    case ExchangePoint:
      marks.IsGrey = !card.CanExchange();  // a tap tells why
      marks.IsSelected = card.IsExchangeCharacterTarget;
      break;
    case Training:
      marks.IsGrey = card.IsTraining || card.IsLevelMax();
      marks.TakesTaps = !marks.IsGrey;
      break;
    case DeckBulkSelect:
      marks.IsGrey = card.InDeckSlot;
      marks.TakesTaps = !card.InDeckSlot;
      marks.IsSelected = card.BulkChangeIndex > 0;
      marks.Number = card.BulkChangeIndex;
      break;
    case LinkCharacter:
      if (base) marks.Percentage = Percent(ComputeLinkUpPercentageBy(*base, card));
      [[fallthrough]];
    case DeckSet:
      marks.IsGrey = card.InDeckSlot || !card.CanLinkSet || !card.CanDeckSet;
      marks.TakesTaps = !marks.IsGrey;
      break;
  }
  return marks;
}

CardMarks MarksForSkillFortify(const UserCharacterModel& card, const UserCharacterModel* base) {
  CardMarks marks{.IsFavorite = card.IsFavorite, .IsProtected = card.IsProtect(), .Use = UseOf(card)};
  const bool addsNothing =
      base && !card.CanOverrideLimitBreak && card.IsSkillLevelsMax() && base->Rarity() == card.Rarity();
  marks.IsGrey = !card.CanExchange() || addsNothing;
  marks.TakesTaps = !marks.IsGrey;
  if (base && !card.IsProtect() && !card.IsFavorite) marks.Percentage = Percent(ComputeSkillPercentageBy(*base, card));
  return marks;
}
