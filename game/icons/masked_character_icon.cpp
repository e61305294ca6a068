#include "game/icons/masked_character_icon.h"

static constexpr std::string_view UseTexts[] = {"", "修行中", "リンク中", "編成中", "リーダー"};  // by CardUse

// Every mark is set on every fill: the icon may have stood for another card.
void MaskedCharacterIcon::SetCharacter(UserCharacterPtr card, const CardMarks& marks, bool enableLongPress) {
  CharacterIcon::SetCharacter(std::move(card), enableLongPress);
  _takesTaps = marks.TakesTaps;
  grayScale.Show(marks.IsGrey);
  selected.Show(marks.IsSelected);
  favorite.Show(marks.IsFavorite);
  protect.Show(marks.IsProtected);
  badge.Show(marks.IsLimitBreakReady);
  limitBreakOverride.Show(marks.CanOverrideLimitBreak);
  const bool isSupport = marks.Use == CardUse::None && marks.IsSupport;
  const std::string_view use = isSupport ? "サポート" : UseTexts[std::size_t(marks.Use)];
  useLabel.Show(!use.empty());
  useLabel.Load(marks.Use == CardUse::Training || isSupport ? "ui/tag/green" : "ui/tag");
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
