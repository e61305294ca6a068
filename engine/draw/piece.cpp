#include "engine/draw/piece.h"

#include <algorithm>
#include <cmath>

namespace {

Corner Between(const Corner& a, const Corner& b, float share) {
  return {a.At + (b.At - a.At) * share, a.From + (b.From - a.From) * share};
}

struct Shape {
  std::array<Corner, 12> Corners;
  std::size_t Count = 4;
  void Add(const Corner& corner) { Corners[Count++] = corner; }
};

// Cuts off everything outside the clip. So clips need no draw calls of their own.
Shape Cut(Shape shape, const Rect& clip) {
  for (int side = 0; side < 4; ++side) {
    const auto inside = [&](Point p) {
      return side == 0 ? p.X - clip.X : side == 1 ? clip.Right() - p.X : side == 2 ? p.Y - clip.Y : clip.Bottom() - p.Y;
    };
    Shape cut{{}, 0};
    for (std::size_t i = 0; i < shape.Count; ++i) {
      const Corner &a = shape.Corners[i], &b = shape.Corners[(i + 1) % shape.Count];
      const float da = inside(a.At), db = inside(b.At);
      if (da >= 0) cut.Add(a);
      if ((da >= 0) != (db >= 0)) cut.Add(Between(a, b, da / (da - db)));
    }
    shape = cut;
  }
  return shape;
}

// Cuts off the empty corners of a picture.
Shape WithoutCorners(const Shape& whole, const Rect& pixels, const std::array<SDL_FPoint, 4>& empty) {
  constexpr float WorthIt = 64;  // pixels
  Shape shape{{}, 0};
  for (std::size_t i = 0; i < 4; ++i) {
    const Corner &corner = whole.Corners[i], &before = whole.Corners[(i + 3) % 4], &next = whole.Corners[(i + 1) % 4];
    if (empty[i].x * empty[i].y < WorthIt) {
      shape.Add(corner);
      continue;
    }
    const float across = empty[i].x / pixels.W, down = empty[i].y / pixels.H;
    shape.Add(Between(corner, before, i % 2 ? across : down));
    shape.Add(Between(corner, next, i % 2 ? down : across));
  }
  return shape;
}

// One dimension of an upright box: its start and end on the frame, and the matching places in the texture.
struct Side {
  float Start, End, From, To;
  void KeepTo(float least, float most) {
    const float start = std::clamp(Start, least, most), end = std::clamp(End, least, most),
                share = (To - From) / (End - Start);
    if (end != End) To = From + (end - Start) * share;
    if (start != Start) From += (start - Start) * share;
    Start = start, End = end;
  }
};

// Corners of an upright box share their coordinates exactly. The software driver recognises boxes by that, and fills
// them in half the time.
Shape Upright(Side across, Side down, const Rect& clip) {
  across.KeepTo(clip.X, clip.Right());
  down.KeepTo(clip.Y, clip.Bottom());
  if (across.Start == across.End || down.Start == down.End) return {{}, 0};
  return {{{{{across.Start, down.Start}, {across.From, down.From}},
            {{across.End, down.Start}, {across.To, down.From}},
            {{across.End, down.End}, {across.To, down.To}},
            {{across.Start, down.End}, {across.From, down.To}}}}};
}

Rect BoxOf(const Shape& shape) {
  Rect box{shape.Corners[0].At.X, shape.Corners[0].At.Y};
  for (std::size_t i = 1; i < shape.Count; ++i) box = Around(box, {shape.Corners[i].At.X, shape.Corners[i].At.Y});
  return box;
}

// An upright box inside a shape that is turned only slightly.
Rect Inside(const Shape& shape) {
  if (shape.Count != 4) return {};
  std::array<float, 4> xs, ys;
  for (std::size_t i = 0; i < 4; ++i) xs[i] = shape.Corners[i].At.X, ys[i] = shape.Corners[i].At.Y;
  std::ranges::sort(xs);
  std::ranges::sort(ys);
  return {xs[1], ys[1], xs[2] - xs[1], ys[2] - ys[1]};
}

bool IsPixelForPixel(const Rect& from, const Rect& box, const Matrix& to) {
  const auto isNone = [](float pixels) { return std::abs(pixels) < 0.01f; };
  const auto fits = [&](float pixels) { return isNone(pixels - std::round(pixels)); };
  return isNone(box.W * to.A - from.W) && isNone(box.H * to.D - from.H) && fits(box.X * to.A + to.X - from.X) &&
         fits(box.Y * to.D + to.Y - from.Y);
}

}  // namespace

