// Where the fight is seen from: between both fighters, and as near as it can be.
#pragma once
#include "engine/draw/geometry.h"
#include "game/battle/fight/fighter.h"

class BattleCamera {
 public:
  void Follow(float left, float right, float seconds);  // places of the fighters, in world units
  void Open(float left, float right);                   // the pull-in at the start
  void Shake(DamageType by);
  void StartZoom(float seconds = 0.35f);  // a short close-up

  float Scale() const;                // of everything that stands on the stage
  Matrix ToScreen(Point room) const;  // from stage units: 100 a world unit, 0 is the ground
  float X() const { return _x; }

 private:
  float _x = 0, _z = -12.5f;
  float _zoom = 0, _opening = 0;                             // seconds left
  float _shake = 0, _length = 1, _strength = 0, _clock = 0;  // seconds left and in all, stage units
};
