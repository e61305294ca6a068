#pragma once

namespace CharacterEnums {

enum class Race : int { Monster = 1, Spirits = 2 };
enum class Style : int { Both = 0, Attack = 1, Support = 2 };
enum class Attitude : int { None = 1, Full = 2, Passionate = 3, Cool = 4, Evil = 5 };

enum class Attribute : int {
  Power = 10,
  Hard = 20,
  Speed = 30,
  Soul = 40,
  Technique = 50,
  None = 60,
  Support = 70,
};

// In rising order.
enum class Rarity : int { None = 0, N = 100, R = 200, RPlus = 210, SR = 300, SRPlus = 310 };

// The values that skills, bonuses and events change.
enum class Parameter : int {
  None = -1,
  Hp = 1,
  Atk = 2,
  Def = 3,
  Spd = 4,
  BoostScale = 5,
  BoostTime = 6,
  NormalAttackDamage = 7,
  DashAttackDamage = 8,
  StronAttackDamage = 9,
  SpecialAttackDamage = 10,
  OverdriveAttackDamage = 11,
};

// How a skill or bonus works.
enum class AbilityType : int {
  Buff = 1,
  Debuff = 2,
  Gauge = 3,
  Recast = 4,
  UpAbsolute = 5,
  DownAbsolute = 6,
  ParameterUp = 17,
};

// The purpose for which the list of cards is open.
enum class Modes : int {
  Normal = 0,
  ExchangePoint = 1,
  Training = 2,
  DeckBulkSelect = 3,
  LinkCharacter = 4,
  DeckSet = 5
};

}  // namespace CharacterEnums
