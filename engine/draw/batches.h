// How the pieces of a frame go out with little work: without what nobody would see, and in few calls. Sent whole and
// one by one they give the same picture, only slower. Only for engine/draw/*.cpp.
#pragma once
#include <vector>

#include "engine/draw/piece.h"

// A piece, and the part of the frame in which nothing hides it.
struct SeenPiece {
  const Piece* What;
  Rect Open;
};
// The pieces that can be seen in the box; as in the frame, the farthest comes first.
std::vector<SeenPiece> SeenIn(const std::vector<Piece>& frame, Rect box);

// What goes out in one call: pieces of one page.
struct Batch {
  std::vector<const Piece*> Pieces;
  Rect Box;   // around them
  Rect Open;  // nothing beyond it is seen
  bool Sharp = true;
};
std::vector<Batch> InBatches(const std::vector<SeenPiece>& pieces);
std::vector<Batch> OneByOne(const std::vector<Piece>& frame, Rect box);

// The boxes, in whole pixels, in which two frames differ. Mostly little moves, and only that is drawn anew.
std::vector<Rect> Changes(const std::vector<SeenPiece>& now, const std::vector<SeenPiece>& before);
