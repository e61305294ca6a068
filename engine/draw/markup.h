// Texts with tags: <color=#ff0000> <color=red> <size=24> <size=46%> <b> <i> <u> <indent=20>. A tag that is not closed
// runs to the end; what is no tag shows as it is; &lt; &gt; and &amp; stand for < > and &.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/geometry.h"

struct MarkupSpan {
  enum Kind { Coloured, Sized, Bold, Italic, Indented, Underlined } Is;
  std::size_t From = 0, To = 0;  // bytes of the plain text
  Color Tint = {};
  float Size = 0;  // units; a share of the text's size when Relative
  bool Relative = false;
};

struct PlainText {
  std::string Text;
  std::vector<MarkupSpan> Spans;  // later ones lie inside earlier ones
};
PlainText ReadMarkup(std::string_view text);

// Reads "#rrggbb" or "#rrggbbaa"; false when it is neither.
bool ReadColor(std::string_view text, Color& color);
