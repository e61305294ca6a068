// The cards whose limit can still be broken. A tap leads to the sheets of a card.
#pragma once
#include "engine/ui/list.h"
#include "game/character/filter_sort.h"
#include "game/character/masked_character_icon.h"
#include "game/gui/scene_view.h"

class LimitBreakQuestView : public BaseSceneView {
  PARTS(List, characters)
  PARTS(Text, empty)
  PARTS(FilterSort, filterSort)

 public:
  Task<> Initialize() override;

 protected:
  void Shown() override { Run(UpdateView()); }

 private:
  Task<> UpdateView();
  void ShowCards(UserCharacters cards);
  Task<> OpenSheets(UserCharacterPtr card);
};
