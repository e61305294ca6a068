#include "game/character/card_marks.h"

#include "game/card/skill_fortify_rules.h"
#include "game/character/link_bonus.h"
#include "game/rewards/campaigns.h"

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

CardMarks MarksOf(const UserCharacterModel& card) {
  return {.IsFavorite = card.IsFavorite, .IsProtected = card.IsProtect(), .Use = UseOf(card)};
}

CardMarks MarksForList(const UserCharacterModel& card, bool isFavoriteMode) {
  CardMarks marks = MarksOf(card);
  marks.IsGrey = card.IsSkillLevelsMax() && card.IsLimitBreakMaxedOut() && !isFavoriteMode;
  marks.IsLimitBreakReady = card.ShouldLimitBreakBadge;
  marks.CanOverrideLimitBreak = card.CanOverrideLimitBreak;
  return marks;
}

CardMarks MarksForExchange(const UserCharacterModel& card, bool isChosen) {
  CardMarks marks = MarksOf(card);
  marks.IsGrey = !card.CanExchange();  // a tap tells why
  marks.IsSelected = isChosen;
  return marks;
}

CardMarks MarksForTraining(const UserCharacterModel& card) {
  CardMarks marks = MarksOf(card);
  marks.IsGrey = card.IsTraining || card.IsLevelMax();
  marks.TakesTaps = !marks.IsGrey;
  return marks;
}

CardMarks MarksForDeck(const UserCharacterModel& card, std::string_view use, bool canBeSet) {
  CardMarks marks = MarksOf(card);
  marks.Use = use;
  marks.IsGrey = !canBeSet;
  marks.IsSupport = card.Style() == CharacterEnums::Style::Support;
  marks.DropBonus = DropBonusOf(*card.CharacterCardMaster);
  return marks;
}

CardMarks MarksForLink(const UserCharacterModel& card, std::string_view use, const UserCharacterModel& base,
                       bool canBeLinked) {
  CardMarks marks = MarksForDeck(card, use, canBeLinked);
  marks.DropBonus = 0;      // a linked card brings nothing itself
  marks.IsSupport = false;  // nor would it fight
  if (canBeLinked && use.empty()) marks.Percentage = Percent(ComputeLinkUpPercentageBy(base, card));
  return marks;
}

CardMarks MarksForSkillFortify(const UserCharacterModel& card, const UserCharacterModel* base) {
  CardMarks marks = MarksOf(card);
  const bool addsNothing =
      base && !card.CanOverrideLimitBreak && card.IsSkillLevelsMax() && base->Rarity() == card.Rarity();
  marks.IsGrey = !card.CanExchange() || card.IsTraining || addsNothing;
  marks.TakesTaps = !marks.IsGrey;
  if (base && !card.IsProtect() && !card.IsFavorite) marks.Percentage = Percent(ComputeSkillPercentageBy(*base, card));
  return marks;
}
