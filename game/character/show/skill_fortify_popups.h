// A card's skills and skill bonuses in detail, and the questions before cards or books are used up for them.
#pragma once
#include "engine/ui/list.h"
#include "game/character/filter_sort_logic.h"
#include "game/gui/popup_manager.h"
#include "game/icons/item_icon.h"
#include "game/icons/masked_character_icon.h"

class SkillDetailPopup : public PopupWindowBase {
  PARTS(Text, skillName, skillLevel, skillDescription, effect)

 public:
  void Fill(UserCharacterPtr card, int number);  // as RaisedSkillOf counts them
};

class SkillBonusListItem : public Node {
 public:
  PARTS(Text, totalLevel, bonus)
  PARTS(Node, opened)
};

class SkillBonusPopup : public PopupWindowBase {
  PARTS(List, list)
  PARTS(Text, total)

 public:
  void Fill(UserCharacterPtr card);
};

// Up to ten cards; those whose clears the base card can take over stand first. Answers with the chosen ones.
class SkillFortifyByCardPopup : public PopupWindowBase {
  PARTS(List, list)
  PARTS(Text, warning, count)
  PARTS(OrbelButton, okButton, clearButton)

 public:
  using Answer = UserCharacters;
  void Fill(UserCharacterPtr card, UserCharacters candidates, UserCharacters chosen);

 protected:
  void ShowRecord() override;

 private:
  void Tap(const UserCharacterPtr& card);
  void ShowChoice();
  UserCharacters _candidates, _chosen;
};

class SkillFortifyByCardConfirmPopup : public PopupWindowBase {
  PARTS(List, list)
  PARTS(Text, cost)
  PARTS(OrbelButton, okButton)

 public:
  using Answer = bool;
  void Fill(UserCharacterPtr card, UserCharacters materials);

 protected:
  void ShowRecord() override;

 private:
  UserCharacters _materials;
};

class SkillFortifyByItemPopup : public PopupWindowBase {
  PARTS(Text, countText, cost)
  PARTS(ItemIcon, icon)
  PARTS(OrbelButton, okButton)

 public:
  using Answer = bool;
  void Fill(UserCharacterPtr card, int itemId, int count);
};