Rect Common(const Rect& a, const Rect& b) {
  const float x = std::max(a.X, b.X), y = std::max(a.Y, b.Y);
  return {x, y, std::max(0.0f, std::min(a.Right(), b.Right()) - x),
          std::max(0.0f, std::min(a.Bottom(), b.Bottom()) - y)};
}

Rect Around(const Rect& a, const Rect& b) {
  const float x = std::min(a.X, b.X), y = std::min(a.Y, b.Y);
  return {x, y, std::max(a.Right(), b.Right()) - x, std::max(a.Bottom(), b.Bottom()) - y};
}

bool Piece::Shows(const Piece& other) const {
  const auto color = [](const SDL_Color& one) { return std::array{one.r, one.g, one.b, one.a}; };
  return On == other.On && Version == other.Version && color(Color) == color(other.Color) && Count == other.Count &&
         std::equal(Corners.begin(), Corners.begin() + Count, other.Corners.begin());
}

std::optional<Piece> PieceOf(const AtlasRegion& region, Rect from, Rect box, const Matrix& to, const Rect& clip,
                             SDL_Color color) {
  if (box.W <= 0 || box.H <= 0 || clip.W <= 0 || clip.H <= 0) return {};
  // Draws only the part that is not empty, and one pixel around it for smooth edges.
  const auto& [seen, emptyCorners, solid] = region.Content;
  const Rect smooth{float(seen.x - 1), float(seen.y - 1), float(seen.w + 2), float(seen.h + 2)};
  if (from.W > 0 && from.H > 0) {
    const Rect part = Common(from, smooth);
    if (seen.w == 0 || part.W <= 0 || part.H <= 0) return {};
    const float x = box.W / from.W, y = box.H / from.H;
    if (!(part == from)) box = {box.X + (part.X - from.X) * x, box.Y + (part.Y - from.Y) * y, part.W * x, part.H * y};
    from = part;
  }
  const SDL_Rect on = region.Box();
  const auto width = float(region.On->Width), height = float(region.On->Height);
  const float u0 = (float(on.x - region.Start.x) + from.X) / width, u1 = u0 + from.W / width;
  const float v0 = (float(on.y - region.Start.y) + from.Y) / height, v1 = v0 + from.H / height;
  const bool isUpright = to.B == 0 && to.C == 0;
  const auto cut = [&](const Rect& part, const std::array<SDL_FPoint, 4>& empty) {
    const Point start = to({part.X, part.Y}), end = to({part.Right(), part.Bottom()});
    if (isUpright) return Upright({start.X, end.X, u0, u1}, {start.Y, end.Y, v0, v1}, clip);
    const Shape whole{{{{start, {u0, v0}},
                        {to({part.Right(), part.Y}), {u1, v0}},
                        {end, {u1, v1}},
                        {to({part.X, part.Bottom()}), {u0, v1}}}}};
    return Cut(WithoutCorners(whole, from, empty), clip);
  };
  const Shape shape = cut(box, from == smooth ? emptyCorners : std::array<SDL_FPoint, 4>{});
  if (shape.Count < 3) return {};
  Piece piece{
      .On = region.On, .Version = region.Version, .Color = color, .Count = shape.Count, .Corners = shape.Corners};
  piece.Box = BoxOf(shape);
  piece.Upright = isUpright;
  piece.Sharp = region.HasPage() && isUpright && IsPixelForPixel(from, box, to);
  if (!region.HasPage() || color.a < 255) return piece;  // not opaque, at least at the picture's edges
  piece.Opaque = solid == 0;
  const bool isNearlyUpright = std::abs(to.B) + std::abs(to.C) < 0.1f * std::abs(to.A);  // as while the camera shakes
  const float clear = std::max(0.0f, float(solid) - from.Y);
  if (isNearlyUpright && clear < from.H) {
    const float top = clear / from.H * box.H;
    piece.Hides = Inside(cut({box.X, box.Y + top, box.W, box.H - top}, {}));
  }
  return piece;
}
