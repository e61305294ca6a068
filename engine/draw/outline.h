// The outlines of shapes.
#pragma once
#include <vector>

#include "engine/draw/geometry.h"

// A point of an outline; a sharp one makes a corner.
struct Knot {
  float X = 0, Y = 0;
  bool Sharp = false;
};

// The smooth outline through the knots, as points.
std::vector<Point> Smooth(const std::vector<Knot>& knots, bool open = false);
// The outline grown by this much, with round corners.
std::vector<Point> Grown(const std::vector<Point>& outline, float by);
