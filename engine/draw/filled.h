// Where a picture is empty, and where nothing shines through it: neither that nor what lies below is worth filling.
// Only for engine/draw/*.cpp.
#pragma once
#include <SDL.h>

#include <array>

class Canvas;

struct Filled {
  SDL_Rect Seen{};  // around all pixels that are not empty
  // What a straight cut can take off the corners of that, across and down, from the upper left one clockwise.
  std::array<SDL_FPoint, 4> EmptyCorners{};
  int Solid = 1 << 20;  // from this line on to the last one nothing shines through, not even at its edges
};

Filled FilledOf(const Canvas& canvas);
