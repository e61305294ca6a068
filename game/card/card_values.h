// Hit points, attack and defence, and what they add up to.
#pragma once

struct CardStats {
  int Hp = 0, Atk = 0, Def = 0;
  CardStats operator+(const CardStats& other) const { return {Hp + other.Hp, Atk + other.Atk, Def + other.Def}; }
  bool operator==(const CardStats&) const = default;
};
using SecretBonus = CardStats;  // what the secret cards of a collection add to every card

struct SkillLevels {
  int Ability1 = 0, Ability2 = 0, Ability3 = 0, OverdriveAttack = 0;
};
// One number for a card. Attackers gain by their overdrive attack, others by their third skill.
int GetTotalPower(const CardStats& stats, const SkillLevels& skills, bool isAttacker);
