// Breaks the limit of a card and raises its skills. The player pages through the cards of the previous screen.
#pragma once
#include <set>

#include "game/character/card_screens.h"
#include "game/character/show/card_row.h"
#include "game/character/show/limit_break_view.h"
#include "game/character/show/skill_fortify_panel.h"
#include "game/gui/scene_view.h"

class CharacterStrengthView : public BaseSceneView {
  PARTS(CardRow, cards)
  PARTS(Button, left, right)
  PARTS(Tabs, tab)
  PARTS(Many<Node>, tabBadges)
  PARTS(LimitBreakView, limitBreakView)
  PARTS(SkillFortifyPanelView, skillFortifyPanelView)
  PARTS(CurrentSkillStatusView, skillStatus)
  PARTS(LimitBreakStatusView, limitBreakStatus)

 public:
  Task<> Initialize() override;
  TutorialEnums::FunctionType Explains() const override;

 protected:
  void Shown() override;
  void ShowRecord() override;

 private:
  void Show(int index);
  void ShowRow();  // it wraps around only on the tab of skills
  void ShowArrows();
  void ShowBadges();
  UserCharacters _among, _cards;
  int _index = 0;
  std::set<int> _seenTabs;  // of this card, since something has changed
};
