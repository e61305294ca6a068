// Draws into memory: polygons with gradients, smooth curves, soft shadows, light and text. A canvas belongs to one
// thread. Lengths are canvas units.
#pragma once
#include <cstdint>
#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/geometry.h"
#include "engine/draw/outline.h"

// A colour, or a gradient over the shape's box.
struct Paint {
  enum Way { Plain, Down, Right, Diagonal, Up };  // Up: from the lower left to the upper right corner
  struct Stop {
    Color At;
    float Place = -1;  // from 0 to 1; below 0: spread evenly
  };
  Paint() = default;  // draws nothing
  Paint(Color color) : Stops{{color}} {}
  Paint(Way way, std::initializer_list<Color> colors) : Is(way) {
    for (Color color : colors) Stops.push_back({color});
  }
  Paint(Way way, std::vector<Stop> stops) : Is(way), Stops(std::move(stops)) {}
  explicit operator bool() const { return !Stops.empty(); }
  Way Is = Plain;
  std::vector<Stop> Stops;
};

// The outline of a shape, and how the whole shape is blended.
struct Stroke {
  Paint Line = {};
  float Width = 1;
  float Alpha = 1;
  bool Light = false;  // adds a plain fill to the colours below, as light does
  bool Open = false;   // does not connect the last point with the first
};

struct Lettering {
  int Weight = 700;
  char Anchor = 'l';  // l, c or r: whether x is the text's left edge, centre or right edge
  Paint Fill = Color{};
  Paint Line = {};
  float Width = 0;  // of the outline, on each side
  Paint Shadow = {};
  float Drop = 0;  // the shadow's offset downwards; 0: 7 % of the size
  float Spacing = 0;
  float Max = 0;  // a longer text is compressed to this width
  float Alpha = 1;
};

class Canvas {
 public:
  // `scale` is the number of pixels for each unit.
  Canvas(int width, int height, float scale = 1);
  Canvas(Canvas&&) noexcept;
  ~Canvas();

  void Poly(const std::vector<Point>& points, const Paint& fill, const Stroke& stroke = {});
  void Curve(const std::vector<Knot>& knots, const Paint& fill, const Stroke& stroke = {});
  void Oval(float x, float y, float rx, float ry, const Paint& fill, const Stroke& stroke = {});
  void Box(float x, float y, float w, float h, float radius, const Paint& fill, const Stroke& stroke = {});
  // A box with blurred edges, for shadows.
  void Soft(float x, float y, float w, float h, float radius, float blur, Color color, float alpha = 1);
  // A round spot of light.
  void Glow(float x, float y, float radius, Color color, float alpha = 1, float radiusY = 0);
  // `y` is the vertical centre of the line.
  void Text(std::string_view text, float x, float y, float size, const Lettering& how = {});

  // Moves, clips, fades or blurs everything that is drawn until the matching Pop.
  void Push(float x = 0, float y = 0, float turn = 0, float scaleX = 1, std::optional<float> scaleY = {},
            float alpha = 1);
  void Push(const Matrix& matrix);
  void Clip(float x, float y, float w, float h, float radius = 0);
  void Clip(const std::vector<Point>& polygon);
  void Blurred(float strength);
  void Pop();

  int Width() const;  // in pixels
  int Height() const;
  // Premultiplied pixels in BGRA order.
  const std::uint8_t* Pixels() const;
  int Pitch() const;
  void Touched();  // call it after writing to Pixels()
  bool WritePng(const std::string& file) const;
  static std::optional<Canvas> ReadPng(const std::string& file);  // nothing when it is not a PNG file
  // Draws another canvas, scaled to the box.
  void Draw(const Canvas& other, Rect box, float alpha = 1);

  struct _cairo* Context();  // the Cairo context, for the engine's own drawing

 private:
  struct Impl;
  std::unique_ptr<Impl> _impl;
};

float TextWidth(std::string_view text, float size, int weight = 700);
