// The two buttons of a fighter, and the opponent's small copies of them.
#pragma once
#include "engine/ui/button.h"
#include "game/battle/show/paper_fire.h"

// Counts down until the skill can be used again.
class SkillButton : public Node {
  OPTIONAL_PARTS(Button, button)
  PARTS(Image, cover)
  PARTS(Text, time)

 public:
  Button& Click() { return button; }
  void UpdateRecastTime(float remain, float max);  // seconds
};

// The gauge. Full, it starts the burst; during a burst it fires the overdrive, if the fighter has one.
class OverdriveButton : public Node {
  OPTIONAL_PARTS(Button, button)
  PARTS(Image, gauge)
  OPTIONAL_PARTS(Text, state)

 public:
  Button& Click() { return button; }
  void UpdateBurst(float current, float max, bool isBurst, bool hasOverdrive);
  void BurnIn(int attribute);  // in whose colour it burns
  bool HasSound = true;        // tells when it is full

 protected:
  void Frame(float seconds) override;
  void Draw(Painter& painter) override;

 private:
  float _previous = 0, _clock = 0, _share = 0;
  bool _isReady = false, _burns = false;
  int _attribute = 0;
  PaperFire _fire;
};

class EnemySkill : public SkillButton {};
class EnemyOverdrive : public OverdriveButton {};
