// The part of a picture that one call of the painter draws, and its place on the frame, as plain data. Include this
// only in engine/draw/*.cpp.
#pragma once
#include <SDL.h>

#include <array>
#include <memory>
#include <optional>

#include "engine/draw/atlas.h"
#include "engine/draw/geometry.h"

struct Corner {
  Point At, From;  // At: pixels on the frame; From: place in the texture, 0 to 1
  bool operator==(const Corner&) const = default;
};

struct Piece {
  std::shared_ptr<Page> On;
  int Version = 0;  // AtlasRegion::Version of the picture
  SDL_Color Color{};
  std::size_t Count = 4;
  std::array<Corner, 12> Corners;  // up to eight without its empty corners, and one more for each side of the clip
  Rect Box;                        // bounds of the corners
  Rect Hides;                      // everything below this box is hidden by the piece
  bool Opaque = false;             // all of it, including the edges
  bool Upright = false;
  bool Sharp = false;  // drawn at its original size on whole pixels, so it needs no smoothing

  bool Shows(const Piece& other) const;  // looks the same, at the same place
};

// Places a part of a picture (in its pixels) into a box, moved and clipped. Nothing when none of it is visible.
std::optional<Piece> PieceOf(const AtlasRegion& region, Rect from, Rect box, const Matrix& to, const Rect& clip,
                             SDL_Color color);

Rect Common(const Rect& a, const Rect& b);
Rect Around(const Rect& a, const Rect& b);
