#include "game/character/link_bonus.h"

#include <cmath>

#include "engine/base/format.h"
#include "game/master/consts.h"

static float LinkBonus(const UserCharacterModel& base, const UserCharacterModel& candidate, bool isBonusOnly) {
  float bonus = 0;
  if (!isBonusOnly) bonus += float(CharacterLinkParameterRise()) / 1000;
  if (base.CharacterMaster->CharacterGroup == candidate.CharacterMaster->CharacterGroup) {
    bonus += float(CharacterLinkSameCharacterBonus()) / 1000;
  }
  if (base.Attribute() == candidate.Attribute()) bonus += float(CharacterLinkAttributeBonus()) / 1000;
  if (base.Attitude() == candidate.Attitude()) bonus += float(CharacterLinkAttitudeBonus()) / 1000;
  return bonus;
}

std::string ComputeLinkUpPercentageBy(const UserCharacterModel& base, const UserCharacterModel& candidate) {
  const bool isSame = base.ObjectCd == candidate.ObjectCd ||
                      base.CharacterSeriesAppearanceMaster == candidate.CharacterSeriesAppearanceMaster;
  if (isSame) return "";
  const float bonus = LinkBonus(base, candidate, true);
  return bonus < float(CharacterLinkAttitudeBonus()) / 1000 ? "" : Format("{0:F0}", bonus * 100);
}

int ComputeLinkCharacterTotalPower(const UserCharacterModel& base, const UserCharacterModel& candidate,
                                   bool isBonusOnly) {
  return ToInt(std::floor(LinkBonus(base, candidate, isBonusOnly) * float(candidate.GetViewDeckTotalPower())));
}
