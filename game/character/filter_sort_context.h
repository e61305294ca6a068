// The filter and the order of a list of cards.
#pragma once
#include <string_view>
#include <vector>

#include "game/enums/character_enums.h"

// The lists that can be filtered. Each has its own conditions.
enum class FilterType { UserCharacterModel, CharacterCard, SecretCard };

enum class SortType : int {
  None = 0,
  Rarity = 1,
  Time = 2,
  Character = 3,
  Count = 4,
  TotalPower = 5,
  Level = 6,
  SkillLevel = 7,
  Hp = 8,
  Atk = 9,
  Def = 10,
  Spd = 11,
  ByIndex = 12  // of secret cards
};
// All cards, only those whose limit break (or skills) is at its maximum, or only the others.
enum class MaxFilterType : int { None = 0, Max = 1, NotMax = 2 };
enum class WhereFilterType : int { All = 0, NotEvent = 1, Event = 2 };

struct FilterSortContext {
  FilterType Type = FilterType::UserCharacterModel;
  std::vector<CharacterEnums::Rarity> Rarities;
  std::vector<CharacterEnums::Race> Races;  // hidden ones
  std::vector<CharacterEnums::Attribute> Attributes;
  std::vector<CharacterEnums::Attitude> Attitudes;
  std::vector<int> SeriesIds, TagSkillIds;
  bool IsTagSkillsAndCondition = false;             // a card needs all of TagSkillIds, not just one
  std::vector<CharacterEnums::Parameter> Passives;  // secret cards that raise one of these
  bool IsLocked = false;
  bool DoYouHave = false;  // only the secret cards that the player has
  WhereFilterType Where = WhereFilterType::All;
  MaxFilterType KaltorMax = MaxFilterType::None, SkillMax = MaxFilterType::None;
  SortType Sort = SortType::Character;
  bool IsDescendent = false;

  bool operator==(const FilterSortContext&) const = default;
  // Hiding all races counts only in the library. In other lists it hides none.
  bool HidesRaces() const {
    constexpr std::size_t allRaces = 2;
    return Races.size() < allRaces ? !Races.empty() : Type == FilterType::CharacterCard;
  }
  // Shows all cards again; the order stays.
  void Clean() { *this = {.Type = Type, .Sort = Sort, .IsDescendent = IsDescendent}; }
  bool IsFilterChanged() const {
    FilterSortContext clean = *this;
    clean.Clean();
    return *this != clean;
  }
};
