// While an overdrive holds the fight, its staged scene takes the place of the arena.
#pragma once
#include "engine/scene/parts.h"
#include "game/battle/show/arena_view.h"
#include "game/battle/show/staging/staging_view.h"

class OverdriveView : public Node {
  PARTS(StagingView, left, right)  // of each side

 public:
  void Take(const Battle& battle, ArenaView& arena);  // after every step
  void Read(const Battle& battle, float part, ArenaView& arena);
  bool Plays() const { return _side >= 0; }

 private:
  void Prepare(const Battle& battle, int side, ArenaView& arena);
  void GiveBack(const Battle& battle, int side, ArenaView& arena);
  StagingView& Scene(int side) { return side == 0 ? left : right; }
  int _side = -1;  // of the scene that is shown
};
