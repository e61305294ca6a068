#include "engine/draw/canvas.h"

#include <cairo/cairo.h>

#include <algorithm>
#include <cmath>

#include "engine/base/files.h"
#include "engine/draw/blur.h"
#include "engine/draw/fonts.h"

namespace {

struct Scope {
  enum Kind { Plain, Faded, Blurred, Cut } Is;
  float Value;
  cairo_path_t* Shape = nullptr;  // the clip path, for Cut
};

void Add(cairo_pattern_t* pattern, const std::vector<Paint::Stop>& stops) {
  for (std::size_t i = 0; i < stops.size(); ++i) {
    const Color c = stops[i].At;
    const float place = stops[i].Place >= 0 ? stops[i].Place
                        : stops.size() > 1  ? float(i) / float(stops.size() - 1)
                                            : 0;
    cairo_pattern_add_color_stop_rgba(pattern, place, c.R / 255.0, c.G / 255.0, c.B / 255.0, c.A / 255.0);
  }
}

constexpr float Unseen = 0.1f;  // pixels; smaller deviations are invisible
constexpr std::size_t MostLeftOut = 12;

// Whether all points between the two lie within `near` of the straight line between them.
bool AllNear(const std::vector<Point>& points, std::size_t from, std::size_t to, float near) {
  const Point start = points[from], way = points[to] - start;
  const float length = std::hypot(way.X, way.Y);
  for (std::size_t i = from + 1; i < to; ++i) {
    const Point off = points[i] - start;
    const float along = off.X * way.X + off.Y * way.Y;
    if (along < 0 || along > length * length) return false;
    if (std::abs(off.X * way.Y - off.Y * way.X) > near * length) return false;
  }
  return true;
}

// Makes a pattern of light: pixels with colour but without alpha. Drawn over anything, they only make it brighter.
// `strength` gives the brightness at a place; both coordinates go from -1 to 1.
template <class Strength>
cairo_pattern_t* Light(Color color, float alpha, int side, Strength strength) {
  cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, side, side);
  std::uint8_t* row = cairo_image_surface_get_data(surface);
  const float step = 2 / float(side);
  for (int y = 0; y < side; ++y, row += cairo_image_surface_get_stride(surface)) {
    for (int x = 0; x < side; ++x) {
      const float share =
          strength((float(x) + 0.5f) * step - 1, (float(y) + 0.5f) * step - 1) * alpha * float(color.A) / 255;
      const auto channel = [share](std::uint8_t value) { return std::uint8_t(float(value) * share + 0.5f); };
      const std::uint8_t pixel[] = {channel(color.B), channel(color.G), channel(color.R), 0};
      std::copy_n(pixel, 4, row + x * 4);
    }
  }
  cairo_surface_mark_dirty(surface);
  cairo_pattern_t* pattern = cairo_pattern_create_for_surface(surface);
  cairo_surface_destroy(surface);
  return pattern;
}

}  // namespace

struct Canvas::Impl {
  cairo_surface_t* Surface;
  cairo_t* To;
  float Scale;
  std::vector<Scope> Scopes;

  void Source(const Paint& paint, Rect box, float alpha) {
    if (paint.Is == Paint::Plain || paint.Stops.size() == 1) {
      const Color c = paint.Stops[0].At;
      return cairo_set_source_rgba(To, c.R / 255.0, c.G / 255.0, c.B / 255.0, c.A / 255.0 * alpha);
    }
    const double x1 = paint.Is == Paint::Right || paint.Is == Paint::Diagonal || paint.Is == Paint::Up;
    const double y0 = paint.Is == Paint::Up, y1 = paint.Is == Paint::Down || paint.Is == Paint::Diagonal;
    cairo_pattern_t* pattern = cairo_pattern_create_linear(0, y0, x1, y1);
    if (alpha < 1) {
      std::vector<Paint::Stop> faded = paint.Stops;
      for (Paint::Stop& stop : faded) stop.At = stop.At.Fade(alpha);
      Add(pattern, faded);
    } else {
      Add(pattern, paint.Stops);
    }
    // The gradient is defined in the unit square and stretched over the shape's box.
    cairo_matrix_t matrix;
    cairo_matrix_init(&matrix, 1 / std::max(box.W, 1e-3f), 0, 0, 1 / std::max(box.H, 1e-3f),
                      -box.X / std::max(box.W, 1e-3f), -box.Y / std::max(box.H, 1e-3f));
    cairo_pattern_set_matrix(pattern, &matrix);
    cairo_set_source(To, pattern);
    cairo_pattern_destroy(pattern);
  }

