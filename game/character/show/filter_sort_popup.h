// Chooses what a list of cards shows, and its order. The answer is the new conditions.
#pragma once
#include "engine/ui/dropdown.h"
#include "game/character/filter_sort_context.h"
#include "game/gui/bar_button.h"
#include "game/gui/popup_manager.h"

// An option for each way to sort.
class SortChoice : public Choice {};

class FilterSortPopup : public PopupWindowBase {
  PARTS(Text, title)
  PARTS(Tabs, tab)
  PARTS(Node, filterPanel, sortPanel)
  PARTS(Node, cardRows, passiveRow, lockedBox, growthBox, haveBox)  // not every kind of list has them all
  PARTS(Many<PickButton>, rarityToggles, attributeToggles, attitudeToggles, raceToggles, passiveToggles)
  PARTS(Toggle, isLocked, have)
  PARTS(Dropdown, getAt, isKaltor, isSkillMax)
  PARTS(SortChoice, sort)
  PARTS(BarButton, seriesFilter, tagSkillFilter)
  PARTS(OrbelButton, buttonClean, buttonExecute)

 public:
  using Answer = FilterSortContext;
  enum { FilterTab, SortTab };
  void Fill(const FilterSortContext& context, int openTab);

 private:
  void Set(const FilterSortContext& context);
  FilterSortContext Get();

  Task<> ChooseSeries();
  Task<> ChooseTagSkills();
  void ShowSelections();
  void ShowAllRarities(bool wanted);
  void ShowRowsFor(FilterType type);

  std::vector<SortType> _sorts;
  FilterSortContext _context;  // holds what has no switch of its own
};
