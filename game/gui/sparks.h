// Pictures that fly, grow, turn and fade for a moment: what the effects over the interface are made of.
#pragma once
#include <string>
#include <vector>

#include "engine/draw/picture.h"

class Painter;

struct Spark {
  PicturePtr Picture;
  Point At;
  float Life = 0.5f, Delay = 0;  // seconds
  float From = 1, To = 1;        // its size
  float Turn = 0, Spin = 0;      // degrees, and degrees a second
  Point Speed = {};              // a second
  float Weight = 0;              // how fast it falls
  bool IsLight = false;
  Color Tint = {};
  float Age = 0;
};

class Sparks {
 public:
  void Fly(Spark spark);
  void Step(float seconds);
  void Draw(Painter& painter) const;
  bool IsOver() const { return _sparks.empty(); }
  // From 0 to 1; only for the eye, so any sequence will do.
  float Chance();

 private:
  std::vector<Spark> _sparks;
  unsigned _drawn = 0;
};
