// The icon of a card in a list, with its marks (card_marks.h).
#pragma once
#include "game/character/card_marks.h"
#include "game/icons/character_icon.h"

class MaskedCharacterIcon : public CharacterIcon {
  PARTS(Node, grayScale, selected, favorite, protect, badge, limitBreakOverride)
  PARTS(Image, useLabel, isNewImage)
  PARTS(Text, useText, deckNum, percentage, dropBonus)

 public:
  using CharacterIcon::SetCharacter;
  void SetCharacter(UserCharacterPtr card, const CardMarks& marks, bool enableLongPress = true);
  void IsNew(bool on) { isNewImage.Show(on); }

 protected:
  void Click() override;
  void Recycled() override;

 private:
  bool _takesTaps = true;
};
