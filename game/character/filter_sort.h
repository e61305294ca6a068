// The bar above a list of the player's cards: what is shown, in which order and direction.
#pragma once
#include "game/character/filter_sort_logic.h"
#include "game/gui/bar_button.h"

class FilterSort : public Node {
  PARTS(Many<Image>, attributeMarks)
  PARTS(Text, filterText)
  PARTS(BarButton, filterButton, sortButton, orderButton)

 public:
  // The function gets the cards to show: now, and whenever the player changes something.
  void Initialize(UserCharacters cards, std::function<void(UserCharacters)> filterAction);

 private:
  Task<> OpenPopup(int tab);
  void Apply();
  void ViewControl(const FilterSortContext& context);

  UserCharacters _userCharacters;
  std::function<void(UserCharacters)> _filterAction;
};
