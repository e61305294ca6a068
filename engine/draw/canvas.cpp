#include "engine/draw/canvas.h"

#include <cairo/cairo.h>

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/draw/fonts.h"

namespace {

struct Scope {
  enum Kind { Plain, Faded, Blurred } Is;
  float Value;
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

// Three box blurs in a row look like one Gaussian.
void BoxBlur(std::vector<std::uint32_t>& line, std::vector<std::uint32_t>& out, int count, int radius) {
  const std::uint32_t size = std::uint32_t(2 * radius + 1);
  std::uint32_t sum[4] = {};
  const auto at = [&](int i, int channel) { return i < 0 || i >= count ? 0u : line[std::size_t(i * 4 + channel)]; };
  for (int c = 0; c < 4; ++c) {
    for (int i = 0; i < radius; ++i) sum[c] += at(i, c);
  }
  for (int i = 0; i < count; ++i) {
    for (int c = 0; c < 4; ++c) {
      sum[c] += at(i + radius, c);
      out[std::size_t(i * 4 + c)] = (sum[c] + size / 2) / size;
      sum[c] -= at(i - radius, c);
    }
  }
  line.swap(out);
}

}  // namespace

struct Canvas::Inside {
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
    // The gradient lies in the unit square, which is stretched over the shape's box.
    cairo_matrix_t matrix;
    cairo_matrix_init(&matrix, 1 / std::max(box.W, 1e-3f), 0, 0, 1 / std::max(box.H, 1e-3f),
                      -box.X / std::max(box.W, 1e-3f), -box.Y / std::max(box.H, 1e-3f));
    cairo_pattern_set_matrix(pattern, &matrix);
    cairo_set_source(To, pattern);
    cairo_pattern_destroy(pattern);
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

  void Polygon(const std::vector<Point>& points, bool open) {
    cairo_new_path(To);
    for (const Point& point : points) cairo_line_to(To, point.X, point.Y);
    if (!open) cairo_close_path(To);
  }
};

Canvas::Canvas(int width, int height, float scale) : _inside(std::make_unique<Inside>()) {
  _inside->Surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, std::max(width, 1), std::max(height, 1));
  _inside->To = cairo_create(_inside->Surface);
  _inside->Scale = scale;
  cairo_scale(_inside->To, scale, scale);
  cairo_set_line_join(_inside->To, CAIRO_LINE_JOIN_ROUND);
  cairo_set_line_cap(_inside->To, CAIRO_LINE_CAP_ROUND);
  cairo_set_tolerance(_inside->To, 0.2);
}

Canvas::Canvas(Canvas&&) noexcept = default;

Canvas::~Canvas() {
  if (!_inside) return;
  cairo_destroy(_inside->To);
  cairo_surface_destroy(_inside->Surface);
}

_cairo* Canvas::Context() { return _inside->To; }
int Canvas::Width() const { return cairo_image_surface_get_width(_inside->Surface); }
int Canvas::Height() const { return cairo_image_surface_get_height(_inside->Surface); }
int Canvas::Pitch() const { return cairo_image_surface_get_stride(_inside->Surface); }
const std::uint8_t* Canvas::Pixels() const {
  cairo_surface_flush(_inside->Surface);
  return cairo_image_surface_get_data(_inside->Surface);
}
void Canvas::Touched() { cairo_surface_mark_dirty(_inside->Surface); }
bool Canvas::WritePng(const std::string& file) const {
  return cairo_surface_write_to_png(_inside->Surface, file.c_str()) == CAIRO_STATUS_SUCCESS;
}

void Canvas::Poly(const std::vector<Point>& points, const Paint& fill, const Stroke& stroke) {
  if (points.empty()) return;
  _inside->Polygon(points, stroke.Open);
  _inside->Shape(fill, stroke);
}

void Canvas::Curve(const std::vector<Knot>& knots, const Paint& fill, const Stroke& stroke) {
  Poly(Smooth(knots, stroke.Open), fill, stroke);
}

void Canvas::Oval(float x, float y, float rx, float ry, const Paint& fill, const Stroke& stroke) {
  if (rx <= 0 || ry <= 0) return;
  cairo_t* to = _inside->To;
  cairo_new_path(to);
  cairo_save(to);
  cairo_translate(to, x, y);
  cairo_scale(to, rx, ry);
  cairo_arc(to, 0, 0, 1, 0, 2 * M_PI);
  cairo_close_path(to);
  cairo_restore(to);
  _inside->Shape(fill, stroke);
}

