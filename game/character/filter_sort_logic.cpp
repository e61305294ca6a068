#include "game/character/filter_sort_logic.h"

#include <algorithm>
#include <charconv>
#include <map>

#include "game/character/card_make.h"
#include "game/core/preference.h"
#include "game/player/library_rules.h"

namespace {

using Card = UserCharacterModel;

template <class T>
bool Has(const std::vector<T>& values, const T& value) {
  return std::ranges::find(values, value) != values.end();
}
// Without a choice all values are kept.
template <class T>
bool Keeps(const std::vector<T>& chosen, const T& value) {
  return chosen.empty() || Has(chosen, value);
}
bool Keeps(MaxFilterType wanted, bool isMax) {
  return wanted == MaxFilterType::None || isMax == (wanted == MaxFilterType::Max);
}

bool KeepsTags(const FilterSortContext& context, const Card& card) {
  if (context.TagSkillIds.empty()) return true;
  const auto carries = [&](int id) { return std::ranges::count(card.TagModels(), id, &TagModel::TagId) > 0; };
  return context.IsTagSkillsAndCondition ? std::ranges::all_of(context.TagSkillIds, carries)
                                         : std::ranges::any_of(context.TagSkillIds, carries);
}

bool KeepsOrigin(const FilterSortContext& context, const Card& card) {
  if (context.Where == WhereFilterType::All) return true;
  return card.CharacterCardMaster().IsEvent == (context.Where == WhereFilterType::Event ? 1 : 0);
}

bool Keeps(const FilterSortContext& context, const Card& card) {
  return Keeps(context.Rarities, card.Rarity()) && (!context.HidesRaces() || !Has(context.Races, card.Race())) &&
         Keeps(context.Attributes, card.Attribute()) && Keeps(context.Attitudes, card.Attitude()) &&
         (!context.IsLocked || card.IsProtect()) && Keeps(context.SeriesIds, card.CharacterSeriesMaster().SeriesId) &&
         KeepsTags(context, card) && KeepsOrigin(context, card) &&
         Keeps(context.KaltorMax, card.IsLimitBreakMaxedOut()) && Keeps(context.SkillMax, card.IsSkillLevelsMax());
}

std::int64_t RegisteredAt(const Card& card) {  // digits, from the year on
  std::int64_t date = 0;
  std::from_chars(card.RegisterDate.data(), card.RegisterDate.data() + card.RegisterDate.size(), date);
  return date;
}

struct SortRule {
  SortType Sort;
  std::string_view Name;
  std::int64_t (*KeyOf)(const Card&);
  bool ThenById = true;  // else equal cards stay as they were
};
constexpr SortRule Rules[] = {
    {SortType::Rarity, "レアリティ順", [](const Card& card) { return std::int64_t(card.Rarity()); }, false},
    {SortType::Time, "入手順", RegisteredAt},
    {SortType::Character, "キャラ順",
     [](const Card& card) { return std::int64_t(card.CharacterSeriesMaster().CharacterSeriesId); }, false},
    {SortType::Count, "所持数順", nullptr},
    {SortType::TotalPower, "総合力順", [](const Card& card) { return std::int64_t(card.GetViewDeckTotalPower()); }},
    {SortType::Level, "レベル順", [](const Card& card) { return std::int64_t(card.Level); }},
    {SortType::SkillLevel, "スキル順", [](const Card& card) { return std::int64_t(card.TotalSkillLevel()); }},
    {SortType::Hp, "体力順", [](const Card& card) { return std::int64_t(card.ViewDeckStats().Hp); }},
    {SortType::Atk, "攻撃力順", [](const Card& card) { return std::int64_t(card.ViewDeckStats().Atk); }},
    {SortType::Def, "守備力順", [](const Card& card) { return std::int64_t(card.ViewDeckStats().Def); }},
    {SortType::Spd, "スピード順",
     [](const Card& card) { return std::int64_t(card.CharacterSeriesAppearanceMaster().Speed); }},
};

// Computes the key once for each card. Cards with equal keys keep their order.
template <class KeyOf>
void SortBy(UserCharacters& cards, bool isDescendent, KeyOf keyOf) {
  using Key = std::invoke_result_t<KeyOf&, const Card&>;
  std::vector<std::pair<Key, std::shared_ptr<Card>>> order;
  order.reserve(cards.size());
  for (auto& card : cards) order.emplace_back(keyOf(*card), std::move(card));
  constexpr auto key = [](const auto& entry) -> const Key& { return entry.first; };
  if (isDescendent)
    std::ranges::stable_sort(order, std::greater(), key);
  else
    std::ranges::stable_sort(order, std::less(), key);
  std::ranges::transform(order, cards.begin(), [](auto& entry) { return std::move(entry.second); });
}

// Cards of which the player has equally many stay together, in the order in which they first come.
void SortByCount(UserCharacters& cards, bool isDescendent) {
  struct Kind {
    int First, Count;
  };
  std::map<int, Kind> kinds;
  for (const auto& card : cards) ++kinds.try_emplace(card->CharacterCardId, int(kinds.size()), 0).first->second.Count;
  SortBy(cards, isDescendent, [&](const Card& card) {
    const Kind& kind = kinds.at(card.CharacterCardId);
    return std::pair(kind.Count, isDescendent ? -kind.First : kind.First);
  });
}

struct FilterSortCache {
  std::map<FilterType, FilterSortContext> Contexts;
};
Preference<int> StoredDirection(FilterType type) {
  constexpr const char* names[] = {"characters_FilerSort", "libCharacter_FilerSort", "secretCard_FilerSort"};
  return Preference<int>(names[int(type)]);
}

}  // namespace