  // Draws the following shapes into a group and clips that group once. This is cheaper than clipping each shape.
  void Cut() {
    Scopes.push_back({Scope::Cut, 1, cairo_copy_path(To)});
    cairo_matrix_t matrix;
    cairo_get_matrix(To, &matrix);
    cairo_identity_matrix(To);
    double x0, y0, x1, y1;
    cairo_path_extents(To, &x0, &y0, &x1, &y1);
    cairo_new_path(To);
    cairo_rectangle(To, std::floor(x0), std::floor(y0), std::ceil(x1) - std::floor(x0), std::ceil(y1) - std::floor(y0));
    cairo_clip(To);
    cairo_set_matrix(To, &matrix);
    cairo_push_group(To);
  }

  // Fills and strokes the current path.
  void Shape(const Paint& fill, const Stroke& stroke) {
    double x0, y0, x1, y1;
    cairo_path_extents(To, &x0, &y0, &x1, &y1);
    const Rect box{float(x0), float(y0), float(x1 - x0), float(y1 - y0)};
    const bool both = fill && stroke.Line && stroke.Alpha < 1;
    const float alpha = both ? 1 : stroke.Alpha;
    if (both) cairo_push_group(To);
    if (stroke.Light) cairo_set_operator(To, CAIRO_OPERATOR_ADD);
    if (fill) {
      if (stroke.Light && fill.Is == Paint::Plain)
        Shine(fill.Stops[0].At, alpha);
      else
        Source(fill, box, alpha);
      cairo_fill_preserve(To);
    }
    if (stroke.Line) {
      Source(stroke.Line, box, alpha);
      cairo_set_line_width(To, stroke.Width);
      cairo_stroke_preserve(To);
    }
    cairo_new_path(To);
    if (both) {
      cairo_pop_group_to_source(To);
      cairo_paint_with_alpha(To, stroke.Alpha);
    }
    cairo_set_operator(To, CAIRO_OPERATOR_OVER);
  }

  void RoundBox(float x, float y, float w, float h, float r) {
    w = std::max(w, 0.0f);
    h = std::max(h, 0.0f);
    r = std::min({r, w / 2, h / 2});
    if (r <= 0) return cairo_rectangle(To, x, y, w, h);
    cairo_new_sub_path(To);
    cairo_arc(To, x + w - r, y + r, r, -M_PI / 2, 0);
    cairo_arc(To, x + w - r, y + h - r, r, 0, M_PI / 2);
    cairo_arc(To, x + r, y + h - r, r, M_PI / 2, M_PI);
    cairo_arc(To, x + r, y + r, r, M_PI, M_PI * 1.5);
    cairo_close_path(To);
  }

  void Shine(Color color, float alpha) {
    cairo_pattern_t* light = Light(color, alpha, 4, [](float, float) { return 1.0f; });
    cairo_pattern_set_extend(light, CAIRO_EXTEND_REPEAT);
    cairo_pattern_set_filter(light, CAIRO_FILTER_NEAREST);
    cairo_set_source(To, light);
    cairo_pattern_destroy(light);
  }

  // Pixels for each unit at the current transformation.
  float Zoom() const {
    cairo_matrix_t m;
    cairo_get_matrix(To, &m);
    return float(std::sqrt(std::abs(m.xx * m.yy - m.xy * m.yx)));
  }

  // Leaves out points that make no visible difference at this size: the cost of a shape depends on its edges.
  void Polygon(const std::vector<Point>& points, bool open) {
    cairo_new_path(To);
    const float near = Unseen / std::max(Zoom(), 1e-3f);
    std::size_t from = 0;
    for (std::size_t i = 0; i < points.size(); ++i) {
      const bool needed =
          i == 0 || i + 1 == points.size() || i - from > MostLeftOut || !AllNear(points, from, i + 1, near);
      if (!needed) continue;
      cairo_line_to(To, points[i].X, points[i].Y);
      from = i;
    }
    if (!open) cairo_close_path(To);
  }
};

