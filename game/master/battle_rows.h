#pragma once

#include "game/enums/character_enums.h"
#include "game/master/table.h"

// Numbers that tune all battles.
struct BattleConfigModel {
  RECORD((int, Key, "key"), (int, Value, "value"))
};
inline constexpr Table<BattleConfigModel, &BattleConfigModel::Key> BattleConfigMap{"m_battle_config"};

// An opponent played by the computer. Not used: GutsScaleFactor, DistanceNear, DistanceFar.
struct EnemyModel {
  RECORD((int, EnemyId, "enemy_id"), (int, CardAppearanceId, "card_appearance_id"),
         (std::string, CardName, "card_name"), (int, DescriptionId, "description_id"),
         (CharacterEnums::Attribute, Attribute, "attribute"), (CharacterEnums::Attitude, Attitude, "attitude"),
         (int, IllustratorType, "illustrator_type"),  // 2: treated as SR, else as N
         (int, EnemyLevel, "enemy_level"), (int, AbilityId1, "ability_id_1"), (int, AbilityId2, "ability_id_2"),
         (int, NormalAttackId, "normal_attack_id"), (int, DashAttackId, "dash_attack_id"),
         (int, PowerfulAttackId, "powerful_attack_id"), (int, SpecialAttackId, "special_attack_id"),
         (int, OverdriveAttackId, "overdrive_attack_id"), (int, SpecialAttackRecastTime, "special_attack_recast_time"),
         (int, AbilityId1Level, "ability_id_1_level"), (int, AbilityId2Level, "ability_id_2_level"),
         (int, SpecialAttackLevel, "special_attack_level"), (int, OverdriveAttackLevel, "overdrive_attack_level"),
         (int, GuardId, "guard_id"), (int, BackStepId, "back_step_id"), (int, Hp, "hp"), (int, Atk, "atk"),
         (int, Def, "def"), (int, BoostScaleFactor, "boost_scale_factor"),  // in thousandths, like the guts factors
         (int, BoostTime, "boost_time"), (int, GutsReceiveDamage, "guts_receive_damage"),
         (int, GutsScaleFactor, "guts_scale_factor"),
         (int, DistanceNear, "distance_near"),  // 0 or less: the appearance's value is used
         (int, DistanceFar, "distance_far"))
};
inline constexpr Table<EnemyModel, &EnemyModel::EnemyId> EnemyMap{"m_enemy"};

// The text about an enemy.
struct DescriptionModel {
  RECORD((int, DescriptionId, "description_id"), (std::string, Description, "description"))
};
inline constexpr Table<DescriptionModel, &DescriptionModel::DescriptionId> DescriptionMap{"m_description"};

// How well the computer plays. Probabilities are thousandths, delays are steps of 1/30 s.
struct AILevelModel {
  RECORD((int, AILevelId, "ai_level_id"), (int, ReactionRate, "response_probability"),
         (int, ComboRate, "combo_probability"), (int, DelayFastBefore, "before_action_delay_fast"),
         (int, DelayNormalBefore, "before_action_delay_normal"), (int, DelaySlowBefore, "before_action_delay_slow"),
         (int, DelayFastAfter, "after_action_delay_fast"), (int, DelayNormalAfter, "after_action_delay_normal"),
         (int, DelaySlowAfter, "after_action_delay_slow"), (int, DelayGuardMin, "guard_delay_min"),
         (int, DelayGuardMax, "guard_delay_max"))
};
inline constexpr Table<AILevelModel, &AILevelModel::AILevelId> AILevelMap{"m_ai_level"};
