#include "engine/ui/text.h"

#include <cmath>

#include "engine/draw/markup.h"
#include "engine/draw/painter.h"
#include "engine/scene/app.h"

namespace {

// Reads a colour and a length: "#1a1433 3".
bool ReadEdge(std::string_view value, Color& color, float& width) {
  const std::size_t space = value.find(' ');
  if (space == value.npos) return ReadColor(value, color);
  return ReadNumber(value.substr(space + 1), width) && ReadColor(value.substr(0, space), color);
}

bool ReadFill(std::string_view value, std::vector<Color>& fill) {
  std::vector<Color> colors;
  for (const std::string& color : Split(value, ' ')) {
    if (!ReadColor(color, colors.emplace_back())) return false;
  }
  if (colors.empty()) return false;
  fill = std::move(colors);
  return true;
}

bool ReadLines(std::string_view value, Align& lines) {
  lines = value == "center" ? Align::Center : value == "right" ? Align::Right : Align::Left;
  return value == "left" || lines != Align::Left;
}

}  // namespace

void Text::Change() {
  _picture = nullptr;
  Relayout();
}

void Text::Set(std::string text) {
  if (text == _text && !_style.Markup) return;
  _style.Markup = false;
  _text = std::move(text);
  Change();
}

void Text::Set(const MarkedText& text) {
  if (text.Text == _text && _style.Markup) return;
  _style.Markup = true;
  _text = text.Text;
  Change();
}

void Text::Recycled() {
  _text = _own;
  Change();
}

void Text::SetColor(Color color) {
  if (_style.Fill == std::vector{color}) return;
  _style.Fill = {color};
  Change();
}

void Text::OverrideColor(std::optional<Color> color) {
  if (color == _colorOverride) return;
  _colorOverride = color;
  Change();
}

void Text::SetStyle(const TextStyle& style) {
  if (style == _style) return;
  _style = style;
  Change();
}

bool Text::SetAttribute(std::string_view name, std::string_view value) {
  bool known = true;
  if (name == "text")  // XML turns line breaks in attributes into blanks, so layouts write them as \\n
    _text = _own = Replace(std::string(value), "\\n", "\n");
  else if (name == "markup")
    _style.Markup = value == "1";
  else if (name == "fit")
    _fits = value == "1";
  else if (name == "font")
    known = ReadNumber(value, _style.Size);
  else if (name == "spacing")
    known = ReadNumber(value, _style.Spacing);
  else if (name == "line")
    known = ReadNumber(value, _style.LineHeight);
  else if (name == "weight")
    known = ReadNumber(value, _style.Weight);
  else if (name == "color")
    known = ReadFill(value, _style.Fill);
  else if (name == "outline")
    known = ReadEdge(value, _style.Outline, _style.OutlineWidth);
  else if (name == "shadow")
    known = ReadEdge(value, _style.Shadow, _style.ShadowDrop);
  else if (name == "lines")
    known = ReadLines(value, _style.Lines);
  else
    return false;
  Change();
  return known;
}

const PicturePtr& Text::Written(float width) {
  if (_picture && (width == _width || (!_fits && _picture->Facts.Size.X <= width && width > _width && _width > 0))) {
    return _picture;
  }
  _width = width;
  TextStyle style = _style;
  if (_fits) style.MaxWidth = width;
  if (_colorOverride) {
    style.Fill = {*_colorOverride};
    style.Shadow = {};
  }
  return _picture = App::Get<Pictures>().Write(_text, style, _fits ? 0 : width);
}

Point Text::ContentSize(Point room) { return _text.empty() ? Point{} : Written(room.X)->Facts.Size; }

void Text::Draw(Painter& painter) {
  if (_text.empty()) return;
  const Picture& picture = *Written(Box().W - Rules.Pad.Left - Rules.Pad.Right);
  const Point size = picture.Facts.Size;
  const float room = Box().W - Rules.Pad.Left - Rules.Pad.Right - size.X;
  const float x = _style.Lines == Align::Center ? room / 2 : _style.Lines == Align::Right ? room : 0;
  painter.Draw(picture, {Rules.Pad.Left + std::round(x), std::round((Box().H - size.Y) / 2), size.X, size.Y});
}
