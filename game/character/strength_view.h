// Where one card grows: its limit is broken, its skills are raised. The player pages through the cards that the screen
// before has shown.
#pragma once
#include "game/character/character_card.h"
#include "game/character/filter_sort_logic.h"
#include "game/character/limit_break_view.h"
#include "game/character/skill_fortify_panel.h"
#include "game/gui/scene_view.h"

// The cards between which the player pages; all, where nobody says.
inline constexpr Key<UserCharacters> FilteredCharacterList{"FILTERED_CHARACTER_LIST"};

class CharacterStrengthView : public BaseSceneView {
  PARTS(CharacterCard, card, previousCard, nextCard)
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
  void ShowRecord() override;

 private:
  void Show(int index);
  void UpdateView();
  void Turn(int by) { Show((_index + by + int(_cards.size())) % std::max(int(_cards.size()), 1)); }
  UserCharacters _cards;
  int _index = 0;
};
