#include "game/character/filter_sort.h"

#include "game/character/filter_sort_popup.h"
#include "game/gui/icons/picture_addresses.h"

void FilterSort::Initialize(UserCharacters cards, std::function<void(UserCharacters)> filterAction) {
  _userCharacters = std::move(cards);
  _filterAction = std::move(filterAction);
  filterButton.OnClick([this] { return OpenPopup(FilterSortPopup::FilterTab); });
  sortButton.OnClick([this] { return OpenPopup(FilterSortPopup::SortTab); });
  orderButton.OnClick([this] {
    FilterSortContext context = CachedUserContext();
    context.IsDescendent = !context.IsDescendent;
    CacheUserContext(context);
    Apply();
  });
  Apply();
}

Task<> FilterSort::OpenPopup(int tab) {
  const auto chosen = co_await ::Open<FilterSortPopup>(CachedUserContext(), tab);
  if (!chosen) co_return;
  CacheUserContext(*chosen);
  Apply();
}

void FilterSort::Apply() {
  const FilterSortContext& context = CachedUserContext();
  ViewControl(context);
  _filterAction(UserFilterAndSort(_userCharacters, context));
}

void FilterSort::ViewControl(const FilterSortContext& context) {
  filterButton.Style(context.IsFilterChanged() ? "selected" : "secondary");
  filterButton.SetIcon(context.IsFilterChanged() ? "icon/filter/ffe9a0" : "icon/filter");
  sortButton.SetText(std::string(NameOf(context.Sort)));
  orderButton.SetText(context.IsDescendent ? "▼" : "▲");
  for (std::size_t i = 0; i < attributeMarks.size(); ++i) {
    const bool isChosen = i < context.Attributes.size();
    attributeMarks[i].Show(isChosen);
    if (isChosen) attributeMarks[i].Load(AttributeAddress(context.Attributes[i]));
  }
  filterText.Show(context.IsFilterChanged());
  filterText.Set(context.Attributes.empty() ? "絞り込み中" : "で絞り込み中");
}
