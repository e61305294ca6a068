// Turns knots into smooth outlines.
#pragma once
#include <vector>

#include "engine/draw/geometry.h"

// A point of an outline. A sharp one is a corner.
struct Knot {
  float X = 0, Y = 0;
  bool Sharp = false;
};

// The smooth curve through the knots, as a list of points.
std::vector<Point> Smooth(const std::vector<Knot>& knots, bool open = false);
// The outline moved outwards by `by`, with round corners.
std::vector<Point> Grown(const std::vector<Point>& outline, float by);
