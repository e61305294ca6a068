// What flies up for a moment: stars where a blow lands, dust, cuts through the air, numbers.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/draw/picture.h"
#include "game/battle/fight/fighter.h"

class Painter;

// Places are stage units; y points down, 0 is the ground.
struct Effect {
  PicturePtr Picture;
  Point At;
  float Life = 0.3f, Delay = 0;  // seconds
  float From = 1, To = 1;        // its size
  float Turn = 0, Spin = 0;      // degrees, and degrees a second
  Point Speed;                   // a second
  float Weight = 0;              // how fast it falls
  bool IsLight = false, IsBehind = false, IsMirrored = false;
  Color Tint = {};
  float Alpha = 1;
  float Age = 0;
};

class EffectPlayer {
 public:
  void Prepare(int attribute);  // of a fighter: its pictures are there when they are needed
  void Play(Effect effect);
  void Advance(float seconds);
  void Draw(Painter& painter, bool behind) const;

  // The fixed ones. `facing` is 1 to the right.
  void PlayHitEffect(Point at, DamageType by, int attribute);
  void PlayAttackEffect(Point at, float facing, int attribute, bool strong);
  void PlayGuardEffect(Point at, float facing, bool isBreak);
  void PlayDust(Point at, float way, int clouds = 2);
  void PlayBurstEffect(Point at, int attribute);
  void PlayNumber(Point at, int damage, bool strong);

 private:
  PicturePtr Load(const std::string& address, std::optional<Point> size = {});
  float Chance();  // from 0 to 1; only for the eye, so any sequence will do
  std::vector<Effect> _effects;
  std::map<std::string, PicturePtr> _pictures;  // those that were needed once stay ready
  unsigned _drawn = 0;
};