Canvas::Canvas(int width, int height, float scale) : _impl(std::make_unique<Impl>()) {
  _impl->Surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, std::max(width, 1), std::max(height, 1));
  _impl->To = cairo_create(_impl->Surface);
  _impl->Scale = scale;
  cairo_scale(_impl->To, scale, scale);
  cairo_set_line_join(_impl->To, CAIRO_LINE_JOIN_ROUND);
  cairo_set_line_cap(_impl->To, CAIRO_LINE_CAP_ROUND);
  cairo_set_tolerance(_impl->To, 0.2);
}

Canvas::Canvas(Canvas&&) noexcept = default;

Canvas::~Canvas() {
  if (!_impl) return;
  cairo_destroy(_impl->To);
  cairo_surface_destroy(_impl->Surface);
}

_cairo* Canvas::Context() { return _impl->To; }
int Canvas::Width() const { return cairo_image_surface_get_width(_impl->Surface); }
int Canvas::Height() const { return cairo_image_surface_get_height(_impl->Surface); }
int Canvas::Pitch() const { return cairo_image_surface_get_stride(_impl->Surface); }
const std::uint8_t* Canvas::Pixels() const {
  cairo_surface_flush(_impl->Surface);
  return cairo_image_surface_get_data(_impl->Surface);
}
void Canvas::Touched() { cairo_surface_mark_dirty(_impl->Surface); }
// Written through WriteFile, so a full disk leaves an older file of this name intact.
bool Canvas::WritePng(const std::string& file) const {
  std::string bytes;
  const auto append = [](void* all, const unsigned char* some, unsigned count) {
    static_cast<std::string*>(all)->append(reinterpret_cast<const char*>(some), count);
    return CAIRO_STATUS_SUCCESS;
  };
  return cairo_surface_write_to_png_stream(_impl->Surface, append, &bytes) == CAIRO_STATUS_SUCCESS &&
         WriteFile(file, bytes);
}

std::optional<Canvas> Canvas::ReadPng(const std::string& file) {
  std::optional<Canvas> canvas;
  cairo_surface_t* surface = cairo_image_surface_create_from_png(file.c_str());
  if (cairo_surface_status(surface) == CAIRO_STATUS_SUCCESS) {
    canvas.emplace(cairo_image_surface_get_width(surface), cairo_image_surface_get_height(surface));
    cairo_set_source_surface(canvas->_impl->To, surface, 0, 0);
    cairo_paint(canvas->_impl->To);
  }
  cairo_surface_destroy(surface);
  return canvas;
}

void Canvas::Poly(const std::vector<Point>& points, const Paint& fill, const Stroke& stroke) {
  if (points.empty()) return;
  _impl->Polygon(points, stroke.Open);
  _impl->Shape(fill, stroke);
}

void Canvas::Curve(const std::vector<Knot>& knots, const Paint& fill, const Stroke& stroke) {
  Poly(Smooth(knots, stroke.Open), fill, stroke);
}

void Canvas::Oval(float x, float y, float rx, float ry, const Paint& fill, const Stroke& stroke) {
  if (rx <= 0 || ry <= 0) return;
  cairo_t* to = _impl->To;
  cairo_new_path(to);
  cairo_save(to);
  cairo_translate(to, x, y);
  cairo_scale(to, rx, ry);
  cairo_arc(to, 0, 0, 1, 0, 2 * M_PI);
  cairo_close_path(to);
  cairo_restore(to);
  _impl->Shape(fill, stroke);
}

void Canvas::Box(float x, float y, float w, float h, float radius, const Paint& fill, const Stroke& stroke) {
  cairo_new_path(_impl->To);
  _impl->RoundBox(x, y, w, h, radius);
  _impl->Shape(fill, stroke);
}

