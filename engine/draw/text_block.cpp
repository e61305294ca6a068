#include "engine/draw/text_block.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/fonts.h"
#include "engine/draw/markup.h"

namespace {

constexpr float LeastSqueeze = 0.8f, SmallestSize = 15;

// Replaces broken UTF-8: names of other players may contain it, and Pango would refuse the text.
std::string Whole(std::string_view text) {
  char* valid = g_utf8_make_valid(text.data(), gssize(text.size()));
  std::string whole(valid);
  g_free(valid);
  return whole;
}

void Add(PangoAttrList* list, PangoAttribute* attribute, const MarkupSpan& span) {
  attribute->start_index = guint(span.From);
  attribute->end_index = guint(span.To);
  pango_attr_list_insert(list, attribute);
}

// The text continues at the indent, and so do its next lines.
void Indent(PangoLayout* layout, float place) {
  const int units = int(place * PANGO_SCALE);
  PangoTabArray* tabs = pango_tab_array_new_with_positions(1, FALSE, PANGO_TAB_LEFT, units);
  pango_layout_set_tabs(layout, tabs);
  pango_tab_array_free(tabs);
  pango_layout_set_indent(layout, -units);
}

void SetSource(cairo_t* to, Color c) { cairo_set_source_rgba(to, c.R / 255.0, c.G / 255.0, c.B / 255.0, c.A / 255.0); }

void Lay(cairo_t* to, cairo_pattern_t* shape, Color color, float drop) {
  cairo_save(to);
  cairo_translate(to, 0, drop);
  SetSource(to, color);
  cairo_mask(to, shape);
  cairo_restore(to);
}

// A gradient that starts again on each line, from the top of the characters to the baseline.
cairo_pattern_t* GradientOf(const std::vector<Color>& colors, double line) {
  constexpr double Top = 0.1, Foot = 0.95;
  cairo_pattern_t* pattern = cairo_pattern_create_linear(0, 0, 0, line);
  cairo_pattern_set_extend(pattern, CAIRO_EXTEND_REPEAT);
  const auto add = [pattern](double place, Color c) {
    cairo_pattern_add_color_stop_rgba(pattern, place, c.R / 255.0, c.G / 255.0, c.B / 255.0, c.A / 255.0);
  };
  add(0, colors.front());
  for (std::size_t i = 0; i < colors.size(); ++i) {
    add(Top + (Foot - Top) * double(i) / double(colors.size() - 1), colors[i]);
  }
  add(1, colors.back());
  return pattern;
}

}  // namespace

struct TextBlock::Impl {
  TextStyle Style;
  LayoutPtr Layout;
  bool HasColors = false;
  float Left = 0, Width = 0, Height = 0;
  Point Scale{1, 1};  // below 1 when the text was made smaller to fit

  void Measure() {
    PangoRectangle logical;
    pango_layout_get_extents(Layout.get(), nullptr, &logical);
    Left = float(logical.x) / PANGO_SCALE;
    Width = float(logical.width) / PANGO_SCALE;
    Height = float(logical.height) / PANGO_SCALE;
  }
  void Mark(const std::vector<MarkupSpan>& spans, float room);
  void Wrap(float width);
  void Fit(float width);
  void Draw(cairo_t* to) const;
  std::size_t Search(std::size_t place, int way, bool (*is)(const PangoLogAttr&)) const;
};

void TextBlock::Impl::Mark(const std::vector<MarkupSpan>& spans, float room) {
  PangoAttrList* list = pango_attr_list_new();
  const MarkupSpan all{MarkupSpan::Sized, 0, PANGO_ATTR_INDEX_TO_TEXT_END};
  // The distance between lines comes from the style, not from the font.
  const auto size = [&](const MarkupSpan& span, float units) {
    Add(list, pango_attr_size_new_absolute(int(units * PANGO_SCALE)), span);
    Add(list, pango_attr_line_height_new_absolute(int(units * Style.LineHeight * PANGO_SCALE)), span);
  };
  size(all, Style.Size);
  if (Style.Spacing != 0) Add(list, pango_attr_letter_spacing_new(int(Style.Spacing * PANGO_SCALE)), all);
  for (const MarkupSpan& span : spans) {
    const auto wide = [](std::uint8_t channel) { return guint16(channel * 257); };
    switch (span.Is) {
      case MarkupSpan::Coloured:
        HasColors = true;
        Add(list, pango_attr_foreground_new(wide(span.Tint.R), wide(span.Tint.G), wide(span.Tint.B)), span);
        break;
      case MarkupSpan::Sized:
        size(span, span.Size * (span.Relative ? Style.Size : 1));
        break;
      case MarkupSpan::Bold:
        Add(list, pango_attr_weight_new(PANGO_WEIGHT_HEAVY), span);
        break;
      case MarkupSpan::Italic:
        Add(list, pango_attr_style_new(PANGO_STYLE_ITALIC), span);
        break;
      case MarkupSpan::Underlined:
        Add(list, pango_attr_underline_new(PANGO_UNDERLINE_SINGLE), span);
        break;
      case MarkupSpan::Indented:
        Indent(Layout.get(), span.Size * (span.Relative ? room : 1));
        break;
    }
  }
  pango_layout_set_attributes(Layout.get(), list);
  pango_attr_list_unref(list);
}

