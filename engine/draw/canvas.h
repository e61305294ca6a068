// Draws pictures into memory: polygons with gradients, smooth outlines, soft shadows, light and text. Every thread has
// its own canvases. Lengths are canvas units.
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

// A colour, or a gradient over the box of the shape.
struct Paint {
  enum Way { Plain, Down, Right, Diagonal, Up };  // Up: from the lower left to the upper right corner
  struct Stop {
    Color At;
    float Place = -1;  // from 0 to 1; below 0: evenly spread
  };
  Paint() = default;  // nothing
  Paint(Color color) : Stops{{color}} {}
  Paint(Way way, std::initializer_list<Color> colors) : Is(way) {
    for (Color color : colors) Stops.push_back({color});
  }
  Paint(Way way, std::vector<Stop> stops) : Is(way), Stops(std::move(stops)) {}
  explicit operator bool() const { return !Stops.empty(); }
  Way Is = Plain;
  std::vector<Stop> Stops;
};

// How a shape's edge is drawn, and how the whole shape is laid over what is there.
struct Stroke {
  Paint Line = {};
  float Width = 1;
  float Alpha = 1;
  bool Light = false;  // a plain fill is added, as light is
  bool Open = false;   // a line, not an outline
};

struct Lettering {
  int Weight = 700;
  char Anchor = 'l';  // l, c or r: which part of the text stands at the place
  Paint Fill = Color{};
  Paint Line = {};
  float Width = 0;  // of the outline, on each side
  Paint Shadow = {};
  float Drop = 0;  // how far the shadow lies below; 0: 7 % of the size
  float Spacing = 0;
  float Max = 0;  // a longer text is squeezed to it
  float Alpha = 1;
};

class Canvas {
 public:
  // `scale` pixels to a unit.
  Canvas(int width, int height, float scale = 1);
  Canvas(Canvas&&) noexcept;
  ~Canvas();

  void Poly(const std::vector<Point>& points, const Paint& fill, const Stroke& stroke = {});
  void Curve(const std::vector<Knot>& knots, const Paint& fill, const Stroke& stroke = {});
  void Oval(float x, float y, float rx, float ry, const Paint& fill, const Stroke& stroke = {});
  void Box(float x, float y, float w, float h, float radius, const Paint& fill, const Stroke& stroke = {});
  // A blurred box: a shadow.
  void Soft(float x, float y, float w, float h, float radius, float blur, Color color, float alpha = 1);
  // A round light.
  void Glow(float x, float y, float radius, Color color, float alpha = 1, float radiusY = 0);
  // `y` is the middle of the line.
  void Text(std::string_view text, float x, float y, float size, const Lettering& how = {});

  // What follows is moved, clipped, faded or blurred until Pop.
  void Push(float x = 0, float y = 0, float turn = 0, float scaleX = 1, std::optional<float> scaleY = {},
            float alpha = 1);
  void Push(const Matrix& matrix);
  void Clip(float x, float y, float w, float h, float radius = 0);
  void Clip(const std::vector<Point>& polygon);
  void Blurred(float strength);
  void Pop();

  int Width() const;  // pixels
  int Height() const;
  // Rows of premultiplied blue, green, red, alpha.
  const std::uint8_t* Pixels() const;
  int Pitch() const;
  void Touched();  // somebody else wrote into the pixels
  bool WritePng(const std::string& file) const;
  static std::optional<Canvas> ReadPng(const std::string& file);  // nothing when it is none
  // Draws another canvas into a box of this one.
  void Draw(const Canvas& other, Rect box, float alpha = 1);

  struct _cairo* Context();  // for drawing that only the engine does

 private:
  struct Inside;
  std::unique_ptr<Inside> _inside;
};

float TextWidth(std::string_view text, float size, int weight = 700);
