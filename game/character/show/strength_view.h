// Where one card grows: its limit is broken, its skills are raised. The player pages through the cards that the screen
// before has shown.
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
  void ShowRow();  // only where skills are raised does it go round
  void ShowArrows();
  void ShowBadges();
  UserCharacters _among, _cards;
  int _index = 0;
  std::set<int> _seenTabs;  // of this card, since something has changed
};
