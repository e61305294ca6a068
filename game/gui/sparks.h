// A simple particle system for effects over the interface.
#pragma once
#include <string>
#include <vector>

#include "engine/draw/picture.h"

class Painter;

struct Spark {
  PicturePtr Picture;
  Point At;
  float Life = 0.5f, Delay = 0;  // seconds
  float From = 1, To = 1;        // scale at the beginning and at the end
  float Turn = 0, Spin = 0;      // degrees, and degrees a second
  Point Speed = {};              // units a second
  float Weight = 0;              // downward acceleration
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
  // A random number from 0 to 1. Not from Random: effects must not change the game's random sequence.
  float Chance();

 private:
  std::vector<Spark> _sparks;
  unsigned _drawn = 0;
};
