#include "engine/draw/outline.h"

#include <algorithm>
#include <cmath>
#include <numbers>

std::vector<Point> Smooth(const std::vector<Knot>& knots, bool open) {
  constexpr int Samples = 7;  // points for each section between two knots
  const int count = int(knots.size());
  const auto at = [&](int i) -> const Knot& {
    return knots[std::size_t(open ? std::clamp(i, 0, count - 1) : (i + count) % count)];
  };
  std::vector<Point> points;
  points.reserve(std::size_t(count * Samples + 1));
  const auto slope = [](const Knot& from, const Knot& to) {
    return Point{(to.X - from.X) * 0.5f, (to.Y - from.Y) * 0.5f};
  };
  for (int i = 0; i < (open ? count - 1 : count); ++i) {
    const Knot &a = at(i - 1), &b = at(i), &c = at(i + 1), &d = at(i + 2);
    const Point out = slope(b.Sharp ? b : a, c), in = slope(b, c.Sharp ? c : d);
    for (int j = 0; j < Samples; ++j) {
      const float t = float(j) / Samples, t2 = t * t, t3 = t2 * t;
      const float h1 = 2 * t3 - 3 * t2 + 1, h2 = t3 - 2 * t2 + t, h3 = 3 * t2 - 2 * t3, h4 = t3 - t2;
      points.push_back({h1 * b.X + h2 * out.X + h3 * c.X + h4 * in.X, h1 * b.Y + h2 * out.Y + h3 * c.Y + h4 * in.Y});
    }
  }
  if (open) points.push_back({knots.back().X, knots.back().Y});
  return points;
}

std::vector<Point> Grown(const std::vector<Point>& outline, float by) {
  constexpr float Straight = 0.2f, Step = 0.4f;  // radians
  std::vector<Point> points;                     // without duplicates, which have no direction
  for (const Point& point : outline) {
    if (points.empty() || std::hypot(point.X - points.back().X, point.Y - points.back().Y) > 1e-3f)
      points.push_back(point);
  }
  while (points.size() > 1 && std::hypot(points[0].X - points.back().X, points[0].Y - points.back().Y) <= 1e-3f)
    points.pop_back();
  const std::size_t count = points.size();
  if (count < 3) return outline;
  float area = 0;
  for (std::size_t i = 0; i < count; ++i) {
    const Point &a = points[i], &b = points[(i + 1) % count];
    area += a.X * b.Y - b.X * a.Y;
  }
  const float side = area > 0 ? 1.0f : -1.0f;
  std::vector<Point> grown;
  grown.reserve(count * 2);
  for (std::size_t i = 0; i < count; ++i) {
    const Point &at = points[i], in = at - points[(i + count - 1) % count], out = points[(i + 1) % count] - at;
    const float turn = side * std::atan2(in.X * out.Y - in.Y * out.X, in.X * out.X + in.Y * out.Y);
    const float first = std::atan2(in.Y, in.X) - side * std::numbers::pi_v<float> / 2;
    const auto add = [&](float angle) { grown.push_back(at + Point{by * std::cos(angle), by * std::sin(angle)}); };
    if (std::abs(turn) < Straight) {
      add(first + side * turn / 2);
    } else if (turn < 0) {  // an inner corner: passes through the original point, so that the outline has no gap
      add(first);
      grown.push_back(at);
      add(first + side * turn);
    } else {
      const int steps = int(std::ceil(turn / Step));
      for (int step = 0; step <= steps; ++step) add(first + side * turn * float(step) / float(steps));
    }
  }
  return grown;
}
