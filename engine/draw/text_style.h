// The look of a text. Lengths are canvas units.
#pragma once
#include <vector>

#include "engine/draw/geometry.h"

enum class Align { Left, Center, Right };

struct TextStyle {
  float Size = 20;
  int Weight = 700;                // 400 to 900
  std::vector<Color> Fill = {{}};  // one colour, or a gradient from top to bottom
  Color Outline = {0, 0, 0, 0};    // `OutlineWidth` on each side of the characters
  float OutlineWidth = 0;
  Color Shadow = {0, 0, 0, 0};
  float ShadowDrop = 0;     // the shadow's offset downwards
  float Spacing = 0;        // between characters
  float LineHeight = 1.4f;  // as a multiple of Size
  Align Lines = Align::Left;
  // The text has tags: see markup.h.
  bool Markup = false;
  // Above 0: a longer line is compressed down to 80 %, then made smaller down to a size of 15, then wrapped.
  float MaxWidth = 0;
  bool operator==(const TextStyle&) const = default;
};