// The mask is drawn at a low resolution: a blurred shadow has no detail.
void Canvas::Soft(float x, float y, float w, float h, float radius, float blur, Color color, float alpha) {
  constexpr float Detail = 3;  // mask pixels for each standard deviation
  cairo_t* to = _impl->To;
  const float strength = std::max(blur / 2, 0.1f);
  const float scale = std::min(_impl->Zoom(), Detail / strength), edge = 3 * strength + 1 / scale;
  const int width = int(std::ceil((w + 2 * edge) * scale)), height = int(std::ceil((h + 2 * edge) * scale));
  cairo_surface_t* mask = cairo_image_surface_create(CAIRO_FORMAT_A8, width, height);
  Impl shape{mask, cairo_create(mask), scale, {}};
  cairo_scale(shape.To, scale, scale);
  shape.RoundBox(edge, edge, w, h, radius);
  cairo_fill(shape.To);
  cairo_destroy(shape.To);
  cairo_surface_flush(mask);
  Blur<1>(cairo_image_surface_get_data(mask), width, height, cairo_image_surface_get_stride(mask), strength * scale);
  cairo_surface_mark_dirty(mask);
  cairo_save(to);
  cairo_translate(to, x - edge, y - edge);
  cairo_scale(to, 1 / scale, 1 / scale);
  _impl->Source(color, {}, alpha);
  cairo_mask_surface(to, mask, 0, 0);
  cairo_restore(to);
  cairo_surface_destroy(mask);
}

void Canvas::Glow(float x, float y, float radius, Color color, float alpha, float radiusY) {
  constexpr int Side = 96;
  constexpr std::pair<float, float> Fall[] = {{0.0f, 1.0f}, {0.35f, 0.55f}, {0.7f, 0.14f}, {1.0f, 0.0f}};
  cairo_pattern_t* light = Light(color, alpha, Side, [&](float dx, float dy) {
    const float away = std::hypot(dx, dy);
    for (int i = 1; i < 4; ++i) {
      const auto [near, much] = Fall[i - 1];
      const auto [far, little] = Fall[i];
      if (away <= far) return much + (little - much) * (away - near) / (far - near);
    }
    return 0.0f;
  });
  cairo_t* to = _impl->To;
  cairo_save(to);
  cairo_translate(to, x, y);
  cairo_scale(to, 2 * radius / Side, 2 * (radiusY > 0 ? radiusY : radius) / Side);
  cairo_translate(to, -Side / 2.0, -Side / 2.0);
  cairo_pattern_set_filter(light, CAIRO_FILTER_BILINEAR);
  cairo_set_operator(to, CAIRO_OPERATOR_ADD);
  cairo_set_source(to, light);
  cairo_paint(to);
  cairo_pattern_destroy(light);
  cairo_restore(to);
}

void Canvas::Text(std::string_view text, float x, float y, float size, const Lettering& how) {
  const std::lock_guard guard(FontLock());
  const LayoutPtr layout = NewLayout(size, how.Weight);
  if (how.Spacing != 0) {
    PangoAttrList* list = pango_attr_list_new();
    pango_attr_list_insert(list, pango_attr_letter_spacing_new(int(how.Spacing * PANGO_SCALE)));
    pango_layout_set_attributes(layout.get(), list);
    pango_attr_list_unref(list);
  }
  pango_layout_set_text(layout.get(), text.data(), int(text.size()));
  PangoRectangle logical;
  pango_layout_get_extents(layout.get(), nullptr, &logical);
  const double width = double(logical.width) / PANGO_SCALE, height = double(logical.height) / PANGO_SCALE;
  const double baseline = double(pango_layout_get_baseline(layout.get())) / PANGO_SCALE;
  const double squeeze = how.Max > 0 && width > how.Max ? how.Max / width : 1;
  const double left = how.Anchor == 'c' ? -width * squeeze / 2 : how.Anchor == 'r' ? -width * squeeze : 0;
  cairo_t* to = _impl->To;
  cairo_save(to);
  cairo_translate(to, x + left, y + size * 0.36 - baseline);
  cairo_scale(to, squeeze, 1);
  cairo_new_path(to);
  pango_cairo_layout_path(to, layout.get());
  cairo_path_t* path = cairo_copy_path(to);
  cairo_new_path(to);
  const auto paint = [&](const Paint& fill, float stroke, float alpha) {
    if (!fill) return;
    cairo_append_path(to, path);
    _impl->Source(fill, {0, 0, float(width), float(height)}, alpha);
    if (stroke > 0) {
      cairo_set_line_width(to, stroke * 2);
      cairo_stroke_preserve(to);
    }
    cairo_fill(to);
  };
  if (how.Shadow) {
    const double drop = how.Drop > 0 ? how.Drop : std::max(1.5f, size * 0.07f);
    cairo_translate(to, 0, drop);
    paint(how.Shadow, how.Line ? how.Width : 0, 1);
    cairo_translate(to, 0, -drop);
  }
  if (how.Line) paint(how.Line, how.Width, 1);
  paint(how.Fill, 0, how.Alpha);
  cairo_path_destroy(path);
  cairo_restore(to);
}

