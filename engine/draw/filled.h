// Where a picture is empty and where it is opaque. Neither empty pixels nor what lies below opaque ones needs drawing.
// Include this only in engine/draw/*.cpp.
#pragma once
#include <SDL.h>

#include <array>

class Canvas;

struct Filled {
  SDL_Rect Seen{};  // bounds of all pixels that are not empty
  // Sizes of the empty triangles at the corners of Seen, across and down. Clockwise from the upper left.
  std::array<SDL_FPoint, 4> EmptyCorners{};
  int Solid = 1 << 20;  // from this line on all pixels are opaque, also when the picture is scaled
};

Filled FilledOf(const Canvas& canvas);
