// What the painter makes of each call: a part of a picture where it lies on the frame, as plain data. Only for
// engine/draw/*.cpp.
#pragma once
#include <SDL.h>

#include <array>
#include <memory>
#include <optional>

#include "engine/draw/atlas.h"
#include "engine/draw/geometry.h"

struct Corner {
  Point At, From;  // pixels; place in the texture from 0 to 1
  bool operator==(const Corner&) const = default;
};

struct Piece {
  std::shared_ptr<Page> On;
  int Version = 0;  // of the picture
  SDL_Color Color{};
  std::size_t Count = 4;
  std::array<Corner, 12> Corners;  // up to eight, and one more for each side of the clip
  Rect Box;                        // around them
  Rect Hides;                      // what lies below this cannot be seen
  bool Opaque = false;             // all of it, to its very edges
  bool Upright = false;
  bool Sharp = false;  // pixel for pixel, so nothing is to be smoothed

  bool Shows(const Piece& other) const;  // the same, at the same place
};

// A part of a picture (in its pixels) in a box that is moved and clipped; nothing when none of it can be seen.
std::optional<Piece> PieceOf(const AtlasRegion& spot, Rect from, Rect box, const Matrix& to, const Rect& clip,
                             SDL_Color color);

Rect Common(const Rect& a, const Rect& b);
Rect Around(const Rect& a, const Rect& b);
