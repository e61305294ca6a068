#include "game/character/show/filter_sort_popup.h"

#include <algorithm>
#include <map>

#include "game/character/filter_sort_logic.h"
#include "game/character/show/multi_select_popup.h"
#include "game/gui/popup_samples.h"
#include "game/player/library_collection_manager.h"

namespace {

using namespace CharacterEnums;

// What the switches of each row stand for, in the order of the layout.
constexpr Rarity RarityValues[] = {Rarity::None,  // all of them
                                   Rarity::N,    Rarity::R, Rarity::RPlus, Rarity::SR, Rarity::SRPlus};
constexpr Attribute AttributeValues[] = {Attribute::Power,     Attribute::Hard, Attribute::Speed,  Attribute::Soul,
                                         Attribute::Technique, Attribute::None, Attribute::Support};
constexpr Attitude AttitudeValues[] = {Attitude::None, Attitude::Full, Attitude::Passionate, Attitude::Cool,
                                       Attitude::Evil};
constexpr Race RaceValues[] = {Race::Monster, Race::Spirits};
constexpr Parameter PassiveValues[] = {Parameter::Hp, Parameter::Atk, Parameter::Def};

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

using Names = std::map<int, std::string>;

const UserLibraryModel& Library() { return App::Get<LibraryCollectionManager>().Library; }

MultiSelectPopup::Question Ask(std::string title, std::string nothing, const Names& options) {
  return {.Title = std::move(title), .Nothing = std::move(nothing), .Options = {options.begin(), options.end()}};
}

// "灯籠町の人々 ほか2件"
std::string Summary(const std::vector<int>& ids, std::string first) {
  if (ids.empty()) return "すべて";
  return ids.size() == 1 ? first : Format("{0} ほか{1}件", first, ids.size() - 1);
}

}  // namespace

void FilterSortPopup::Fill(const FilterSortContext& context, int openTab) {
  ShowRowsFor(context.Type);
  tab.SetTexts({"フィルター", "並び替え"});
  tab.Index = openTab;
  tab.Index.Listen(this, [this](int index) {
    filterPanel.Show(index == FilterTab);
    sortPanel.Show(index == SortTab);
    buttonClean.Enable(index == FilterTab);
  });
  seriesFilter.OnClick([this] { return ChooseSeries(); });
  tagSkillFilter.OnClick([this] { return ChooseTagSkills(); });
  buttonClean.OnClick([this] {
    FilterSortContext applied = CachedContext(_context.Type), shown = Get();
    applied.Clean();
    CacheContext(applied);  // at once, whichever way the player leaves
    shown.Clean();
    Set(shown);  // a chosen order waits for OK
  });
  buttonExecute.OnClick([this] { Reply(Get()); });
  for (std::size_t i = 0; i < rarityToggles.size(); ++i) {
    rarityToggles[i].Clicked.Listen(this, [this, i] { ShowAllRarities(i == 0); });
  }
  Set(context);
}

void FilterSortPopup::ShowRowsFor(FilterType type) {
  const bool isSecret = type == FilterType::SecretCard, isOwned = type == FilterType::UserCharacterModel;
  cardRows.Show(!isSecret);
  passiveRow.Show(isSecret);
  haveBox.Show(isSecret);
  lockedBox.Show(isOwned);
  growthBox.Show(isOwned);
  _sorts = SortsOf(type);
  std::vector<std::string> names;
  for (const SortType each : _sorts) names.emplace_back(NameOf(each));
  sort.SetTexts(names);
}

void FilterSortPopup::Set(const FilterSortContext& context) {
  _context = context;
  Switch(rarityToggles, RarityValues, context.Rarities);
  ShowAllRarities(false);
  Switch(attributeToggles, AttributeValues, context.Attributes);
  Switch(attitudeToggles, AttitudeValues, context.Attitudes);
  Switch(raceToggles, RaceValues, context.Races);
  Switch(passiveToggles, PassiveValues, context.Passives);
  isLocked.On = context.IsLocked;
  have.On = context.DoYouHave;
  getAt.Index = int(context.Where);
  isKaltor.Index = int(context.KaltorMax);
  isSkillMax.Index = int(context.SkillMax);
  ShowSelections();
  const auto order = std::ranges::find(_sorts, context.Sort);
  sort.Index = order == _sorts.end() ? 0 : int(order - _sorts.begin());
}

