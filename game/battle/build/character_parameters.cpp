#include "game/battle/build/character_parameters.h"

#include "game/character/team_place.h"
#include "game/master/battle_rows.h"

CharacterParameters ParametersOf(const UserCharacterModel& card) {
  return ParametersOf(card, TeamPlace{&card}.ComputeBaseCharacterStatus());
}

CharacterParameters ParametersOf(const UserCharacterModel& card, const CharacterStatusContext& status) {
  const CharacterCardModel& row = card.CharacterCardMaster();
  const CharacterSeriesAppearanceModel& look = card.CharacterSeriesAppearanceMaster();
  return {.CharacterId = card.CharacterMaster().CharacterId,
          .SeriesId = card.CharacterSeriesMaster().SeriesId,
          .AppearanceId = row.CharacterAppearanceId,
          .CardId = card.CharacterCardId,
          .Rarity = card.Rarity(),
          .Attribute = card.Attribute(),
          .Attitude = card.Attitude(),
          .NickName = card.NickName(),
          .Name = card.Name(),
          .VoicePattern = look.VoicePattern,
          .Level = card.Level,
          .Hp = status.Hp,
          .Atk = status.Atk,
          .Def = status.Def,
          .RecastSeconds = status.SpecialAttackRecastTime,
          .BoostSeconds = status.BoostGaugeDuration,
          .BoostScale = status.BoostGaugeScaleFactor,
          .GutsReceiveDamage = row.GutsDamageScaleFactor,
          .GaugeInitial = status.GaugeBonus,
          .Speed = look.Speed,
          .GrowFactor = look.ExpGrowFacter,
          .Delay = look.DelayType,
          .Attacks = {{{AttackType::NormalAttack, row.NormalAttackId, MaxSkillLevel, status.NormalAttack},
                       {AttackType::StepAttack, row.DashAttackId, MaxSkillLevel, status.DashAttack},
                       {AttackType::ChargeAttack, row.PowerfulAttackId, MaxSkillLevel, status.StrongAttack},
                       {AttackType::SkillAttack, row.SpecialAttackId, card.SpecialAttackLevel, status.SpecialAttack},
                       {AttackType::BurstAttack, row.OverdriveAttackId, card.OverdriveAttackLevel(),
                        status.OverDriveAttack},
                       {AttackType::BackStep, row.BackStepId, MaxSkillLevel, {}},
                       {AttackType::Guard, row.GuardId, MaxSkillLevel, {}}}},
          .Abilities = {{{row.AbilityId1, card.AbilityLevel1}, {row.AbilityId2, card.AbilityLevel2}}}};
}

CharacterParameters ParametersOf(const EnemyModel& enemy) {
  const auto* look = CharacterSeriesAppearanceMap.Find(enemy.CardAppearanceId);
  const auto& series = CharacterSeriesMap.OrFirst(look ? look->CharacterSeriesId : 0);
  return {.CharacterId = series.CharacterId,
          .SeriesId = series.SeriesId,
          .AppearanceId = enemy.CardAppearanceId,
          .CardId = enemy.EnemyId,
          .Rarity = enemy.IllustratorType == 2 ? CharacterEnums::Rarity::SR : CharacterEnums::Rarity::N,
          .Attribute = enemy.Attribute,
          .Attitude = enemy.Attitude,
          .Name = enemy.CardName,
          .VoicePattern = look ? look->VoicePattern : 0,
          .Level = enemy.EnemyLevel,
          .Hp = enemy.Hp,
          .Atk = enemy.Atk,
          .Def = enemy.Def,
          .RecastSeconds = enemy.SpecialAttackRecastTime,
          .BoostSeconds = enemy.BoostTime,
          .BoostScale = enemy.BoostScaleFactor,
          .GutsReceiveDamage = enemy.GutsReceiveDamage,
          .Speed = look ? look->Speed : 0,
          .Delay = look ? look->DelayType : IngameEnums::AIDelayType::Normal,
          .Attacks = {{{AttackType::NormalAttack, enemy.NormalAttackId, MaxSkillLevel, {}},
                       {AttackType::StepAttack, enemy.DashAttackId, MaxSkillLevel, {}},
                       {AttackType::ChargeAttack, enemy.PowerfulAttackId, MaxSkillLevel, {}},
                       {AttackType::SkillAttack, enemy.SpecialAttackId, enemy.SpecialAttackLevel, {}},
                       {AttackType::BurstAttack, enemy.OverdriveAttackId, enemy.OverdriveAttackLevel, {}},
                       {AttackType::BackStep, enemy.BackStepId, MaxSkillLevel, {}},
                       {AttackType::Guard, enemy.GuardId, MaxSkillLevel, {}}}},
          .Abilities = {{{enemy.AbilityId1, enemy.AbilityId1Level}, {enemy.AbilityId2, enemy.AbilityId2Level}}}};
}