UserCharacters UserFilterAndSort(const UserCharacters& cards, const FilterSortContext& context) {
  UserCharacters kept;
  std::ranges::copy_if(cards, std::back_inserter(kept), [&](const auto& card) { return Keeps(context, *card); });
  const auto rule = std::ranges::find(Rules, context.Sort, &SortRule::Sort);
  if (rule == std::end(Rules)) return kept;
  if (!rule->KeyOf)
    SortByCount(kept, context.IsDescendent);
  else if (rule->ThenById)
    SortBy(kept, context.IsDescendent,
           [&](const Card& card) { return std::pair(rule->KeyOf(card), card.CharacterCardId); });
  else
    SortBy(kept, context.IsDescendent, rule->KeyOf);
  return kept;
}

UserCharacters DefineNormalizedUserCharacters(UserCharacters cards) {
  SortBy(cards, false,
         [](const Card& card) { return std::pair(card.CharacterMaster().CharacterId, card.CharacterCardId); });
  return cards;
}

// Filters and sorts cards of the library by their highest possible values.
std::vector<const CharacterCardModel*> FilterAndSortBy(const std::vector<const CharacterCardModel*>& cards,
                                                       const FilterSortContext& context) {
  UserCharacters best;
  for (const CharacterCardModel* card : cards) best.push_back(std::make_shared<Card>(CreateByCatalog(*card)));
  std::vector<const CharacterCardModel*> kept;
  for (const auto& card : UserFilterAndSort(best, context)) kept.push_back(&card->CharacterCardMaster());
  return kept;
}

std::vector<const SecretCardModel*> FilterAndSortBy(std::vector<const SecretCardModel*> cards,
                                                    const std::set<int>& owned, const FilterSortContext& context) {
  using CharacterEnums::Parameter;
  std::erase_if(cards, [&](const SecretCardModel* card) {
    const bool raises = context.Passives.empty() || (card->HpPlus > 0 && Has(context.Passives, Parameter::Hp)) ||
                        (card->AtkPlus > 0 && Has(context.Passives, Parameter::Atk)) ||
                        (card->DefPlus > 0 && Has(context.Passives, Parameter::Def));
    return !raises || !Keeps(context.Rarities, RarityOf(*card)) ||
           (context.DoYouHave && !owned.contains(card->SecretCardId));
  });
  const auto key = [&](const SecretCardModel* card) {
    return context.Sort == SortType::Rarity ? card->SecretCardRarity : card->SecretCardId;
  };
  if (context.IsDescendent)
    std::ranges::stable_sort(cards, std::greater(), key);
  else
    std::ranges::stable_sort(cards, std::less(), key);
  return cards;
}

const FilterSortContext& CachedContext(FilterType type) {
  const SortType first = type == FilterType::SecretCard ? SortType::ByIndex : SortType::Character;
  auto& contexts = App::Get<FilterSortCache>().Contexts;
  if (!contexts.contains(type))
    contexts[type] = {.Type = type, .Sort = first, .IsDescendent = StoredDirection(type).Get() == 1};
  return contexts[type];
}

void CacheContext(const FilterSortContext& context) {
  App::Get<FilterSortCache>().Contexts[context.Type] = context;
  StoredDirection(context.Type).Set(context.IsDescendent ? 1 : 0);
}

// Cards of the library have no level, date or count, so they cannot be sorted by these.
std::vector<SortType> SortsOf(FilterType type) {
  using enum SortType;
  if (type == FilterType::SecretCard) return {Rarity, ByIndex};
  if (type == FilterType::CharacterCard) return {Rarity, Character, TotalPower, Hp, Atk, Def, Spd};
  return {Rarity, Time, Character, Count, TotalPower, Level, SkillLevel, Hp, Atk, Def, Spd};
}

std::string_view NameOf(SortType sort) {
  const auto rule = std::ranges::find(Rules, sort, &SortRule::Sort);
  return rule == std::end(Rules) ? "番号順" : rule->Name;
}
