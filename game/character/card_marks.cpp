#include "game/character/card_marks.h"

#include "game/card/skill_fortify_rules.h"
#include "game/character/link_bonus.h"
#include "game/rewards/campaigns.h"

static std::string Percent(const std::string& value) { return value.empty() ? "" : value + "%"; }

CardMarks MarksOf(const UserCharacterModel& card) {
  return {.IsFavorite = IsFavorite(card), .IsProtected = card.IsProtect(), .Use = UseOf(card)};
}

CardMarks MarksForList(const UserCharacterModel& card, bool isFavoriteMode) {
  CardMarks marks = MarksOf(card);
  marks.IsGrey = card.IsSkillLevelsMax() && card.IsLimitBreakMaxedOut() && !isFavoriteMode;
  marks.IsLimitBreakReady = ShouldLimitBreakBadge(card);
  marks.CanOverrideLimitBreak = CanOverrideLimitBreak(card);
  return marks;
}

CardMarks MarksForExchange(const UserCharacterModel& card, bool isChosen) {
  CardMarks marks = MarksOf(card);
  marks.IsGrey = !CanExchange(card);  // a tap tells why
  marks.IsSelected = isChosen;
  return marks;
}

CardMarks MarksForTraining(const UserCharacterModel& card) {
  CardMarks marks = MarksOf(card);
  marks.IsGrey = IsTraining(card) || card.IsLevelMax();
  marks.TakesTaps = !marks.IsGrey;
  return marks;
}

CardMarks MarksForDeck(const UserCharacterModel& card, CardUse use, bool canBeSet) {
  CardMarks marks = MarksOf(card);
  marks.Use = use;
  marks.IsGrey = !canBeSet;
  marks.IsSupport = card.Style() == CharacterEnums::Style::Support;
  marks.DropBonus = DropBonusOf(card.CharacterCardMaster());
  return marks;
}

CardMarks MarksForLink(const UserCharacterModel& card, CardUse use, const UserCharacterModel& base, bool canBeLinked) {
  CardMarks marks = MarksForDeck(card, use, canBeLinked);
  marks.DropBonus = 0;      // a linked card brings nothing itself
  marks.IsSupport = false;  // nor would it fight
  if (canBeLinked && use == CardUse::None) marks.Percentage = Percent(ComputeLinkUpPercentageBy(base, card));
  return marks;
}

CardMarks MarksForSkillFortify(const UserCharacterModel& card, const UserCharacterModel* base) {
  CardMarks marks = MarksOf(card);
  const bool addsNothing =
      base && card.IsSkillLevelsMax() && base->Rarity() == card.Rarity() && !CanOverrideLimitBreak(card);
  marks.IsGrey = !CanBeMaterial(card) || addsNothing;
  marks.TakesTaps = !marks.IsGrey;
  if (base && !marks.IsProtected && !marks.IsFavorite)
    marks.Percentage = Percent(ComputeSkillPercentageBy(*base, card));
  return marks;
}
