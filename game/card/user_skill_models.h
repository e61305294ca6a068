// The skills of a card of the player, at their levels.
#pragma once
#include <string>

#include "game/master/skill_rows.h"

inline constexpr int MaxSkillLevel = 10;

struct UserAbilityModel {
  int AbilityId = 0, Level = 0, GrowFactor = 0;
  const AbilityModel* AbilityMaster = nullptr;

  int GetValue() const;  // in thousandths
  std::string Name() const { return AbilityMaster ? AbilityMaster->AbilityName : ""; }
  std::string Description() const;
};

struct UserAttackModel {
  std::int64_t AttackId = 0;
  int Level = 0, GrowFactor = 0;
  const AttackModel* AttackMaster = nullptr;
  const AddSkillModel* AddSkillMaster = nullptr;  // null: no extra effect

  std::string Range() const { return AttackMaster ? AttackMaster->AttackRange : ""; }  // 近距離
  int GetDamage() const;  // for lists of attacks; descriptions take that of a motion
  int GetAddSkillValue() const;
  std::string Name() const { return AttackMaster ? AttackMaster->AttackName : ""; }
  std::string Description() const;
};
