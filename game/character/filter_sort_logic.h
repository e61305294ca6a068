// Filters and sorts cards: the player's, those of the library, and secret cards.
#pragma once
#include <set>

#include "game/character/filter_sort_context.h"
#include "game/character/players_cards.h"
#include "game/master/player_rows.h"

// Return the cards that meet all conditions. Cards with equal values are sorted by their ids.
UserCharacters UserFilterAndSort(const UserCharacters& cards, const FilterSortContext& context);
std::vector<const CharacterCardModel*> FilterAndSortBy(const std::vector<const CharacterCardModel*>& cards,
                                                       const FilterSortContext& context);
std::vector<const SecretCardModel*> FilterAndSortBy(std::vector<const SecretCardModel*> cards,
                                                    const std::set<int>& owned, const FilterSortContext& context);
// Sorts by character, then by card: the order of a list before the player chooses another one.
UserCharacters DefineNormalizedUserCharacters(UserCharacters cards);

// The filter and order that all lists of this type share until the program ends. Only the direction is kept for the
// next start.
const FilterSortContext& CachedContext(FilterType type);
void CacheContext(const FilterSortContext& context);

std::vector<SortType> SortsOf(FilterType type);
std::string_view NameOf(SortType sort);  // レアリティ順
