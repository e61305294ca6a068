// The bar above a list of cards: what is shown, in which order and direction.
#pragma once
#include "game/character/filter_sort_logic.h"
#include "game/gui/bar_button.h"

class FilterSort : public Node {
  PARTS(Many<Image>, attributeMarks)
  PARTS(Text, filterText)
  PARTS(BarButton, filterButton, sortButton, orderButton)

 public:
  // The function shows the list by these conditions: now, and whenever the player changes something.
  void Initialize(FilterType type, std::function<void(const FilterSortContext&)> filterAction);

 private:
  Task<> OpenPopup(int tab);
  void Apply();
  void ViewControl(const FilterSortContext& context);

  FilterType _type = FilterType::UserCharacterModel;
  std::function<void(const FilterSortContext&)> _filterAction;
};