void TextBlock::Impl::Wrap(float width) {
  if (Width <= width + 0.01f) return;
  pango_layout_set_width(Layout.get(), int(std::round(width * PANGO_SCALE)));
  pango_layout_set_wrap(Layout.get(), PANGO_WRAP_WORD_CHAR);
  Measure();
}

// Makes a text fit: compresses it, then makes it smaller, then wraps it when it would get too small to read.
void TextBlock::Impl::Fit(float width) {
  if (Width <= width) return;
  const float smallest = std::min(1.0f, SmallestSize / Style.Size);
  const float squeeze = std::max(LeastSqueeze, width / Width);
  const float size = std::clamp(width / (Width * squeeze), smallest, 1.0f);
  Scale = {squeeze * size, size};
  Wrap(width / Scale.X);
}

TextBlock::TextBlock(std::string_view text, const TextStyle& style, float width) : _impl(std::make_unique<Impl>()) {
  const std::lock_guard guard(FontLock());
  Impl& in = *_impl;
  in.Style = style;
  in.Layout = NewLayout(style.Size, style.Weight);
  PangoLayout* layout = in.Layout.get();
  const PlainText plain = style.Markup ? ReadMarkup(Whole(text)) : PlainText{Whole(text), {}};
  pango_layout_set_text(layout, plain.Text.data(), int(plain.Text.size()));
  in.Mark(plain.Spans, width > 0 ? width : style.MaxWidth);
  pango_layout_set_alignment(layout, style.Lines == Align::Center  ? PANGO_ALIGN_CENTER
                                     : style.Lines == Align::Right ? PANGO_ALIGN_RIGHT
                                                                   : PANGO_ALIGN_LEFT);
  in.Measure();
  if (width > 0) in.Wrap(width);
  if (style.MaxWidth > 0) in.Fit(style.MaxWidth);
}

TextBlock::~TextBlock() {
  const std::lock_guard guard(FontLock());
  _impl = nullptr;
}

Point TextBlock::Size() const {
  return {std::ceil(_impl->Width * _impl->Scale.X), std::ceil(_impl->Height * _impl->Scale.Y)};
}

float TextBlock::Bleed() const {
  const TextStyle& style = _impl->Style;
  return std::ceil(2 + style.OutlineWidth + style.ShadowDrop);
}

void TextBlock::Impl::Draw(cairo_t* to) const {
  pango_cairo_layout_path(to, Layout.get());
  // Shadow and outline share one mask, since drawing it is expensive.
  if (Style.Shadow.A > 0 || Style.OutlineWidth > 0) {
    cairo_path_t* letters = cairo_copy_path(to);
    cairo_push_group_with_content(to, CAIRO_CONTENT_ALPHA);
    cairo_set_line_width(to, Style.OutlineWidth * 2);
    cairo_set_line_join(to, CAIRO_LINE_JOIN_ROUND);
    if (Style.OutlineWidth > 0) cairo_stroke_preserve(to);
    cairo_fill(to);
    cairo_pattern_t* shape = cairo_pop_group(to);
    Lay(to, shape, Style.Shadow, Style.ShadowDrop);
    if (Style.OutlineWidth > 0) Lay(to, shape, Style.Outline, 0);
    cairo_pattern_destroy(shape);
    cairo_append_path(to, letters);
    cairo_path_destroy(letters);
  }
  if (Style.Fill.size() > 1 && !HasColors) {
    const double line = Height / std::max(1, pango_layout_get_line_count(Layout.get()));
    cairo_pattern_t* gradient = GradientOf(Style.Fill, line);
    cairo_set_source(to, gradient);
    cairo_fill(to);
    cairo_pattern_destroy(gradient);
  } else {
    cairo_new_path(to);
    SetSource(to, Style.Fill.empty() ? Color{} : Style.Fill[0]);
    cairo_move_to(to, 0, 0);
    pango_cairo_show_layout(to, Layout.get());
  }
}

