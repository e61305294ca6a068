#include "game/character/filter_sort_popup.h"

#include <algorithm>

#include "game/character/filter_sort_logic.h"
#include "game/master/card_rows.h"
#include "game/master/group_rows.h"
#include "game/master/skill_rows.h"

namespace {

using namespace CharacterEnums;

// What the switches of each row stand for, in the order of the layout.
constexpr Rarity RarityValues[] = {Rarity::N, Rarity::R, Rarity::RPlus, Rarity::SR, Rarity::SRPlus};
constexpr Attribute AttributeValues[] = {Attribute::Power,     Attribute::Hard, Attribute::Speed,  Attribute::Soul,
                                         Attribute::Technique, Attribute::None, Attribute::Support};
constexpr Attitude AttitudeValues[] = {Attitude::Full, Attitude::Passionate, Attitude::Cool, Attitude::Evil};
constexpr Race RaceValues[] = {Race::Monster, Race::Spirits};

template <class T, std::size_t Count>
void Switch(Many<PickButton>& toggles, const T (&values)[Count], const std::vector<T>& chosen) {
  for (std::size_t i = 0; i < std::min(Count, toggles.size()); ++i) {
    toggles[i].On = std::ranges::find(chosen, values[i]) != chosen.end();
  }
}

template <class T, std::size_t Count>
std::vector<T> Chosen(Many<PickButton>& toggles, const T (&values)[Count]) {
  std::vector<T> chosen;
  for (std::size_t i = 0; i < std::min(Count, toggles.size()); ++i) {
    if (toggles[i].On) chosen.push_back(values[i]);
  }
  return chosen;
}

// The first option stands for all.
int OptionOf(const std::vector<int>& ids, const std::vector<int>& chosen) {
  const auto found = chosen.empty() ? ids.end() : std::ranges::find(ids, chosen.front());
  return found == ids.end() ? 0 : int(found - ids.begin()) + 1;
}
std::vector<int> IdsAt(const std::vector<int>& ids, int option) {
  return option > 0 && option <= int(ids.size()) ? std::vector<int>{ids[std::size_t(option - 1)]} : std::vector<int>();
}

template <class Table, class Id, class Name>
std::vector<int> Offer(Dropdown& list, const Table& table, Id idOf, Name nameOf) {
  std::vector<std::string> names{"すべて"};
  std::vector<int> ids;
  for (const auto& row : table) {
    ids.push_back(std::invoke(idOf, row));
    names.push_back(std::invoke(nameOf, row));
  }
  list.SetTexts(std::move(names));
  return ids;
}

}  // namespace

void FilterSortPopup::Fill(const FilterSortContext& context, int openTab) {
  _seriesIds = Offer(seriesFilter, SeriesMap, &SeriesModel::SeriesId, &SeriesModel::SeriesName);
  _tagSkillIds = Offer(tagSkillFilter, TagMap, &TagModel::TagId, &TagModel::TagName);
  std::vector<std::string> orders;
  for (int i = 0; i < sort.Count(); ++i) orders.emplace_back(NameOf(SortType(i + 1)));
  sort.SetTexts(orders);
  tab.SetTexts({"フィルター", "並び替え"});
  tab.Index = openTab;
  tab.Index.Listen(this, [this](int index) {
    filterPanel.Show(index == FilterTab);
    sortPanel.Show(index == SortTab);
    buttonClean.Enable(index == FilterTab);
  });
  buttonClean.OnClick([this] {
    FilterSortContext clean = Get();
    clean.Clean();
    Set(clean);
  });
  buttonExecute.OnClick([this] { Reply(Get()); });
  Set(context);
}

void FilterSortPopup::Set(const FilterSortContext& context) {
  _context = context;
  Switch(rarityToggles, RarityValues, context.Rarities);
  Switch(attributeToggles, AttributeValues, context.Attributes);
  Switch(attitudeToggles, AttitudeValues, context.Attitudes);
  Switch(raceToggles, RaceValues, context.Races);
  isLocked.On = context.IsLocked;
  getAt.Index = int(context.Where);
  isKaltor.Index = int(context.KaltorMax);
  isSkillMax.Index = int(context.SkillMax);
  seriesFilter.Index = OptionOf(_seriesIds, context.SeriesIds);
  tagSkillFilter.Index = OptionOf(_tagSkillIds, context.TagSkillIds);
  sort.Index = int(context.Sort) - 1;
}

FilterSortContext FilterSortPopup::Get() {
  FilterSortContext context = _context;
  context.Rarities = Chosen(rarityToggles, RarityValues);
  context.Attributes = Chosen(attributeToggles, AttributeValues);
  context.Attitudes = Chosen(attitudeToggles, AttitudeValues);
  context.Races = Chosen(raceToggles, RaceValues);
  context.IsLocked = isLocked.On;
  context.Where = WhereFilterType(int(getAt.Index));
  context.KaltorMax = MaxFilterType(int(isKaltor.Index));
  context.SkillMax = MaxFilterType(int(isSkillMax.Index));
  context.SeriesIds = IdsAt(_seriesIds, seriesFilter.Index);
  context.TagSkillIds = IdsAt(_tagSkillIds, tagSkillFilter.Index);
  context.Sort = SortType(sort.Index + 1);
  return context;
}
