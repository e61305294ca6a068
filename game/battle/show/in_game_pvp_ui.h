// What lies over the fight, in every mode.
#pragma once
#include "game/battle/show/battle_buttons.h"
#include "game/battle/show/hit_counter.h"
#include "game/battle/show/in_game_hp_gauge.h"

// The time left, and the wave.
class InGameTimerUI : public Node {
  PARTS(Text, timer, waves)

 public:
  void SetRemainTime(int seconds);  // below 0: there is no limit
  void SetWave(int current, int max);

 private:
  int _seconds = -2;
};

class InGamePvpUI : public Node {
  PARTS(InGameHpGauge, playerHpGauge)
  PARTS(InGameEnemyHpGauge, enemyHpGauge)
  PARTS(InGameTimerUI, timer)
  PARTS(HitCounter, hitCounter)
  PARTS(EnemySkill, enemySkill)
  PARTS(EnemyOverdrive, enemyOverdrive)

 public:
  PARTS(Button, pauseButton, autoButton)
  PARTS(SkillButton, skillButton)
  PARTS(OverdriveButton, overdriveButton)
  PARTS(Node, controls, guardSign, attackSign)

  void Read(const Battle& battle, const BattleLooks& looks);
  void SetActiveAutoBattle(bool isAuto);

 protected:
  void Created() override;
};