void TextBlock::Draw(Canvas& canvas) const {
  const std::lock_guard guard(FontLock());
  cairo_t* to = canvas.Context();
  cairo_save(to);
  cairo_scale(to, _impl->Scale.X, _impl->Scale.Y);
  cairo_translate(to, -_impl->Left, 0);
  _impl->Draw(to);
  cairo_restore(to);
}

Rect TextBlock::CaretAt(std::size_t place) const {
  const std::lock_guard guard(FontLock());
  PangoLayout* layout = _impl->Layout.get();
  PangoRectangle caret;
  const int end = int(std::string_view(pango_layout_get_text(layout)).size());
  pango_layout_get_cursor_pos(layout, std::min(int(place), end), &caret, nullptr);
  return {float(caret.x) / PANGO_SCALE - _impl->Left, float(caret.y) / PANGO_SCALE, 0,
          float(caret.height) / PANGO_SCALE};
}

std::size_t TextBlock::Nearest(Point at) const {
  const std::lock_guard guard(FontLock());
  PangoLayout* layout = _impl->Layout.get();
  int place = 0, trailing = 0;
  pango_layout_xy_to_index(layout, int((at.X + _impl->Left) * PANGO_SCALE), int(at.Y * PANGO_SCALE), &place, &trailing);
  const char* text = pango_layout_get_text(layout);
  return std::size_t(g_utf8_offset_to_pointer(text + place, trailing) - text);
}

// Goes forwards or backwards from a character to the next one that matches `is`, or to the end of the text.
std::size_t TextBlock::Impl::Search(std::size_t place, int way, bool (*is)(const PangoLogAttr&)) const {
  const std::lock_guard guard(FontLock());
  const char* text = pango_layout_get_text(Layout.get());
  int count = 0;
  const PangoLogAttr* letters = pango_layout_get_log_attrs_readonly(Layout.get(), &count);
  int letter = int(g_utf8_pointer_to_offset(text, text + std::min(place, std::string_view(text).size())));
  do letter += way;
  while (letter > 0 && letter < count - 1 && !is(letters[letter]));
  return std::size_t(g_utf8_offset_to_pointer(text, std::clamp(letter, 0, count - 1)) - text);
}

std::size_t TextBlock::Next(std::size_t place, int way) const {
  return _impl->Search(place, way, [](const PangoLogAttr& letter) { return letter.is_cursor_position != 0; });
}

std::pair<std::size_t, std::size_t> TextBlock::WordAt(std::size_t place) const {
  const auto ends = [](const PangoLogAttr& letter) { return letter.is_word_boundary != 0; };
  const std::size_t to = _impl->Search(place, 1, ends);
  return {_impl->Search(to, -1, ends), to};
}

std::vector<Rect> TextBlock::Behind(std::size_t from, std::size_t to) const {
  const std::lock_guard guard(FontLock());
  std::vector<Rect> boxes;
  PangoLayoutIter* iter = pango_layout_get_iter(_impl->Layout.get());
  do {
    PangoLayoutLine* line = pango_layout_iter_get_line_readonly(iter);
    const int first = std::max(int(from), line->start_index),
              last = std::min(int(to), line->start_index + line->length);
    if (first >= last) continue;
    int top = 0, bottom = 0, count = 0, *ranges = nullptr;
    pango_layout_iter_get_line_yrange(iter, &top, &bottom);
    pango_layout_line_get_x_ranges(line, first, last, &ranges, &count);
    for (int i = 0; i < count; ++i) {
      const int left = ranges[2 * i], right = ranges[2 * i + 1];
      boxes.push_back({float(left) / PANGO_SCALE - _impl->Left, float(top) / PANGO_SCALE,
                       float(right - left) / PANGO_SCALE, float(bottom - top) / PANGO_SCALE});
    }
    g_free(ranges);
  } while (pango_layout_iter_next_line(iter));
  pango_layout_iter_free(iter);
  return boxes;
}
