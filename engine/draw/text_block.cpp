#include "engine/draw/text_block.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/fonts.h"
#include "engine/draw/markup.h"

namespace {

constexpr float LeastSqueeze = 0.8f;

void Add(PangoAttrList* list, PangoAttribute* attribute, const MarkupSpan& span) {
  attribute->start_index = guint(span.From);
  attribute->end_index = guint(span.To);
  pango_attr_list_insert(list, attribute);
}

PangoAttribute* Convert(const MarkupSpan& span, float size) {
  const auto wide = [](std::uint8_t channel) { return guint16(channel * 257); };
  switch (span.Is) {
    case MarkupSpan::Coloured:
      return pango_attr_foreground_new(wide(span.Tint.R), wide(span.Tint.G), wide(span.Tint.B));
    case MarkupSpan::Sized:
      return pango_attr_size_new_absolute(int(span.Size * (span.Relative ? size : 1) * PANGO_SCALE));
    case MarkupSpan::Bold:
      return pango_attr_weight_new(PANGO_WEIGHT_HEAVY);
    case MarkupSpan::Italic:
      return pango_attr_style_new(PANGO_STYLE_ITALIC);
    default:
      return nullptr;
  }
}

}  // namespace

struct TextBlock::Inside {
  TextStyle Style;
  LayoutPtr Layout;
  PlainText Plain;
  float Width = 0, Height = 0, Squeeze = 1, Top = 0;

  void Measure() {
    PangoRectangle logical;
    pango_layout_get_extents(Layout.get(), nullptr, &logical);
    Width = float(logical.width) / PANGO_SCALE;
    Height = float(logical.height) / PANGO_SCALE;
  }
};

TextBlock::TextBlock(std::string_view text, const TextStyle& style, float width) : _inside(std::make_unique<Inside>()) {
  Inside& in = *_inside;
  in.Style = style;
  in.Plain = style.Markup ? ReadMarkup(text) : PlainText{std::string(text), {}};
  in.Layout = NewLayout(style.Size, style.Weight);
  PangoLayout* layout = in.Layout.get();
  PangoAttrList* list = pango_attr_list_new();
  if (style.Spacing != 0) pango_attr_list_insert(list, pango_attr_letter_spacing_new(int(style.Spacing * PANGO_SCALE)));
  for (const MarkupSpan& span : in.Plain.Spans) {
    if (PangoAttribute* attribute = Convert(span, style.Size)) Add(list, attribute, span);
    if (span.Is == MarkupSpan::Indented && span.From == 0)
      pango_layout_set_indent(layout, -int(span.Size * PANGO_SCALE));
  }
  pango_layout_set_attributes(layout, list);
  pango_attr_list_unref(list);
  pango_layout_set_text(layout, in.Plain.Text.data(), int(in.Plain.Text.size()));
  pango_layout_set_alignment(layout, style.Lines == Align::Center  ? PANGO_ALIGN_CENTER
                                     : style.Lines == Align::Right ? PANGO_ALIGN_RIGHT
                                                                   : PANGO_ALIGN_LEFT);
  // Lines stand as far apart as the style says, whatever the font thinks.
  pango_layout_set_line_spacing(layout, 1);
  in.Measure();
  const float natural = in.Height / float(std::max(1, pango_layout_get_line_count(layout)));
  if (natural > 0) pango_layout_set_line_spacing(layout, style.Size * style.LineHeight / natural);
  if (width > 0) {
    in.Measure();
    if (in.Width > width + 0.01f) {
      pango_layout_set_width(layout, int(width * PANGO_SCALE));
      pango_layout_set_wrap(layout, PANGO_WRAP_WORD_CHAR);
    }
  }
  in.Measure();
  if (style.MaxWidth > 0 && in.Width > style.MaxWidth) {
    in.Squeeze = std::max(LeastSqueeze, style.MaxWidth / in.Width);
    const float smaller = style.MaxWidth / (in.Width * in.Squeeze);
    if (smaller < 1) {
      PangoFontDescription* font = Font(style.Size * smaller, style.Weight);
      pango_layout_set_font_description(layout, font);
      pango_font_description_free(font);
      in.Measure();
    }
  }
}

TextBlock::~TextBlock() = default;

Point TextBlock::Size() const { return {std::ceil(_inside->Width * _inside->Squeeze), std::ceil(_inside->Height)}; }

float TextBlock::Bleed() const {
  const TextStyle& style = _inside->Style;
  return std::ceil(2 + style.OutlineWidth + style.ShadowDrop);
}

void TextBlock::Draw(Canvas& canvas) const {
  const Inside& in = *_inside;
  const TextStyle& style = in.Style;
  PangoLayout* layout = in.Layout.get();
  cairo_t* to = canvas.Context();
  cairo_save(to);
  cairo_scale(to, in.Squeeze, 1);
  const bool spans =
      std::ranges::any_of(in.Plain.Spans, [](const MarkupSpan& span) { return span.Is == MarkupSpan::Coloured; });
  const auto source = [&](Color c) { cairo_set_source_rgba(to, c.R / 255.0, c.G / 255.0, c.B / 255.0, c.A / 255.0); };
  const auto edge = [&](Color color, float drop, float width) {
    cairo_save(to);
    cairo_translate(to, 0, drop);
    pango_cairo_layout_path(to, layout);
    source(color);
    cairo_set_line_width(to, width * 2);
    cairo_set_line_join(to, CAIRO_LINE_JOIN_ROUND);
    if (width > 0) cairo_stroke_preserve(to);
    cairo_fill(to);
    cairo_new_path(to);
    cairo_restore(to);
  };
  if (style.Shadow.A > 0) edge(style.Shadow, style.ShadowDrop, style.OutlineWidth);
  if (style.Outline.A > 0 && style.OutlineWidth > 0) edge(style.Outline, 0, style.OutlineWidth);
  if (style.Fill.size() < 2 || spans) {
    source(style.Fill.empty() ? Color{} : style.Fill[0]);
    cairo_move_to(to, 0, 0);
    pango_cairo_show_layout(to, layout);
  } else {
    // A gradient runs over every line anew.
    const double line = in.Height / std::max(1, pango_layout_get_line_count(layout));
    cairo_pattern_t* pattern = cairo_pattern_create_linear(0, line * 0.1, 0, line * 0.95);
    for (std::size_t i = 0; i < style.Fill.size(); ++i) {
      const Color c = style.Fill[i];
      cairo_pattern_add_color_stop_rgba(pattern, double(i) / double(style.Fill.size() - 1), c.R / 255.0, c.G / 255.0,
                                        c.B / 255.0, c.A / 255.0);
    }
    cairo_pattern_set_extend(pattern, CAIRO_EXTEND_REPEAT);
    cairo_set_source(to, pattern);
    pango_cairo_layout_path(to, layout);
    cairo_fill(to);
    cairo_pattern_destroy(pattern);
  }
  cairo_restore(to);
}
