#include "game/character/fortify_materials.h"

#include <algorithm>

#include "game/core/collections.h"
#include "game/master/rarity.h"

namespace {

int SkillsOf(const std::shared_ptr<UserCharacterModel>& card) { return card->TotalSkillLevel(); }

// The rarest first, and of these the ones with the lowest skills.
UserCharacters InOrder(UserCharacters cards) {
  std::ranges::stable_sort(cards, {}, [](const auto& card) { return std::pair(-int(card->Rarity()), SkillsOf(card)); });
  return cards;
}

}  // namespace

void PartitionLimitBreakOverridenCondition(const UserCharacterModel& base, UserCharacters& materials) {
  std::ranges::stable_partition(materials, [&](const auto& one) { return base.CanYouOverrideLimitBreakPanelBy(*one); });
}

UserCharacters FilterSkillFortifyCharacters(const UserCharacterModel& base, const UserCharacters& cards,
                                            bool isRecommended) {
  const int most = base.TotalSkillMaxLevel();
  if (base.TotalSkillLevel() == most) return {};
  UserCharacters candidates;
  std::ranges::copy_if(cards, std::back_inserter(candidates), [&](const auto& card) {
    return &card->CharacterSeriesAppearanceMaster() == &base.CharacterSeriesAppearanceMaster();
  });
  if (!isRecommended) return InOrder(std::move(candidates));

  const int rank = FactsOf(base.Rarity()).Sheets;
  UserCharacters same, lower;
  for (const auto& card : candidates) {
    if (!CanBeMaterial(*card) || IsInDeck(*card)) continue;
    const bool isMaxed = card->TotalSkillLevel() == card->TotalSkillMaxLevel();
    if (!isMaxed && card->Rarity() == base.Rarity()) same.push_back(card);
    if (isMaxed && FactsOf(card->Rarity()).Sheets == rank - 1) lower.push_back(card);
  }
  same = InOrder(std::move(same));
  UserCharacters picked;
  if (same.size() >= 9) {
    int sum = base.TotalSkillLevel();
    for (const auto& card : same) {
      sum += SkillsOf(card);
      if (most >= sum) picked.push_back(card);
    }
    return picked;
  }
  int need = most - base.TotalSkillLevel();
  for (const auto& card : same) {
    picked.push_back(card);
    if (need <= SkillsOf(card)) return picked;
    need -= SkillsOf(card);
  }
  for (const auto& card : InOrder(std::move(lower))) {
    if (need < 2) break;
    picked.push_back(card);
    need -= SkillsOf(card);
  }
  return picked;
}

bool CanIBadgeForSkillFortify(const UserCharacterModel& card, const UserCharacters& cards) {
  const bool hasTwin = std::ranges::any_of(cards, [&](const auto& one) {
    return one->ObjectCd != card.ObjectCd && one->CharacterCardId == card.CharacterCardId;
  });
  if (!hasTwin || card.TotalSkillLevel() == card.TotalSkillMaxLevel()) return false;
  const UserCharacters picked = FilterSkillFortifyCharacters(card, cards, true);
  return !picked.empty() && !FindBy(picked, &UserCharacterModel::ObjectCd, card.ObjectCd);
}
