// What a card's rarity decides.
#pragma once
#include <string_view>

#include "game/enums/character_enums.h"

struct RarityFacts {
  CharacterEnums::Rarity Rarity;
  std::string_view Name, Word;  // as players see it, and in words
  int Sheets;                   // of the limit break, each worth 20 levels
  int SkillFortifyItem;
  std::string_view MaxLevelKey, FortifyCostKey;  // in the constants
};
inline constexpr RarityFacts Rarities[] = {
    {CharacterEnums::Rarity::N, "N", "N", 1, 6001, "card_n_max_level", "card_skill_level_up_marca_n"},
    {CharacterEnums::Rarity::R, "R", "R", 2, 6002, "card_r_max_level", "card_skill_level_up_marca_r"},
    {CharacterEnums::Rarity::RPlus, "R+", "RPlus", 3, 6003, "card_r_plus_max_level", "card_skill_level_up_marca_pr"},
    {CharacterEnums::Rarity::SR, "SR", "SR", 4, 6004, "card_sr_max_level", "card_skill_level_up_marca_sr"},
    {CharacterEnums::Rarity::SRPlus, "SR+", "SRPlus", 5, 6005, "card_sr_plus_max_level",
     "card_skill_level_up_marca_psr"}};
// A rarity that nobody knows counts as none: no sheet, and otherwise the least of the others.
inline constexpr RarityFacts UnknownRarity = {CharacterEnums::Rarity::None, "N", "N", 0, 6005, "card_n_max_level",
                                              "card_skill_level_up_marca_n"};

constexpr const RarityFacts& FactsOf(CharacterEnums::Rarity rarity) {
  for (const RarityFacts& facts : Rarities) {
    if (facts.Rarity == rarity) return facts;
  }
  return UnknownRarity;
}
