// What depends on a card's rarity.
#pragma once
#include <string_view>

#include "game/enums/character_enums.h"

struct RarityFacts {
  CharacterEnums::Rarity Rarity;
  std::string_view Name, Word;  // Name: as players see it; Word: without signs
  int Sheets;                   // sheets for limit breaks; each raises the highest level by 20
  int SkillFortifyItem;
  std::string_view MaxLevelKey, FortifyCostKey;  // keys in ConstMap
};
inline constexpr RarityFacts Rarities[] = {
    {CharacterEnums::Rarity::N, "N", "N", 1, 6001, "card_n_max_level", "card_skill_level_up_marca_n"},
    {CharacterEnums::Rarity::R, "R", "R", 2, 6002, "card_r_max_level", "card_skill_level_up_marca_r"},
    {CharacterEnums::Rarity::RPlus, "R+", "RPlus", 3, 6003, "card_r_plus_max_level", "card_skill_level_up_marca_pr"},
    {CharacterEnums::Rarity::SR, "SR", "SR", 4, 6004, "card_sr_max_level", "card_skill_level_up_marca_sr"},
    {CharacterEnums::Rarity::SRPlus, "SR+", "SRPlus", 5, 6005, "card_sr_plus_max_level",
     "card_skill_level_up_marca_psr"}};
// For unknown rarities: no limit break sheet, and otherwise the lowest values.
inline constexpr RarityFacts UnknownRarity = {CharacterEnums::Rarity::None, "N", "N", 0, 6005, "card_n_max_level",
                                              "card_skill_level_up_marca_n"};

constexpr const RarityFacts& FactsOf(CharacterEnums::Rarity rarity) {
  for (const RarityFacts& facts : Rarities) {
    if (facts.Rarity == rarity) return facts;
  }
  return UnknownRarity;
}
