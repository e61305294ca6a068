#include "game/character/link_bonus.h"

#include <cmath>

#include "engine/base/format.h"
#include "game/master/consts.h"

namespace {

// The additional bonus for what the two cards have in common, in thousandths of the linked card's values.
int BonusOf(const UserCharacterModel& member, const UserCharacterModel& linked, int CharacterModel::* sameBy) {
  int bonus = 0;
  if (member.CharacterMaster().*sameBy == linked.CharacterMaster().*sameBy) bonus += CharacterLinkSameCharacterBonus();
  if (member.Attribute() == linked.Attribute()) bonus += CharacterLinkAttributeBonus();
  if (member.Attitude() == linked.Attitude()) bonus += CharacterLinkAttitudeBonus();
  return bonus;
}

int Share(int thousandths, int value) { return ToInt(std::floor(float(thousandths) * float(value) / 1000)); }

}  // namespace

CardStats DefineCharacterLinkParameterBy(const UserCharacterModel& member, const UserCharacterModel& linked) {
  const int rate = CharacterLinkParameterRise() + BonusOf(member, linked, &CharacterModel::CharacterId);
  const CardStats theirs = linked.ViewDeckStats();
  return {Share(rate, theirs.Hp), Share(rate, theirs.Atk), Share(rate, theirs.Def)};
}

int GetLinkTotalPowerIncreaseValue(const UserCharacterModel& member, const UserCharacterModel& linked) {
  return member.TotalPowerOf(DefineCharacterLinkParameterBy(member, linked));
}

std::string ComputeLinkUpPercentageBy(const UserCharacterModel& base, const UserCharacterModel& candidate) {
  const bool isSame = base.ObjectCd == candidate.ObjectCd ||
                      &base.CharacterSeriesAppearanceMaster() == &candidate.CharacterSeriesAppearanceMaster();
  const int bonus = isSame ? 0 : BonusOf(base, candidate, &CharacterModel::CharacterGroup);
  return isSame || bonus < CharacterLinkAttitudeBonus() ? "" : Format("{0:F0}", bonus / 10.0);
}

int ComputeLinkCharacterTotalPower(const UserCharacterModel& base, const UserCharacterModel& candidate) {
  return Share(CharacterLinkParameterRise() + BonusOf(base, candidate, &CharacterModel::CharacterGroup),
               candidate.GetViewDeckTotalPower());
}
