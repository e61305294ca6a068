#include "game/art/pen.h"

#include <algorithm>
#include <cmath>

Color Mix(Color from, Color to, float share) {
  const auto mix = [share](std::uint8_t a, std::uint8_t b) {
    return std::uint8_t(std::clamp(std::floor(float(a) + (float(b) - float(a)) * share + 0.5f), 0.0f, 255.0f));
  };
  return {mix(from.R, to.R), mix(from.G, to.G), mix(from.B, to.B), 255};
}

int Pick(int id, int salt, int count) {
  std::uint32_t x = std::uint32_t(id) * 0x9E3779B1u + std::uint32_t(salt) * 0x85EBCA6Bu;
  x ^= x >> 15;
  x *= 0x2C1B3C6Du;
  x ^= x >> 12;
  x *= 0x297A2D39u;
  x ^= x >> 15;
  return int(x % std::uint32_t(count));
}

float Share(int id, int salt) { return float(Pick(id, salt, 10000)) / 10000; }

Outline Mirrored(const Outline& outline) {
  Outline mirrored(outline.rbegin(), outline.rend());
  for (Knot& knot : mirrored) knot.X = -knot.X;
  return mirrored;
}

Outline Shifted(Outline outline, float x) {
  for (Knot& knot : outline) knot.X += x;
  return outline;
}

std::vector<Point> Wedge(float x, float y, float radius, float from, float to) {
  return {{x, y},
          {x + radius * std::cos(from), y + radius * std::sin(from)},
          {x + radius * std::cos(to), y + radius * std::sin(to)}};
}

std::vector<Point> Star(int points, float outer, float inner, float turn, Point center) {
  std::vector<Point> star;
  for (int i = 0; i < points * 2; ++i) {
    const float angle = float(i) * Pi / float(points) - Pi / 2 + turn, radius = i & 1 ? inner : outer;
    star.push_back({center.X + radius * std::cos(angle), center.Y + radius * std::sin(angle)});
  }
  return star;
}
