// Points, boxes, colours and 2 x 3 matrices. Lengths are canvas units, y points down.
#pragma once
#include <cmath>
#include <cstdint>

struct Point {
  float X = 0, Y = 0;
  friend Point operator+(Point a, Point b) { return {a.X + b.X, a.Y + b.Y}; }
  friend Point operator-(Point a, Point b) { return {a.X - b.X, a.Y - b.Y}; }
  friend Point operator*(Point a, float k) { return {a.X * k, a.Y * k}; }
  bool operator==(const Point&) const = default;
};

struct Rect {
  float X = 0, Y = 0, W = 0, H = 0;
  float Right() const { return X + W; }
  float Bottom() const { return Y + H; }
  Point Center() const { return {X + W / 2, Y + H / 2}; }
  bool Contains(Point p) const { return p.X >= X && p.Y >= Y && p.X < Right() && p.Y < Bottom(); }
  bool Touches(const Rect& o) const { return X < o.Right() && o.X < Right() && Y < o.Bottom() && o.Y < Bottom(); }
  bool operator==(const Rect&) const = default;
};

struct Color {
  std::uint8_t R = 255, G = 255, B = 255, A = 255;
  // From 0xRRGGBB, with an alpha from 0 to 1.
  static constexpr Color Hex(std::uint32_t rgb, float alpha = 1) {
    return {std::uint8_t(rgb >> 16), std::uint8_t(rgb >> 8), std::uint8_t(rgb), std::uint8_t(alpha * 255 + 0.5f)};
  }
  constexpr Color Fade(float alpha) const { return {R, G, B, std::uint8_t(float(A) * alpha + 0.5f)}; }
  bool operator==(const Color&) const = default;
};

// x' = A x + C y + X, y' = B x + D y + Y. `m * n` applies n first.
struct Matrix {
  float A = 1, B = 0, C = 0, D = 1, X = 0, Y = 0;
  static Matrix Move(float x, float y) { return {1, 0, 0, 1, x, y}; }
  static Matrix Scale(float x, float y) { return {x, 0, 0, y, 0, 0}; }
  static Matrix Turn(float degrees) {
    const float r = degrees * 3.14159265f / 180, c = std::cos(r), s = std::sin(r);
    return {c, s, -s, c, 0, 0};
  }
  friend Matrix operator*(const Matrix& m, const Matrix& n) {
    return {m.A * n.A + m.C * n.B, m.B * n.A + m.D * n.B,       m.A * n.C + m.C * n.D,
            m.B * n.C + m.D * n.D, m.A * n.X + m.C * n.Y + m.X, m.B * n.X + m.D * n.Y + m.Y};
  }
  Point operator()(Point p) const { return {A * p.X + C * p.Y + X, B * p.X + D * p.Y + Y}; }
  // The inverse. A matrix without one (a scale of 0) gives a matrix that maps every point far outside the screen.
  Matrix Inverse() const {
    const float det = A * D - B * C;
    if (std::abs(det) < 1e-9f) return {0, 0, 0, 0, -1e9f, -1e9f};
    return {D / det, -B / det, -C / det, A / det, (C * Y - D * X) / det, (B * X - A * Y) / det};
  }
  bool operator==(const Matrix&) const = default;
};
