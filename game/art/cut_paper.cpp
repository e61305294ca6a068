#include "game/art/cut_paper.h"

#include <algorithm>
#include <cmath>

#include "game/art/stage_pieces.h"

void CutPaper(Pen& pen, const Outline& outline, const Paint& paint, float ink) {
  pen.Curve(Map(outline, [](const Knot& v) -> Knot { return {v.X + 4, v.Y + 9, v.Sharp}; }), Ink,
            {.Line = Ink, .Width = ink, .Alpha = 0.35f});
  pen.Curve(outline, Paper, {.Line = Paper, .Width = ink * 3.4f});
  Glue(pen, outline, paint, ink);
}

Outline RoundPaper(float x, float y, float rx, float ry) {
  if (ry == 0) ry = rx;
  Outline outline;
  for (int i = 0; i < 12; ++i) {
    const float angle = float(i) * Pi / 6;
    outline.push_back({x + rx * std::cos(angle), y + ry * std::sin(angle)});
  }
  return outline;
}

Outline SharpPaper(std::initializer_list<Point> corners) {
  Outline outline;
  for (const Point& corner : corners) outline.push_back({corner.X, corner.Y, true});
  return outline;
}

void BrushStroke(Pen& pen, const Outline& way, float width, Color color, float alpha) {
  const std::vector<Point> line = Smooth(way, true);
  const std::size_t count = line.size();
  std::vector<Point> left, right;
  for (std::size_t i = 0; i < count; ++i) {
    const Point from = line[i ? i - 1 : 0], to = line[std::min(i + 1, count - 1)], along = to - from;
    const float length = std::max(0.01f, std::hypot(along.X, along.Y));
    const float share = std::min(0.985f, 0.08f + 0.92f * float(i) / float(count - 1));
    const float half = width * std::pow(std::sin(Pi * share), 0.7f) / 2;
    const Point aside{-along.Y / length * half, along.X / length * half};
    left.push_back(line[i] + aside);
    right.push_back(line[i] - aside);
  }
  left.insert(left.end(), right.rbegin(), right.rend());
  pen.Poly(left, color, {.Alpha = alpha});
}

Outline SideOf(const Outline& outline, float side) {
  return Map(outline, [side](const Knot& v) -> Knot { return {v.X * side, v.Y, v.Sharp}; });
}

bool IsStagePiece(std::string_view name) {
  const std::string start = "stage/" + std::string(name) + "/";
  return std::ranges::any_of(std::initializer_list{StageProps(), StageScenery(), StageBeings()},
                             [&](auto families) { return std::ranges::count(families, start, &Family::Start) > 0; });
}
