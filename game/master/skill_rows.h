#pragma once

#include "game/enums/character_enums.h"
#include "game/enums/ingame_enums.h"
#include "game/master/table.h"

// Skills and attacks. Values grow with the skill's level from Min to Max. Scale factors are thousandths.

// A passive skill. Not used: TriggerOrderNum.
struct AbilityModel {
  RECORD((int, AbilityId, "ability_id"), (std::string, AbilityName, "ability_name"),
         (std::string, AbilityDescription, "ability_description"),  // {value} is replaced by the change in percent
         (CharacterEnums::AbilityType, AbilityType, "ability_type"),
         (int, RangeTargetGroupId, "range_target_group_id"),  // cards with the effect; negative: this one
         (int, ParameterGroupId, "parameter_group_id"), (int, MinValueScaleFactor, "min_value_scale_factor"),
         (int, MaxValueScaleFactor, "max_value_scale_factor"),
         (int, IsTriggeredOutgame, "is_triggered_outgame"),  // 1: also works outside battles
         (int, TriggerTargetGroupId, "trigger_target_group_id"), (int, TriggerTargetNum, "trigger_target_num"),
         (int, TriggerOrderNum, "trigger_order_num"),
         (IngameEnums::IngameStatusCondition, TriggerIngameCondition, "trigger_ingame_condition"),
         (int, TriggerIngameConditionScaleFactor, "trigger_ingame_condition_scale_factor"),
         (int, TriggerIngameConditionsCharacter, "trigger_ingame_conditions_character"))
};
inline constexpr Table<AbilityModel, &AbilityModel::AbilityId> AbilityMap{"m_ability"};

// One motion of an attack. An attack consists of all rows with its id, in table order. Not used: HitDamagePatternId,
// AttackPriority, IsForceAttack, HitDamagedMotion, AiFrequencyCondition, AiFrequencyStatus.
struct AttackModel {
  RECORD((std::int64_t, AttackId, "attack_id"), (int, MotionCount, "motion_count"),  // counted from 1
         (int, IsKaltor, "is_kaltor"),  // not 0: the normal attack during a burst
         (std::string, AttackName, "attack_name"), (std::string, AttackDescription, "attack_description"),
         (int, HitCount, "hit_count"), (int, HitDamagePatternId, "hit_damage_pattern_id"),
         (int, AddSkillId, "add_skill_id"),  // below 1: none
         (std::string, AttackRange, "attack_range"), (int, AttackPriority, "attack_priority"),
         (int, MinDamage, "min_damage"), (int, MaxDamage, "max_damage"), (int, BoostScaleBase, "boost_scale_base"),
         (int, IsForceAttack, "is_force_attack"),
         (int, GuardDamageFactor, "guard_damage_factor"),  // damage that a guard lets through; 1000: breaks it
         (int, HitDamagedMotion, "hit_damaged_motion"), (std::string, SeAttack, "se_attack"),
         (std::string, SeDamage, "se_damage"), (int, Voice, "voice"),
         (int, ActionTriggerBefore, "ai_action_trigger_before"),  // 1: the computer player may attack on this occasion
         (int, ActionTriggerAfter, "ai_action_trigger_after"), (int, ActionTriggerDamage, "ai_action_trigger_damage"),
         (int, ActionTriggerGuard, "ai_action_trigger_guard"), (int, ActionTriggerInterval, "ai_action_trigger_inter"),
         (int, ActionTriggerStart, "ai_action_trigger_start"),
         (int, ActionTriggerOverdrive, "ai_action_trigger_overdrive"),
         (int, ActionWeightNormal, "ai_frequency_normal"),  // weight in the computer player's random choice
         (int, ActionWeightBoost, "ai_frequency_boost"), (int, AiFrequencyCondition, "ai_frequency_condition"),
         (int, AiFrequencyStatus, "ai_frequency_satus"), (int, ActionDistance, "ai_distance"))
};
inline constexpr Groups<AttackModel, &AttackModel::AttackId> AttackMap{"m_attack"};

// The additional effect of a motion when it hits. Not used: AddSkillName, AddSkillLotteryScaleFactor.
struct AddSkillModel {
  RECORD((int, AddSkillId, "add_skill_id"), (std::string, AddSkillName, "add_skill_name"),
         (std::string, AddSkillDescription, "add_skill_description"),
         (IngameEnums::IngameAttackCondition, IngameAttackCondition, "ingame_attack_condition"),
         (int, AddSkillLotteryScaleFactor, "add_skill_lottery_scale_factor"),
         (IngameEnums::AddSkill, AddSkillType, "add_skill_type"), (int, ParameterGroupId, "parameter_group_id"),
         (int, MinValueScaleFactor, "min_value_scale_factor"), (int, MaxValueScaleFactor, "max_value_scale_factor"))
};
inline constexpr Table<AddSkillModel, &AddSkillModel::AddSkillId> AddSkillMap{"m_add_skill"};

// Not used: a fight divides the damage evenly between the hits.
struct HitDamagePatternModel {
  RECORD((int, HitDamagePatternId, "hit_damage_pattern_id"), (int, TargetHitCount, "target_hit_count"),
         (int, DamageOnHitScaleFactor, "damage_on_hit_scale_factor"), (int, HitDamagedMotion, "hit_damaged_motion"))
};
inline constexpr Groups<HitDamagePatternModel, &HitDamagePatternModel::HitDamagePatternId> HitDamagePatternMap{
    "m_hit_damage_pattern"};

// A skill that works when enough cards of a team have it. With the condition Dead, the last member names the cards that
// must have fallen.
struct TagModel {
  RECORD((int, TagId, "tag_id"), (std::string, TagName, "tag_name"), (std::string, TagDescription, "tag_description"),
         (CharacterEnums::AbilityType, AbilityType, "ability_type"),
         (int, RangeTargetGroupId, "range_target_group_id"),  // cards with the effect; negative: this one
         (int, ParameterGroupId, "parameter_group_id"), (int, Value, "value"),
         (int, IsTriggeredOutgame, "is_triggered_outgame"),  // 1: also works outside battles
         (int, TriggerTargetNum, "trigger_target_num"),      // number of cards that must have it
         (IngameEnums::IngameStatusCondition, TriggerIngameCondition, "trigger_ingame_condition"),
         (int, TriggerIngameConditionScaleFactor, "trigger_ingame_condition_scale_factor"),
         (int, TriggerIngameConditionsCharacter, "trigger_ingame_conditions_character"))
};
inline constexpr Table<TagModel, &TagModel::TagId> TagMap{"m_tag"};

// A bonus for a card whose skill levels add up to OpenLevel.
struct SkillBonusModel {
  RECORD((int, SkillBonusId, "skill_bonus_id"), (int, OpenLevel, "open_level"),
         (CharacterEnums::AbilityType, AbilityType, "ability_type"), (int, ParameterGroupId, "parameter_group_id"),
         (int, Value, "value"))
};
inline constexpr Groups<SkillBonusModel, &SkillBonusModel::SkillBonusId> SkillBonusMap{"m_skill_bonus"};