void Canvas::Box(float x, float y, float w, float h, float radius, const Paint& fill, const Stroke& stroke) {
  cairo_new_path(_inside->To);
  _inside->RoundBox(x, y, w, h, radius);
  _inside->Shape(fill, stroke);
}

void Canvas::Soft(float x, float y, float w, float h, float radius, float blur, Color color, float alpha) {
  Push(0, 0, 0, 1, 1, alpha);
  Blurred(blur / 2);
  Box(x, y, w, h, radius, color);
  Pop();
  Pop();
}

void Canvas::Glow(float x, float y, float radius, Color color, float alpha, float radiusY) {
  cairo_t* to = _inside->To;
  cairo_save(to);
  cairo_translate(to, x, y);
  cairo_scale(to, radius, radiusY > 0 ? radiusY : radius);
  cairo_pattern_t* pattern = cairo_pattern_create_radial(0, 0, 0, 0, 0, 1);
  Add(pattern, {{color.Fade(alpha), 0},
                {color.Fade(0.55f * alpha), 0.35f},
                {color.Fade(0.14f * alpha), 0.7f},
                {color.Fade(0), 1}});
  cairo_set_operator(to, CAIRO_OPERATOR_ADD);
  cairo_set_source(to, pattern);
  cairo_arc(to, 0, 0, 1, 0, 2 * M_PI);
  cairo_fill(to);
  cairo_pattern_destroy(pattern);
  cairo_restore(to);
}

void Canvas::Text(std::string_view text, float x, float y, float size, const Lettering& how) {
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
  cairo_t* to = _inside->To;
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
    _inside->Source(fill, {0, 0, float(width), float(height)}, alpha);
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
  cairo_t* to = _inside->To;
  cairo_save(to);
  cairo_translate(to, x, y);
  cairo_rotate(to, double(turn) * M_PI / 180);
  const float down = scaleY.value_or(scaleX);
  if (scaleX != 0 && down != 0) cairo_scale(to, scaleX, down);
  _inside->Scopes.push_back({alpha < 1 ? Scope::Faded : Scope::Plain, alpha});
  if (alpha < 1) cairo_push_group(to);
}

void Canvas::Push(const Matrix& m) {
  const cairo_matrix_t matrix{m.A, m.B, m.C, m.D, m.X, m.Y};
  cairo_save(_inside->To);
  cairo_transform(_inside->To, &matrix);
  _inside->Scopes.push_back({Scope::Plain, 1});
}

void Canvas::Clip(float x, float y, float w, float h, float radius) {
  cairo_save(_inside->To);
  cairo_new_path(_inside->To);
  _inside->RoundBox(x, y, w, h, radius);
  cairo_clip(_inside->To);
  _inside->Scopes.push_back({Scope::Plain, 1});
}

void Canvas::Clip(const std::vector<Point>& polygon) {
  cairo_save(_inside->To);
  _inside->Polygon(polygon, false);
  cairo_clip(_inside->To);
  _inside->Scopes.push_back({Scope::Plain, 1});
}

void Canvas::Blurred(float strength) {
  cairo_save(_inside->To);
  cairo_push_group(_inside->To);
  _inside->Scopes.push_back({Scope::Blurred, strength});
}

void Canvas::Pop() {
  cairo_t* to = _inside->To;
  const Scope scope = _inside->Scopes.back();
  _inside->Scopes.pop_back();
  if (scope.Is == Scope::Faded) {
    cairo_pop_group_to_source(to);
    cairo_paint_with_alpha(to, scope.Value);
  } else if (scope.Is == Scope::Blurred) {
    cairo_pattern_t* group = cairo_pop_group(to);
    cairo_surface_t* surface = nullptr;
    cairo_pattern_get_surface(group, &surface);
    cairo_matrix_t matrix;
    cairo_get_matrix(to, &matrix);
    const float strength = scope.Value * float(std::sqrt(std::abs(matrix.xx * matrix.yy - matrix.xy * matrix.yx)));
    cairo_surface_t* image = cairo_surface_map_to_image(surface, nullptr);
    BlurPixels(cairo_image_surface_get_data(image), cairo_image_surface_get_width(image),
               cairo_image_surface_get_height(image), cairo_image_surface_get_stride(image), strength);
    cairo_surface_unmap_image(surface, image);
    cairo_set_source(to, group);
    cairo_paint(to);
    cairo_pattern_destroy(group);
  }
  cairo_restore(to);
}

