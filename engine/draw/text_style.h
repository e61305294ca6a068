// How a text looks. Sizes are canvas units.
#pragma once
#include <vector>

#include "engine/draw/geometry.h"

enum class Align { Left, Center, Right };

struct TextStyle {
  float Size = 20;
  int Weight = 700;                // 400 to 900
  std::vector<Color> Fill = {{}};  // one colour, or a gradient from top to bottom
  Color Outline = {0, 0, 0, 0};    // drawn behind the fill, `OutlineWidth` on each side
  float OutlineWidth = 0;
  Color Shadow = {0, 0, 0, 0};
  float ShadowDrop = 0;     // how far the shadow lies below
  float Spacing = 0;        // between letters
  float LineHeight = 1.4f;  // in sizes
  Align Lines = Align::Left;
  // The text has tags: <color=#ff0000> <color=red> <size=24> <size=46%> <b> <i> <indent=22%>. One that is not closed
  // runs to the end, what is no tag shows as it is, and &lt; &gt; &amp; stand for < > &, as Markup() writes them.
  bool Markup = false;
  // Above 0: a single line that is longer is squeezed to 80 %, then made smaller down to 15, then broken.
  float MaxWidth = 0;
  bool operator==(const TextStyle&) const = default;
};