// The first switch stands for all rarities: it is on as long as no other one is, and a tap on it switches the others
// off.
void FilterSortPopup::ShowAllRarities(bool wanted) {
  bool isAnyOn = false;
  for (std::size_t i = 1; i < rarityToggles.size(); ++i) {
    if (wanted) rarityToggles[i].On = false;
    isAnyOn |= rarityToggles[i].On;
  }
  rarityToggles[0].On = !isAnyOn;
}

FilterSortContext FilterSortPopup::Get() {
  FilterSortContext context = _context;
  context.Rarities = Chosen(rarityToggles, RarityValues);
  std::erase(context.Rarities, Rarity::None);
  context.Attributes = Chosen(attributeToggles, AttributeValues);
  context.Attitudes = Chosen(attitudeToggles, AttitudeValues);
  context.Races = Chosen(raceToggles, RaceValues);
  context.Passives = Chosen(passiveToggles, PassiveValues);
  context.IsLocked = isLocked.On;
  context.DoYouHave = have.On;
  context.Where = WhereFilterType(int(getAt.Index));
  context.KaltorMax = MaxFilterType(int(isKaltor.Index));
  context.SkillMax = MaxFilterType(int(isSkillMax.Index));
  context.Sort = _sorts[std::size_t(int(sort.Index))];
  // What hides no card is no filter.
  if (!context.HidesRaces()) context.Races.clear();
  if (context.TagSkillIds.empty()) context.IsTagSkillsAndCondition = false;
  return context;
}

Task<> FilterSortPopup::ChooseSeries() {
  Names options;
  for (const int id : DefineUserOwnedUniqueSeriesIds(Library())) options[id] = SeriesMap.OrFirst(id).SeriesName;
  const auto chosen = co_await ::Open<MultiSelectPopup>(Ask("所属選択", "現在所属がありません。", options),
                                                        MultiSelection{_context.SeriesIds});
  if (!chosen) co_return;
  _context.SeriesIds = chosen->Ids;
  ShowSelections();
}

Task<> FilterSortPopup::ChooseTagSkills() {
  Names options;
  for (const int id : DefineUserOwnedUniqueTagSkillIds(Library())) options[id] = TagMap.OrFirst(id).TagName;
  auto question = Ask("タッグスキル選択", "発動済みのタッグスキルがありません。", options);
  question.CanBeAnd = true;
  const auto chosen = co_await ::Open<MultiSelectPopup>(
      question, MultiSelection{_context.TagSkillIds, _context.IsTagSkillsAndCondition});
  if (!chosen) co_return;
  _context.TagSkillIds = chosen->Ids;
  _context.IsTagSkillsAndCondition = chosen->IsAndCondition;
  ShowSelections();
}

void FilterSortPopup::ShowSelections() {
  const auto& series = _context.SeriesIds;
  const auto& tags = _context.TagSkillIds;
  seriesFilter.SetText(Summary(series, series.empty() ? "" : SeriesMap.OrFirst(series[0]).SeriesName));
  seriesFilter.Style(series.empty() ? "secondary" : "selected");
  tagSkillFilter.SetText(Summary(tags, tags.empty() ? "" : TagMap.OrFirst(tags[0]).TagName));
  tagSkillFilter.Style(tags.empty() ? "secondary" : "selected");
}

extern constexpr PopupSamples FilterSortSamples = {
    {"FilterSortPopup", [](PopupManager& by) { by.Run(by.Open<FilterSortPopup>(FilterSortContext(), 0)); }},
    {"SecretCardFilterPopup", [](PopupManager& by) {
       by.Run(
           by.Open<FilterSortPopup>(FilterSortContext{.Type = FilterType::SecretCard, .Sort = SortType::ByIndex}, 0));
     }}};
