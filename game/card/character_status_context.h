// What a card is worth in a deck or a battle, after everything that changes it.
#pragma once

// How one kind of attack is changed: the damage times Rate, plus Control.
struct AttackBuff {
  float Rate = 1;
  int Control = 0;
};

struct CharacterStatusContext {
  int TotalPower = 0;
  int Hp = 0, Atk = 0, Def = 0;
  int HpBonus = 0, AtkBonus = 0, DefBonus = 0;  // what passive effects have added
  int SpecialAttackRecastTime = 0, BoostGaugeDuration = 0, BoostGaugeScaleFactor = 0;
  AttackBuff NormalAttack, DashAttack, StrongAttack, SpecialAttack, OverDriveAttack;
  float GaugeBonus = 0;  // of the gauge when a quest battle begins
};
