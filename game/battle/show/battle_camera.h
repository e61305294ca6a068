// The camera of the fight. It follows both fighters as closely as it can, and blows jolt it. A scene can hold it at a
// place of its own. Times are steps of 1/30 s.
#pragma once
#include <optional>

#include "engine/draw/geometry.h"

struct CameraShot {
  std::optional<float> X = {};     // world units; none: between the fighters
  std::optional<float> Zoom = {};  // of what stands on the stage; none: as near as both can be seen
  float Tilt = 0;                  // degrees
  float Rise = 0;                  // canvas units by which the stage sinks
};

class BattleCamera {
 public:
  void Follow(float left, float right, float seconds);  // each frame: places of the fighters, in world units

  // Jumps there for a blow, stays for so many steps, and returns.
  void Punch(const CameraShot& shot, float steps);
  void Shake(float strength, float steps);  // canvas units, dying away
  // Goes there in so many steps and stays until it is let go.
  void Hold(const CameraShot& shot, float steps = 0);
  void LetGo() { _held.reset(); }
  void Lean(float tilt, float steps);    // also while a scene holds it
  void Settle(float left, float right);  // nothing holds or shakes it: it sees both fighters, at once

  float X() const { return _now.X; }
  float Scale() const { return _now.Zoom; }  // of everything that stands on the stage
  float Tilt() const { return _now.Tilt; }
  Matrix ToScreen(Point room) const;  // from stage units: 100 a world unit, 0 is the ground
  // For a landscape of the room's size that follows only by this share.
  Matrix Backdrop(Point room, float share) const;

 private:
  struct View {
    float X = 0, Zoom = 0.8f, Tilt = 0, Rise = 0;
  };
  static View Between(float left, float right);
  View Seen(const CameraShot& shot) const;
  Matrix Turned(Point room) const;
  View _now, _natural, _from;
  std::optional<CameraShot> _held;
  float _way = 0, _length = 0;  // steps since it was held, and until it is there
  float _rest = 0;              // steps that a blow still holds it
  float _shake = 0, _shakeLength = 1, _strength = 0, _clock = 0;
};
