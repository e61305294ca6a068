// Plays the scenes of skills while the fight goes on. A blow that ends a skill ends its scene.
#pragma once
#include "engine/scene/parts.h"
#include "game/battle/show/staging/staging_view.h"

class SkillView : public Node {
  PARTS(StagingView, left, right)  // the scene of each side

 public:
  void Join(ArenaView& arena);  // lets the scenes draw on the stage; call it once
  void AfterStep(const Battle& battle, ArenaView& arena);
  // Draws the time between the last two steps, of which `part` is over.
  void Update(const Battle& battle, float part, ArenaView& arena);
  bool Plays() const;  // also while the pieces of a scene that has ended still fly away

 private:
  struct Run {
    float Step = 0;   // of the scene
    float Clock = 0;  // the battle's step in the last frame
    float Blow = 0;   // the scene's step with the last hit
    bool Plays = false;
    bool Leaves = false;  // the skill is over, but its pieces still fly
    bool IsLow = false;   // the stage is lowered, so that the band with the skill's name hides no head
  };
  void Prepare(const Battle& battle, int side, ArenaView& arena);
  void Leave(int side);
  void MakeRoom(int side, float step, ArenaView& arena);
  StagingView& Scene(int side) { return side == 0 ? left : right; }
  std::array<Run, 2> _runs;
};
