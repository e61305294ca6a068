#include "game/card/skill_fortify_rules.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>

#include "engine/base/format.h"
#include "game/core/collections.h"
#include "game/master/consts.h"
#include "game/master/rarity.h"

static int RankOf(const UserCharacterModel& card) { return FactsOf(card.Rarity()).Sheets; }

int DefineCostPerFortifyCharacters(CardList materials) {
  return Sum(materials, [](const auto* card) { return ConstOr(FactsOf(card->Rarity()).FortifyCostKey, 0); });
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
      Sum(materials, [&](const auto* card) { return RankOf(*card) < RankOf(base) ? 3 : card->TotalSkillLevel(); });
  return std::min(gain, base.TotalSkillMaxLevel() - base.TotalSkillLevel());
}

void SetSkillFortifyOverrideCondition(std::span<const std::shared_ptr<UserCharacterModel>> cards) {
  std::unordered_map<const CharacterSeriesAppearanceModel*, std::vector<UserCharacterModel*>> looks;
  for (const auto& card : cards) looks[card->CharacterSeriesAppearanceMaster].push_back(card.get());
  for (const auto& [look, twins] : looks) {
    const auto highest = std::ranges::max(twins, {}, &UserCharacterModel::Rarity)->Rarity();
    for (UserCharacterModel* taker : twins) {
      taker->CanOverrideLimitBreak =
          taker->Rarity() == highest && std::ranges::any_of(twins, [&](const UserCharacterModel* giver) {
            return giver->Rarity() < highest && taker->CanYouOverrideLimitBreakPanelBy(*giver);
          });
    }
  }
}

void PartitionLimitBreakOverridenCondition(const UserCharacterModel& base,
                                           std::span<std::shared_ptr<UserCharacterModel>> materials) {
  std::ranges::stable_partition(materials, [&](const auto& one) { return base.CanYouOverrideLimitBreakPanelBy(*one); });
}

std::vector<const UserCharacterModel*> FilterSkillFortifyCharacters(const UserCharacterModel& base, CardList cards,
                                                                    bool isRecommended, CardList leaders) {
  using List = std::vector<const UserCharacterModel*>;
  const int most = base.TotalSkillMaxLevel();
  if (base.TotalSkillLevel() == most) return {};
  const auto bySkill = [](const UserCharacterModel* card) { return card->TotalSkillLevel(); };
  const auto inOrder = [&](List list) {
    std::ranges::stable_sort(list, {}, bySkill);
    std::ranges::stable_sort(list, std::greater(), [](const auto* card) { return card->Rarity(); });
    return list;
  };
  List candidates;
  std::ranges::copy_if(cards, std::back_inserter(candidates), [&](const auto* card) {
    return card->CharacterSeriesAppearanceMaster == base.CharacterSeriesAppearanceMaster;
  });
  if (!isRecommended) return inOrder(candidates);

  List same, lower;
  for (const UserCharacterModel* card : candidates) {
    const bool isMaxed = card->TotalSkillLevel() == card->TotalSkillMaxLevel();
    const bool isFree = !card->IsProtect() && !card->IsFavorite && !card->InDeckLink && !card->InDeckSlot &&
                        !card->IsTraining && std::ranges::find(leaders, card) == leaders.end();
    if (!isFree) continue;
    if (!isMaxed && card->Rarity() == base.Rarity()) same.push_back(card);
    if (isMaxed && RankOf(*card) == RankOf(base) - 1) lower.push_back(card);
  }
  same = inOrder(same);
  List picked;
  if (same.size() >= 9) {
    std::ranges::stable_sort(same, {}, bySkill);
    int sum = base.TotalSkillLevel();
    for (const UserCharacterModel* card : same) {
      sum += card->TotalSkillLevel();
      if (most >= sum) picked.push_back(card);
    }
    return picked;
  }
  int need = most - base.TotalSkillLevel();
  for (const UserCharacterModel* card : same) {
    picked.push_back(card);
    if (need <= card->TotalSkillLevel()) return picked;
    need -= card->TotalSkillLevel();
  }
  for (const UserCharacterModel* card : inOrder(lower)) {
    if (need < 2) break;
    picked.push_back(card);
    need -= card->TotalSkillLevel();
  }
  return picked;
}

bool CanIBadgeForSkillFortify(const UserCharacterModel& card, CardList cards) {
  const bool hasTwin = std::ranges::any_of(cards, [&](const auto* one) {
    return one->ObjectCd != card.ObjectCd && one->CharacterCardId == card.CharacterCardId;
  });
  if (!hasTwin || card.TotalSkillLevel() == card.TotalSkillMaxLevel()) return false;
  const auto picked = FilterSkillFortifyCharacters(card, cards, true);
  return !picked.empty() && std::ranges::find(picked, card.ObjectCd, &UserCharacterModel::ObjectCd) == picked.end();
}
