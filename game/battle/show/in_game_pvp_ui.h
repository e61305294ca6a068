// The controls and displays over the fight, in all modes.
#pragma once
#include "game/battle/show/battle_buttons.h"
#include "game/battle/show/hit_counter.h"
#include "game/battle/show/in_game_hp_gauge.h"

// The time left, and the round.
class InGameTimerUI : public Node {
  PARTS(Text, timer, waves)

 public:
  void SetRemainTime(int seconds);  // below 0: there is no limit
  void SetRound(std::string_view word, int current, int max);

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
  PARTS(Node, above, controls, hints)
  PARTS(Text, waiting)  // for the other player
  PARTS(Text, next)     // while the winner of a wave runs on
  PARTS(Image, guardButton, attackButton)
  PARTS(Many<Text>, keys)

  int UnlimitedTime = -1;  // seconds that stand there without a limit; below 0: ∞
  void Update(const Battle& battle, const BattleLooks& looks);
  void SetActiveAutoBattle(bool isAuto);
  void Come(float share);  // from 0, when nothing lies over the fight, to 1
  void KeepClearOf(float face) { hitCounter.KeepClearOf(face); }
  void MakeRoom(bool forFaces, bool forNames);  // a band lies over the picture, with a skill's name at its upper edge
  void Press(bool guards, bool attacks);        // each frame: which of the two large buttons is held
  void ShowKeys(bool on);                       // on the buttons
  void SetWatched();                            // no key or button does anything

 protected:
  void Created() override;
  void Frame(float seconds) override;

 private:
  std::array<float, 2> _pressed{};
  std::array<bool, 2> _presses{};
  float _played = 0;
  bool _showsKeys = true, _isWatched = false;
};
