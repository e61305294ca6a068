// Plays the scenes of skills while the fight goes on. A blow that ends a skill ends its scene.
#pragma once
#include "engine/scene/parts.h"
#include "game/battle/show/staging/staging_view.h"

class SkillView : public Node {
  PARTS(StagingView, left, right)  // of each side

 public:
  void Join(ArenaView& arena);                        // once
  void Take(const Battle& battle, ArenaView& arena);  // after every step
  void Read(const Battle& battle, float part, ArenaView& arena);
  bool Plays() const;  // until its last blow, seen from near, is over, too

 private:
  struct Run {
    float Step = 0, Clock = 0;  // Clock: of the battle, when it was read last
    float Blow = 0;             // the step of its last hit
    bool Plays = false, Leaves = false, IsLow = false;
  };
  void Prepare(const Battle& battle, int side, ArenaView& arena);
  void Leave(int side);
  void MakeRoom(int side, float step, ArenaView& arena);
  StagingView& Scene(int side) { return side == 0 ? left : right; }
  std::array<Run, 2> _runs;
};
