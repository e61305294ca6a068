// Raising a card's skills with other cards, which are used up, or with books: what it costs, and what it brings. The
// server goes by the same rules.
#pragma once
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "game/card/user_character_model.h"

using CardList = std::span<const std::shared_ptr<UserCharacterModel>>;

inline constexpr std::size_t MostFortifyMaterials = 10;

int DefineCostPerFortifyCharacters(CardList materials);
std::string DefineCostPerFortify(CardList materials);          // "×1200"
int CostPerFortify(CharacterEnums::Rarity rarity, int count);  // with that many books
std::string DefineCostPerFortify(CharacterEnums::Rarity rarity, int count);

double SkillFortifyChance(const UserCharacterModel& base, const UserCharacterModel& material);             // 0 to 1
std::string ComputeSkillPercentageBy(const UserCharacterModel& base, const UserCharacterModel& material);  // per cent
int ComputeExpectedSkillLevelUpBy(const UserCharacterModel& base, CardList materials);
