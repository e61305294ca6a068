// Short effects: stars where a blow lands, torn paper, scraps, dust, the stroke of a weapon.
//
// Every effect is a picture that grows, turns, flies and leaves. Places are stage units: 100 a world unit, y points
// down, 0 is the ground. `facing` is 1 to the right and -1 to the left.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/draw/picture.h"
#include "game/battle/fight/fighter.h"

class Painter;

// A player may do without jolts, tilts and flashes.
bool HasFewEffects();

// `sharpness`: the share of its natural size at which it is drawn. Large pictures with few details need less.
PicturePtr LoadPicture(const std::string& address, float sharpness);

constexpr float Steps(float count) { return count / StepsASecond; }  // of the fight, in seconds

enum class EffectPlace { Backdrop, Behind, Front };  // of the fighters

struct Effect {
  PicturePtr Picture;
  Point At;
  float Life = 0.3f, Delay = 0;  // seconds
  float From = 1, To = 1;        // its size
  float Pops = 0;                // seconds in which it springs to its size; 0: it grows all its life
  float Leaves = 0.45f;          // the last share of its life, in which it fades
  bool Shrinks = false;          // or shrinks
  Point Stretch{1, 1};
  float Turn = 0, Spin = 0;  // degrees, and degrees a second
  Point Speed = {};          // a second
  float Weight = 0;          // how fast it falls
  float Floor = 1e9f;        // where it comes to lie
  bool IsLight = false, IsMirrored = false;
  EffectPlace Place = EffectPlace::Front;
  Color Tint = {};
  float Alpha = 1;
  float Age = 0;
};

class EffectPlayer {
 public:
  void Prepare(int attribute);  // of a fighter: its pictures are there when they are needed
  void Play(Effect effect);
  PicturePtr Load(const std::string& address, float sharpness = 1);  // stays ready
  void Advance(float seconds);
  void Draw(Painter& painter, EffectPlace place) const;
  void Clear() { _effects.clear(); }

  void PlayStar(Point at, float size, int attribute);
  void PlayScraps(Point at, int count, int attribute, float reach = 1);
  void PlayTear(Point at, float size, int attribute, float steps);                 // a hole in the backdrop
  void PlaySpeedLines(Point at, int attribute, float steps, float room);           // to it, across a picture so wide
  void PlayDust(Point at, float way, int clouds = 2);                              // way 0: to both sides
  void PlayRing(Point at, Color color, float size, float steps, float delay = 0);  // over the boards
  void PlayFlash(Point at, Color color, float size, float steps);
  // The outline of a doll in this pose.
  void PlayGhost(int appearance, const std::string& pose, Point feet, float facing, float size, Color color,
                 float alpha, float steps);
  enum class Stroke { Sweep, Rise, Fall, Gust, Thrust, Jab };
  void PlayStroke(Stroke stroke, Point at, float facing, int attribute, float size = 1);
  void PlayGuard(Point at, float facing, int attribute, bool breaks);
  void PlayConfetti(float left, float right, int count);
  void PlayDrift(float x);  // a lone scrap on its way down

 private:
  float Chance();  // from 0 to 1; only for the eye, so any sequence will do
  std::vector<Effect> _effects;
  std::map<std::string, PicturePtr> _pictures;
  unsigned _drawn = 0;
};
