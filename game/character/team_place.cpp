#include "game/character/team_place.h"

#include "game/character/link_bonus.h"

CardStats TeamPlace::LinkStats() const {
  CardStats stats;
  for (const Card linked : Links) {
    if (linked) stats = stats + DefineCharacterLinkParameterBy(*Member, *linked);
  }
  return stats;
}

CharacterStatusContext TeamPlace::ComputeBaseCharacterStatus() const {
  const CardStats stats = DeckStats();
  return {.TotalPower = Member->TotalPowerOf(stats),
          .Hp = stats.Hp,
          .Atk = stats.Atk,
          .Def = stats.Def,
          .SpecialAttackRecastTime = Member->CharacterCardMaster().SpecialAttackRecastTime,
          .BoostGaugeDuration = Member->BoostGaugeDuration(),
          .BoostGaugeScaleFactor = Member->BoostGaugeScaleFactor()};
}
