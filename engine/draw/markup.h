// Parses texts with tags: <color=#ff0000> <color=red> <size=24> <size=46%> <b> <i> <u> <indent=20>. A tag that is not
// closed applies up to the end. Unknown tags are shown as text. &lt; &gt; and &amp; stand for < > and &.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/geometry.h"

struct MarkupSpan {
  enum Kind { Coloured, Sized, Bold, Italic, Indented, Underlined } Is;
  std::size_t From = 0, To = 0;  // bytes in PlainText::Text
  Color Tint = {};
  float Size = 0;  // canvas units, or a multiple of the text's size if Relative
  bool Relative = false;
};

struct PlainText {
  std::string Text;
  std::vector<MarkupSpan> Spans;  // inner spans come after outer ones
};
PlainText ReadMarkup(std::string_view text);

// Parses "#rrggbb" or "#rrggbbaa". False for anything else.
bool ReadColor(std::string_view text, Color& color);
