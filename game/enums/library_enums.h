#pragma once

namespace LibraryEnums {

enum class Type : int { Card = 1, SecretCard = 2, Achievement = 3, TagSkill = 4, Item = 5, Bonus = 6 };

// The bonus for completing a collection.
enum class BonusType : int {
  CoinGainRateUp = 1,
  PlayerExpGainRateUp = 2,
  TrainingExpGainRateUp = 3,
  CreditRecoveryTimeShorten = 4,
};

}  // namespace LibraryEnums