void Canvas::Push(float x, float y, float turn, float scaleX, std::optional<float> scaleY, float alpha) {
  cairo_t* to = _impl->To;
  cairo_save(to);
  cairo_translate(to, x, y);
  cairo_rotate(to, double(turn) * M_PI / 180);
  const float down = scaleY.value_or(scaleX);
  if (scaleX != 0 && down != 0) cairo_scale(to, scaleX, down);
  _impl->Scopes.push_back({alpha < 1 ? Scope::Faded : Scope::Plain, alpha});
  if (alpha < 1) cairo_push_group(to);
}

void Canvas::Push(const Matrix& m) {
  const cairo_matrix_t matrix{m.A, m.B, m.C, m.D, m.X, m.Y};
  cairo_save(_impl->To);
  cairo_transform(_impl->To, &matrix);
  _impl->Scopes.push_back({Scope::Plain, 1});
}

void Canvas::Clip(float x, float y, float w, float h, float radius) {
  cairo_save(_impl->To);
  cairo_new_path(_impl->To);
  _impl->RoundBox(x, y, w, h, radius);
  if (radius > 0) return _impl->Cut();
  cairo_clip(_impl->To);
  _impl->Scopes.push_back({Scope::Plain, 1});
}

void Canvas::Clip(const std::vector<Point>& polygon) {
  cairo_save(_impl->To);
  _impl->Polygon(polygon, false);
  _impl->Cut();
}

void Canvas::Blurred(float strength) {
  cairo_save(_impl->To);
  cairo_push_group(_impl->To);
  _impl->Scopes.push_back({Scope::Blurred, strength});
}

void Canvas::Pop() {
  cairo_t* to = _impl->To;
  const Scope scope = _impl->Scopes.back();
  _impl->Scopes.pop_back();
  if (scope.Is == Scope::Faded) {
    cairo_pop_group_to_source(to);
    cairo_paint_with_alpha(to, scope.Value);
  } else if (scope.Is == Scope::Cut) {
    cairo_pop_group_to_source(to);
    cairo_new_path(to);
    cairo_append_path(to, scope.Shape);
    cairo_fill(to);
    cairo_path_destroy(scope.Shape);
  } else if (scope.Is == Scope::Blurred) {
    cairo_pattern_t* group = cairo_pop_group(to);
    cairo_surface_t* surface = nullptr;
    cairo_pattern_get_surface(group, &surface);
    cairo_matrix_t matrix;
    cairo_get_matrix(to, &matrix);
    const float strength = scope.Value * float(std::sqrt(std::abs(matrix.xx * matrix.yy - matrix.xy * matrix.yx)));
    cairo_surface_t* image = cairo_surface_map_to_image(surface, nullptr);
    Blur<4>(cairo_image_surface_get_data(image), cairo_image_surface_get_width(image),
            cairo_image_surface_get_height(image), cairo_image_surface_get_stride(image), strength);
    cairo_surface_unmap_image(surface, image);
    cairo_set_source(to, group);
    cairo_paint(to);
    cairo_pattern_destroy(group);
  }
  cairo_restore(to);
}

void Canvas::Draw(const Canvas& other, Rect box, float alpha) {
  cairo_t* to = _impl->To;
  cairo_save(to);
  cairo_translate(to, box.X, box.Y);
  cairo_scale(to, box.W / float(other.Width()), box.H / float(other.Height()));
  cairo_set_source_surface(to, other._impl->Surface, 0, 0);
  cairo_paint_with_alpha(to, alpha);
  cairo_restore(to);
}

float TextWidth(std::string_view text, float size, int weight) {
  const std::lock_guard guard(FontLock());
  const LayoutPtr layout = NewLayout(size, weight);
  pango_layout_set_text(layout.get(), text.data(), int(text.size()));
  PangoRectangle logical;
  pango_layout_get_extents(layout.get(), nullptr, &logical);
  return float(logical.width) / PANGO_SCALE;
}
