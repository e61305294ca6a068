// Raises a card's skills: with other cards of the same look, which are used up, or with books.
#pragma once
#include "engine/ui/list.h"
#include "game/character/filter_sort_logic.h"
#include "game/gui/step_button.h"
#include "game/icons/item_icon.h"
#include "game/icons/masked_character_icon.h"

// The skills of the card, each with a ring of ten parts.
class SkillIcon : public Node {
  PARTS(Image, ring, kindBack)
  PARTS(Text, kind, skillName, level)
  OPTIONAL_PARTS(Button, area)

 public:
  void SetSkill(UserCharacterPtr card, int number);  // as RaisedSkillOf counts them

 private:
  UserCharacterPtr _card;
  int _first = 0, _level = 0;  // its level when the card came into view, and now
};

class CurrentSkillStatusView : public Node {
  PARTS(Text, skillAmount, skillMost)
  PARTS(OrbelButton, bonusButton)
  PARTS(Many<SkillIcon>, icons)

 public:
  void SetCharacter(UserCharacterPtr card);
};

class SkillFortifyPanelView : public Node {
  // With cards.
  PARTS(Many<MaskedCharacterIcon>, materials)
  PARTS(Text, initialText, expectedLevel, cost)
  PARTS(Node, expected, autoBadge)
  PARTS(OrbelButton, autoButton, selectButton, cardFortifyButton)
  // With books.
  PARTS(ItemIcon, itemIcon)
  PARTS(Text, itemName, itemText, consumption, goldToFortify)
  PARTS(StepButton, minusButton, plusButton)
  PARTS(OrbelButton, itemFortifyButton)

 public:
  // The materials and books that were chosen for this card stay, as far as they are still there.
  void UpdateView(UserCharacterPtr card, UserCharacters cards);

 protected:
  void Created() override;

 private:
  void Choose(UserCharacters cards);
  void ChooseRecommended();
  Task<> Select();
  Task<> FortifyByCard();
  Task<> FortifyByItem();
  void SetCount(int count);
  void ShowButtons();

  UserCharacterPtr _card;
  UserCharacters _candidates, _chosen;
  int _itemId = 0, _count = 0;
};
