// Filters and sorts cards: the player's, those of the library, and secret cards.
#pragma once
#include <set>

#include "game/character/filter_sort_context.h"
#include "game/character/players_cards.h"
#include "game/master/player_rows.h"

// The cards that meet all conditions. Cards that are equal in what they are sorted by go by their ids.
UserCharacters UserFilterAndSort(const UserCharacters& cards, const FilterSortContext& context);
std::vector<const CharacterCardModel*> FilterAndSortBy(const std::vector<const CharacterCardModel*>& cards,
                                                       const FilterSortContext& context);
std::vector<const SecretCardModel*> FilterAndSortBy(std::vector<const SecretCardModel*> cards,
                                                    const std::set<int>& owned, const FilterSortContext& context);
// By character, then card: the order in which lists begin.
UserCharacters DefineNormalizedUserCharacters(UserCharacters cards);

// The conditions in force. Every list of the same kind goes by them until the program ends; in the next run only the
// direction is left.
const FilterSortContext& CachedContext(FilterType type);
void CacheContext(const FilterSortContext& context);

std::vector<SortType> SortsOf(FilterType type);
std::string_view NameOf(SortType sort);  // レアリティ順