void Canvas::Draw(const Canvas& other, Rect box, float alpha) {
  cairo_t* to = _inside->To;
  cairo_save(to);
  cairo_translate(to, box.X, box.Y);
  cairo_scale(to, box.W / float(other.Width()), box.H / float(other.Height()));
  cairo_set_source_surface(to, other._inside->Surface, 0, 0);
  cairo_paint_with_alpha(to, alpha);
  cairo_restore(to);
}

float TextWidth(std::string_view text, float size, int weight) {
  const LayoutPtr layout = NewLayout(size, weight);
  pango_layout_set_text(layout.get(), text.data(), int(text.size()));
  PangoRectangle logical;
  pango_layout_get_extents(layout.get(), nullptr, &logical);
  return float(logical.width) / PANGO_SCALE;
}

std::vector<Point> Smooth(const std::vector<Knot>& knots, bool open) {
  constexpr int Samples = 7;  // to a span
  const int count = int(knots.size());
  const auto at = [&](int i) -> const Knot& {
    return knots[std::size_t(open ? std::clamp(i, 0, count - 1) : (i + count) % count)];
  };
  std::vector<Point> points;
  points.reserve(std::size_t(count * Samples + 1));
  const auto slope = [](const Knot& from, const Knot& to) {
    return Point{(to.X - from.X) * 0.5f, (to.Y - from.Y) * 0.5f};
  };
  for (int i = 0; i < (open ? count - 1 : count); ++i) {
    const Knot &a = at(i - 1), &b = at(i), &c = at(i + 1), &d = at(i + 2);
    const Point out = slope(b.Sharp ? b : a, c), in = slope(b, c.Sharp ? c : d);
    for (int j = 0; j < Samples; ++j) {
      const float t = float(j) / Samples, t2 = t * t, t3 = t2 * t;
      const float h1 = 2 * t3 - 3 * t2 + 1, h2 = t3 - 2 * t2 + t, h3 = 3 * t2 - 2 * t3, h4 = t3 - t2;
      points.push_back({h1 * b.X + h2 * out.X + h3 * c.X + h4 * in.X, h1 * b.Y + h2 * out.Y + h3 * c.Y + h4 * in.Y});
    }
  }
  if (open) points.push_back({knots.back().X, knots.back().Y});
  return points;
}

void BlurPixels(std::uint8_t* pixels, int width, int height, int pitch, float strength) {
  if (strength <= 0.2f || width <= 0 || height <= 0) return;
  // Three boxes whose variances add up to the Gaussian's.
  int radii[3];
  const float ideal = std::sqrt(4 * strength * strength + 1);
  const int low = (int(ideal) - 1) / 2;
  const float lowSize = float(2 * low + 1);
  const int lows =
      int(std::round((12 * strength * strength - 3 * lowSize * lowSize - 12 * lowSize - 9) / (-4 * lowSize - 4)));
  for (int i = 0; i < 3; ++i) radii[i] = i < lows ? low : low + 1;
  std::vector<std::uint32_t> line(std::size_t(std::max(width, height)) * 4), out(line.size());
  const auto pass = [&](std::uint8_t* first, int count, int step) {
    for (int i = 0; i < count; ++i) {
      for (int c = 0; c < 4; ++c) line[std::size_t(i * 4 + c)] = std::uint32_t(first[i * step + c]) << 8;
    }
    for (int radius : radii) BoxBlur(line, out, count, radius);
    for (int i = 0; i < count; ++i) {
      for (int c = 0; c < 4; ++c)
        first[i * step + c] = std::uint8_t(std::min(255u, (line[std::size_t(i * 4 + c)] + 128) >> 8));
    }
  };
  for (int y = 0; y < height; ++y) pass(pixels + y * pitch, width, 4);
  for (int x = 0; x < width; ++x) pass(pixels + x * 4, height, pitch);
}
