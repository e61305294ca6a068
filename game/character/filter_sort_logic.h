// Filters and sorts the player's cards.
#pragma once
#include <memory>

#include "game/character/filter_sort_context.h"
#include "game/character/user_character_model.h"

using UserCharacters = std::vector<std::shared_ptr<UserCharacterModel>>;

// The cards that meet all conditions. Cards that are equal in what they are sorted by go by their ids.
UserCharacters UserFilterAndSort(const UserCharacters& cards, const FilterSortContext& context);
// By character, then card: the order in which lists begin.
UserCharacters DefineNormalizedUserCharacters(UserCharacters cards);

// The conditions in force. Every list of the player's cards goes by them until the program ends; of the next run, the
// direction remains.
const FilterSortContext& CachedUserContext();
void CacheUserContext(const FilterSortContext& context);

std::string_view NameOf(SortType sort);  // レアリティ順
