// Draws a frame with little work: leaves out hidden pieces, and sends the others in few draw calls. The picture is the
// same as when all pieces are sent one by one. Include this only in engine/draw/*.cpp.
#pragma once
#include <vector>

#include "engine/draw/piece.h"

// A piece, and the box outside of which others hide it.
struct VisiblePiece {
  const Piece* What;
  Rect Clip;
};
// The pieces that are visible in the box, from back to front.
std::vector<VisiblePiece> VisibleIn(const std::vector<Piece>& frame, Rect box);

// Pieces of one atlas page that are drawn in one call.
struct Batch {
  std::vector<const Piece*> Pieces;
  Rect Box;   // bounds of all pieces
  Rect Clip;  // clip box: pieces in front hide the rest
  bool Sharp = true;
};
std::vector<Batch> InBatches(const std::vector<VisiblePiece>& pieces);
std::vector<Batch> OneByOne(const std::vector<Piece>& frame, Rect box);

// The boxes, in whole pixels, in which two frames differ. Only these are redrawn.
std::vector<Rect> Changes(const std::vector<VisiblePiece>& now, const std::vector<VisiblePiece>& before);
