#include "game/card/skill_fortify_rules.h"

#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "game/core/collections.h"
#include "game/master/consts.h"
#include "game/master/rarity.h"

static int RankOf(const UserCharacterModel& card) { return FactsOf(card.Rarity()).Sheets; }

int DefineCostPerFortifyCharacters(CardList materials) {
  return Sum(materials, [](const auto& card) { return ConstOr(FactsOf(card->Rarity()).FortifyCostKey, 0); });
}
std::string DefineCostPerFortify(CardList materials) {
  return Format("×{0}", DefineCostPerFortifyCharacters(materials));
}
int CostPerFortify(CharacterEnums::Rarity rarity, int count) {
  return count * ConstOr(FactsOf(rarity).FortifyCostKey, 0);
}
std::string DefineCostPerFortify(CharacterEnums::Rarity rarity, int count) {
  return Format("×{0}", CostPerFortify(rarity, count));
}

// A material of a lower rarity succeeds the more surely the better its skills are.
double SkillFortifyChance(const UserCharacterModel& base, const UserCharacterModel& material) {
  const int lower = RankOf(base) - RankOf(material);
  if (lower <= 0 || material.TotalSkillMaxLevel() == 0) return lower <= 0 ? 1 : 0;
  const float share = float(material.TotalSkillLevel()) / float(material.TotalSkillMaxLevel());
  return share / std::pow(double(lower), 4);
}
std::string ComputeSkillPercentageBy(const UserCharacterModel& base, const UserCharacterModel& material) {
  const double chance = SkillFortifyChance(base, material) * 100;
  if (chance <= 0) return "0";
  return chance >= 1 ? std::to_string(int(chance)) : Format("{0:F1}", chance);
}

int ComputeExpectedSkillLevelUpBy(const UserCharacterModel& base, CardList materials) {
  const int gain =
      Sum(materials, [&](const auto& card) { return RankOf(*card) < RankOf(base) ? 3 : card->TotalSkillLevel(); });
  return std::min(gain, base.TotalSkillMaxLevel() - base.TotalSkillLevel());
}
