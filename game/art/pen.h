// Tools for all pictures of the game: a canvas, colours, and choices that depend on numbers.
#pragma once
#include <array>
#include <numbers>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/canvas.h"

inline constexpr float Pi = std::numbers::pi_v<float>;
inline constexpr Color Ink = Color::Hex(0x1A1433), Paper = Color::Hex(0xFFFAF0);

constexpr Color Rgb(std::uint32_t rgb, float alpha = 1) { return Color::Hex(rgb, alpha); }
// `share` 0 gives the first colour, 1 the second.
Color Mix(Color from, Color to, float share);
inline Color Fade(Color color, float alpha) { return {color.R, color.G, color.B, std::uint8_t(alpha * 255 + 0.5f)}; }

using Tones = std::array<Color, 2>;  // light, dark
inline Tones Mixed(Tones tones, Color with, float share) {
  return {Mix(tones[0], with, share), Mix(tones[1], with, share)};
}

// Gradients over a shape's box.
template <class... Colors>
Paint Down(Colors... colors) {
  return {Paint::Down, {colors...}};
}
template <class... Colors>
Paint Across(Colors... colors) {
  return {Paint::Right, {colors...}};
}
template <class... Colors>
Paint Slanting(Colors... colors) {
  return {Paint::Diagonal, {colors...}};
}

// A pseudo-random number from 0 to count - 1, always the same for the same arguments. `salt` makes choices for one id
// independent of each other.
int Pick(int id, int salt, int count);
float Share(int id, int salt);  // the same, from 0 to 1

using Outline = std::vector<Knot>;
Outline Mirrored(const Outline& outline);
Outline Shifted(Outline outline, float x);
template <class Function>
Outline Map(Outline outline, Function function) {
  for (Knot& knot : outline) knot = function(knot);
  return outline;
}
template <class T>
T Of(std::initializer_list<T> list, int index) {
  return list.begin()[index];
}
using Numbers = std::initializer_list<float>;
template <std::size_t N>
using Rows = std::vector<std::array<float, N>>;

std::vector<Point> Wedge(float x, float y, float radius, float from, float to);
std::vector<Point> Star(int points, float outer, float inner, float turn = 0, Point center = {});

// A canvas. While a figure's cream margin is drawn, Margin is set, and pieces draw only their outlines.
struct Pen {
  struct Edge {
    Color Of;
    float Width;
  };
  Canvas& To;
  std::optional<Edge> Margin = {};

  void Poly(const std::vector<Point>& points, const Paint& fill, const Stroke& stroke = {}) {
    To.Poly(points, fill, stroke);
  }
  void Curve(const Outline& outline, const Paint& fill, const Stroke& stroke = {}) { To.Curve(outline, fill, stroke); }
  void Oval(float x, float y, float rx, float ry, const Paint& fill, const Stroke& stroke = {}) {
    To.Oval(x, y, rx, ry, fill, stroke);
  }
  void Box(float x, float y, float w, float h, float radius, const Paint& fill, const Stroke& stroke = {}) {
    To.Box(x, y, w, h, radius, fill, stroke);
  }
  void Soft(float x, float y, float w, float h, float radius, float blur, Color color, float alpha = 1) {
    To.Soft(x, y, w, h, radius, blur, color, alpha);
  }
  void Glow(float x, float y, float radius, Color color, float alpha = 1, float radiusY = 0) {
    To.Glow(x, y, radius, color, alpha, radiusY);
  }
  void Text(std::string_view text, float x, float y, float size, const Lettering& how = {}) {
    To.Text(text, x, y, size, how);
  }
  void Push(float x = 0, float y = 0, float turn = 0, float scale = 1) { To.Push(x, y, turn, scale); }
  void Push(float x, float y, float turn, float scaleX, float scaleY, float alpha = 1) {
    To.Push(x, y, turn, scaleX, scaleY, alpha);
  }
  void Clip(float x, float y, float w, float h, float radius = 0) { To.Clip(x, y, w, h, radius); }
  void Pop() { To.Pop(); }
};
