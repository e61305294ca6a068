#include "game/character/show/filter_sort.h"

#include "game/character/show/filter_sort_popup.h"
#include "game/master/picture_addresses.h"

void FilterSort::Initialize(FilterType type, std::function<void(const FilterSortContext&)> filterAction) {
  _type = type;
  _filterAction = std::move(filterAction);
  filterButton.OnClick([this] { return OpenPopup(FilterSortPopup::FilterTab); });
  sortButton.OnClick([this] { return OpenPopup(FilterSortPopup::SortTab); });
  orderButton.OnClick([this] {
    FilterSortContext context = CachedContext(_type);
    context.IsDescendent = !context.IsDescendent;
    CacheContext(context);
    Apply();
  });
  Apply();
}

Task<> FilterSort::OpenPopup(int tab) {
  const FilterSortContext before = CachedContext(_type);
  if (const auto chosen = co_await ::Open<FilterSortPopup>(before, tab)) CacheContext(*chosen);
  if (CachedContext(_type) != before) Apply();
}

void FilterSort::Apply() {
  const FilterSortContext& context = CachedContext(_type);
  ViewControl(context);
  _filterAction(context);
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
