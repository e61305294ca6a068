// Shows the staged scene of an overdrive in place of the arena, while the fight itself stands still.
#pragma once
#include "engine/scene/parts.h"
#include "game/battle/show/arena_view.h"
#include "game/battle/show/staging/staging_view.h"

class OverdriveView : public Node {
  PARTS(StagingView, left, right)  // the scene of each side

 public:
  void AfterStep(const Battle& battle, ArenaView& arena);
  // Draws the time between the last two steps, of which `part` is over.
  void Update(const Battle& battle, float part, ArenaView& arena);
  bool Plays() const { return _side >= 0; }

 private:
  void Prepare(const Battle& battle, int side, ArenaView& arena);
  void GiveBack(const Battle& battle, int side, ArenaView& arena);
  StagingView& Scene(int side) { return side == 0 ? left : right; }
  int _side = -1;  // the side whose scene is shown; -1: none
};
