// One side's fighter over the fight: picture, name, hit points, the others of the team, abilities in force.
#pragma once
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/battle/build/battle_builder.h"
#include "game/battle/show/paper_fire.h"

// The leaning bar. Lost hit points stay a moment, then drain.
class LifeBar : public Node {
 public:
  void UpdateHp(int current, int max);

 protected:
  void Frame(float seconds) override;
  void Draw(Painter& painter) override;

 private:
  void Fill(Painter& painter, PicturePtr& picture, const char* address, float share);
  PicturePtr _frame, _full, _low, _lost;
  float _targetRate = 1, _currentRate = 1, _elapsed = 0;
};

class InGameCharacterIcon : public Node {
  PARTS(Image, picture, deadMask, wonMark)

 public:
  void Load(const FighterLook& look);
  void SetDead(bool dead) { deadMask.Show(dead); }
  void SetWon(bool won) { wonMark.Show(won); }  // its round of a match
};

class InGameHpGauge : public Node {
  PARTS(Text, characterName, level)
  PARTS(Many<InGameCharacterIcon>, icons)
  PARTS(Many<Text>, abilities)

 public:
  // Everything lasting is read from the battle.
  void Update(const Battle& battle, const BattleLooks& looks, int side);
  void MakeRoom(bool forName);  // what hangs below the bar

 protected:
  void Frame(float seconds) override { _fire.Advance(seconds, _burns); }
  void Draw(Painter& painter) override;
  PARTS(Image, portrait)
  PARTS(LifeBar, bar)

 private:
  void SetMainCharacter(const std::vector<FighterLook>& team, int member);
  void ShowAbilities(const BattleLooks& looks, std::uint64_t received);
  int _member = -1;
  bool _isHurt = false, _burns = false;
  PaperFire _fire;
  std::uint64_t _received = 0;
};

// The same, mirrored: both bars shrink towards their pictures.
class InGameEnemyHpGauge : public InGameHpGauge {
 protected:
  void Created() override { portrait.Motion.Scale = bar.Motion.Scale = {-1, 1}; }
};
