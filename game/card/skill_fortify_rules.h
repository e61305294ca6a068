// Raising a card's skills with others, which are used up, or with books: what it costs, what it brings, and which cards
// do for it. The server goes by the same rules.
#pragma once
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "game/card/user_character_model.h"

using CardList = std::span<const UserCharacterModel* const>;

inline constexpr std::size_t MostFortifyMaterials = 10;

int DefineCostPerFortifyCharacters(CardList materials);
std::string DefineCostPerFortify(CardList materials);          // "×1200"
int CostPerFortify(CharacterEnums::Rarity rarity, int count);  // with that many books
std::string DefineCostPerFortify(CharacterEnums::Rarity rarity, int count);

double SkillFortifyChance(const UserCharacterModel& base, const UserCharacterModel& material);             // 0 to 1
std::string ComputeSkillPercentageBy(const UserCharacterModel& base, const UserCharacterModel& material);  // per cent
int ComputeExpectedSkillLevelUpBy(const UserCharacterModel& base, CardList materials);

// Cards that raise the base card's skills: all that would do, or those that fit best.
std::vector<const UserCharacterModel*> FilterSkillFortifyCharacters(const UserCharacterModel& base, CardList cards,
                                                                    bool isRecommended, CardList leaders = {});
bool CanIBadgeForSkillFortify(const UserCharacterModel& card, CardList cards);

// A card takes over the limit-break clears of those that are used up for it. Marks each card for which one of lower
// rarity could be, and brings such materials to the front.
void SetSkillFortifyOverrideCondition(std::span<const std::shared_ptr<UserCharacterModel>> cards);
void PartitionLimitBreakOverridenCondition(const UserCharacterModel& base,
                                           std::span<std::shared_ptr<UserCharacterModel>> materials);
