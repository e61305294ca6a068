// Helpers for the paper pieces of staged scenes. Include this only in the files that draw them.
#pragma once
#include <span>

#include "game/art/family.h"

// A sheet of paper with a shadow and a cream margin. `ink` is the width of the outline.
void CutPaper(Pen& pen, const Outline& outline, const Paint& paint, float ink = 4);
// Another sheet on top, without shadow and margin.
inline void Glue(Pen& pen, const Outline& outline, const Paint& paint, float ink = 3) {
  pen.Curve(outline, paint, {.Line = Ink, .Width = ink});
}
inline void Line(Pen& pen, const Outline& way, Color color, float width, float alpha = 1) {
  pen.Curve(way, {}, {.Line = color, .Width = width, .Alpha = alpha, .Open = true});
}
Outline RoundPaper(float x, float y, float rx, float ry = 0);  // ry 0: a circle
Outline SharpPaper(std::initializer_list<Point> corners);
// A brush stroke: thick in the middle, pointed at both ends.
void BrushStroke(Pen& pen, const Outline& way, float width, Color color = Ink, float alpha = 1);
Outline SideOf(const Outline& outline, float side);  // mirrored when `side` is -1

// For pieces that are drawn around the centre of their picture.
template <void (*Draw)(Pen&, int state)>
void Centered(const Request& r) {
  r.To.Push(r.Size.X / 2, r.Size.Y / 2);
  Draw(r.To, r.Address.Number(2));
  r.To.Pop();
}
template <void (*Draw)(Pen&, int)>
constexpr Family Piece(std::string_view start, float width, float height) {
  return Fixed({start, "", {{width, height}, 6}, Centered<Draw>});
}
