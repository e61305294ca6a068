#include "game/icons/masked_character_icon.h"

// Every mark is set on every fill: the icon may have stood for another card.
void MaskedCharacterIcon::SetCharacter(UserCharacterPtr card, const CardMarks& marks, bool enableLongPress) {
  const bool isTraining = card && card->IsTraining && !card->InDeckSlot && !card->InDeckLink;
  CharacterIcon::SetCharacter(std::move(card), enableLongPress);
  _takesTaps = marks.TakesTaps;
  grayScale.Show(marks.IsGrey);
  selected.Show(marks.IsSelected);
  favorite.Show(marks.IsFavorite);
  protect.Show(marks.IsProtected);
  badge.Show(marks.IsLimitBreakReady);
  limitBreakOverride.Show(marks.CanOverrideLimitBreak);
  const bool isSupport = marks.Use.empty() && marks.IsSupport;
  const std::string_view use = isSupport ? "サポート" : marks.Use;
  useLabel.Show(!use.empty());
  useLabel.Load(isTraining || isSupport ? "ui/tag/green" : "ui/tag");
  useText.Show(!use.empty());
  useText.Set(std::string(use));
  deckNum.Show(marks.Number > 0);
  deckNum.Set(std::to_string(marks.Number));
  percentage.Show(!marks.Percentage.empty());
  percentage.Set(marks.Percentage);
  dropBonus.Show(marks.DropBonus > 0);
  dropBonus.Set(Format("{0}%UP", marks.DropBonus));
}

void MaskedCharacterIcon::Click() {
  if (_takesTaps) CharacterIcon::Click();
}

void MaskedCharacterIcon::Recycled() {
  isNewImage.Hide();
  CharacterIcon::Recycled();
}
