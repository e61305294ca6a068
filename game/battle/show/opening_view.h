// The start of a battle: the curtain parts, both come on in the light of their beams, their names are shown.
// Until then it is closed.
#pragma once
#include "engine/ui/image.h"
#include "game/battle/show/arena_view.h"
#include "game/battle/show/fight_words.h"
#include "game/battle/show/timeline.h"

// The name of a fighter.
class NameStrip : public Node {
  PARTS(Image, attribute)
  PARTS(Text, nickName, characterName, level)

 public:
  void Fill(const CharacterParameters& who);
  bool Mirrored = false;

 protected:
  void Draw(Painter& painter) override;

 private:
  PicturePtr _strip;
};
class RightNameStrip : public NameStrip {};  // the same, mirrored

class OpeningView : public Node {
  PARTS(NameStrip, left)
  PARTS(RightNameStrip, right)

 public:
  // Keeps to the battle's own count.
  void Update(const Battle& battle, float part, ArenaView& arena, FightWords& words);
  void Close() { _time.Start(), Show(); }  // once more, after the fight
  float HudShare() const { return _hud; }  // how much of what lies over the fight has come

 protected:
  void Created() override;
  void Draw(Painter& painter) override;

 private:
  void ShowNames(float share);
  void Direct(const Battle& battle, ArenaView& arena, FightWords& words);
  void Enter(ArenaView& arena);
  Timeline _time;
  PicturePtr _wing, _valance, _beam;
  float _hud = 0;
  bool _plays = false;
};
