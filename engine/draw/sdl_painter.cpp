#include "engine/draw/sdl_painter.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <numeric>
#include <string_view>
#include <utility>

namespace {

constexpr int WhiteSize = 4;
constexpr Color Night = Color::Hex(0x0B1230);  // behind everything
constexpr std::ptrdiff_t FarthestBack = 12;    // batches among which a picture looks for its page
constexpr std::size_t MostChanges = 8;         // boxes that are drawn anew by themselves

// Colours are premultiplied everywhere; light has no alpha, so one way serves both.
SDL_BlendMode Over() {
  constexpr auto from = SDL_BLENDFACTOR_ONE, to = SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA;
  return SDL_ComposeCustomBlendMode(from, to, SDL_BLENDOPERATION_ADD, from, to, SDL_BLENDOPERATION_ADD);
}

Rect Common(const Rect& a, const Rect& b) {
  const float x = std::max(a.X, b.X), y = std::max(a.Y, b.Y);
  return {x, y, std::max(0.0f, std::min(a.Right(), b.Right()) - x),
          std::max(0.0f, std::min(a.Bottom(), b.Bottom()) - y)};
}

Rect Around(const Rect& a, const Rect& b) {
  const float x = std::min(a.X, b.X), y = std::min(a.Y, b.Y);
  return {x, y, std::max(a.Right(), b.Right()) - x, std::max(a.Bottom(), b.Bottom()) - y};
}

// Adds a box, in whole pixels. Those that touch become one, so that nothing is drawn twice.
void Join(std::vector<Rect>& boxes, const Rect& added) {
  const float x = std::floor(added.X), y = std::floor(added.Y);
  Rect box{x, y, std::ceil(added.Right()) - x, std::ceil(added.Bottom()) - y};
  for (auto other = boxes.begin(); other != boxes.end();) {
    if (!other->Touches(box)) {
      ++other;
      continue;
    }
    box = Around(box, *other);
    boxes.erase(other);
    other = boxes.begin();
  }
  boxes.push_back(box);
}

struct Corner {
  Point At, From;  // pixels; place in the texture from 0 to 1
  Corner Towards(const Corner& other, float share) const {
    return {At + (other.At - At) * share, From + (other.From - From) * share};
  }
};
// Up to eight corners, and one more for each side of the clip.
struct Shape {
  std::array<Corner, 12> Corners;
  std::size_t Count = 4;
  void Add(const Corner& corner) { Corners[Count++] = corner; }
};

// Cuts off what lies beyond each side of the clip, so that clips need no draw call of their own.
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
      if ((da >= 0) == (db >= 0)) continue;
      cut.Add(a.Towards(b, da / (da - db)));
    }
    shape = cut;
  }
  return shape;
}

// Cuts off the corners of a picture that are empty.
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
    shape.Add(corner.Towards(before, i % 2 ? across : down));
    shape.Add(corner.Towards(next, i % 2 ? down : across));
  }
  return shape;
}

// One side of an upright box: from where to where it lies, and what it shows there.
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

// Corners that lie above or beside each other agree to the last bit: by that the driver knows a box, which it fills in
// half the time.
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

// An upright box within a shape that has hardly turned.
Rect Inside(const Shape& shape) {
  if (shape.Count != 4) return {};
  std::array<float, 4> xs, ys;
  for (std::size_t i = 0; i < 4; ++i) xs[i] = shape.Corners[i].At.X, ys[i] = shape.Corners[i].At.Y;
  std::ranges::sort(xs);
  std::ranges::sort(ys);
  return {xs[1], ys[1], xs[2] - xs[1], ys[2] - ys[1]};
}

}  // namespace

bool IsSoftware() {
  using Ask = const char* (*)(unsigned);
  constexpr unsigned Renderer = 0x1F01;  // GL_RENDERER
  const auto ask = reinterpret_cast<Ask>(SDL_GL_GetProcAddress("glGetString"));
  const char* name = ask ? ask(Renderer) : nullptr;
  return name && (std::string_view(name).starts_with("llvmpipe") || std::string_view(name).starts_with("softpipe"));
}

SdlPainter::SdlPainter(SDL_Renderer* renderer, Atlas& atlas, Baker& baker)
    : _renderer(renderer),
      _atlas(atlas),
      _baker(baker),
      _apart(IsSoftware() ? reinterpret_cast<void (*)()>(SDL_GL_GetProcAddress("glFlush")) : nullptr) {
  const std::vector<std::uint32_t> white(WhiteSize * WhiteSize, 0xFFFFFFFF);
  _white = atlas.Put(white.data(), WhiteSize * 4, WhiteSize, WhiteSize);
}

void SdlPainter::Aim() {
  SDL_SetRenderTarget(_renderer, (_layers.empty() ? *_frame : *_layers.back().Target).On->Texture);
}

void SdlPainter::Begin(int width, int height, float scale) {
  if (!_frame || _frame->On->Width != width || _frame->On->Height != height) {
    _frame = _atlas.Target(width, height);
    _before.clear();
  }
  _scale = scale;
  _size = {float(width) / scale, float(height) / scale};
  _states = {State{Matrix::Scale(scale, scale), 1, {0, 0, float(width), float(height)}}};
  _batches.clear();  // nobody looked at the last frame
  _calls = 0;
  _begun = false;
  _isWhole = true;
}

// The boxes in which this frame differs from the one before. Mostly little moves, and only that is drawn anew.
std::vector<Rect> SdlPainter::Changes() const {
  const Rect& everywhere = _states.front().Clip;
  if (_begun || _before.empty()) return {everywhere};
  using Placed = std::pair<const Batch*, const Piece*>;
  const auto inOrder = [](const std::vector<Batch>& batches) {
    std::vector<Placed> pieces;
    for (const Batch& batch : batches) {
      for (const Piece& piece : batch.Pieces) pieces.emplace_back(&batch, &piece);
    }
    return pieces;
  };
  const auto same = [](const Placed& now, const Placed& before) {
    const auto& [on, piece] = now;
    const auto& [was, old] = before;
    return on->On == was->On && on->Opaque == was->Opaque && piece->Version == old->Version &&
           piece->Count == old->Count &&
           std::memcmp(&on->Vertices[piece->First], &was->Vertices[old->First], old->Count * sizeof(SDL_Vertex)) == 0;
  };
  const std::vector<Placed> now = inOrder(_batches), before = inOrder(_before);
  // Where some came or went, those in front of them and behind them are compared with themselves.
  auto [first, old] = std::ranges::mismatch(now, before, same);
  auto end = now.end(), oldEnd = before.end();
  while (end != first && oldEnd != old && same(end[-1], oldEnd[-1])) --end, --oldEnd;
  const bool inPairs = end - first == oldEnd - old;
  std::vector<Rect> changes;
  for (; first != end || old != oldEnd; first += first != end, old += old != oldEnd) {
    if (inPairs && same(*first, *old)) continue;
    if (first != end) Join(changes, first->second->Box);
    if (old != oldEnd) Join(changes, old->second->Box);
  }
  if (changes.size() > MostChanges) return {std::accumulate(changes.begin(), changes.end(), changes[0], Around)};
  return changes;
}

bool SdlPainter::End() {
  std::vector<Rect> changes = Changes();
  if (changes.empty()) return false;
  _changes = _isComposed ? std::move(changes) : std::vector{_states.front().Clip};
  _isComposed = false;
  _lastCalls = _calls + int(_batches.size());
  if (_begun)
    _before.clear();
  else
    _before = _batches;
  return true;
}

void SdlPainter::Compose() {
  if (std::exchange(_isComposed, true)) return;
  Aim();
  for (const Rect& box : _changes) Send(box);
  _batches.clear();
}

// What remains of a box when all that hides it is taken off its sides: a landscape before the sky, a floor before both.
Rect SdlPainter::SeenOf(Rect box, std::vector<Batch>::const_iterator above) const {
  constexpr float Half = 0.49f;  // the middle of a pixel counts
  for (; above != _batches.end(); ++above) {
    for (const Piece& piece : above->Pieces) {
      const Rect& hidden = piece.Hides;
      if (hidden.W <= 0 || hidden.H <= 0) continue;
      const float left = std::ceil(hidden.X - Half), right = std::floor(hidden.Right() + Half);
      const float top = std::ceil(hidden.Y - Half), bottom = std::floor(hidden.Bottom() + Half);
      if (left > box.X || right < box.Right()) continue;
      if (top <= box.Y && bottom > box.Y) box = {box.X, bottom, box.W, std::max(0.0f, box.Bottom() - bottom)};
      if (bottom >= box.Bottom() && top < box.Bottom()) box.H = std::max(0.0f, top - box.Y);
    }
  }
  return box;
}

// Draws what lies in the box.
void SdlPainter::Send(const Rect& box) {
  const auto keepTo = [this](const Rect& seen) {
    const SDL_Rect clip{int(seen.X), int(seen.Y), int(seen.W), int(seen.H)};
    SDL_RenderSetClipRect(_renderer, &clip);
    return clip.w > 0 && clip.h > 0;
  };
  if (_layers.empty() && !_begun && keepTo(SeenOf(box, _batches.begin()))) {
    SDL_SetRenderDrawColor(_renderer, Night.R, Night.G, Night.B, 255);
    SDL_RenderFillRect(_renderer, nullptr);
  }
  std::vector<int> indices;
  bool wasUpright = true;
  for (auto batch = _batches.cbegin(); batch != _batches.cend(); ++batch) {
    indices.clear();
    for (const Piece& piece : batch->Pieces) {
      if (!piece.Box.Touches(box)) continue;
      const int first = int(piece.First);
      for (int i = 2; i < int(piece.Count); ++i) indices.insert(indices.end(), {first, first + i - 1, first + i});
      if (piece.Count % 2) indices.insert(indices.end(), 3, first);  // the driver looks for boxes in pairs of triangles
    }
    if (indices.empty() || !keepTo(SeenOf(box, batch + 1))) continue;
    // The processor fills upright boxes in half the time, but not where it fills something turned along with them.
    if (_apart && std::exchange(wasUpright, batch->Upright) != batch->Upright) {
      SDL_RenderFlush(_renderer);
      _apart();
    }
    SDL_Texture* texture = batch->On->Texture;
    const SDL_ScaleMode smooth = batch->Sharp ? SDL_ScaleModeNearest : SDL_ScaleModeLinear;
    SDL_ScaleMode before;
    if (SDL_GetTextureScaleMode(texture, &before) == 0 && before != smooth) {
      SDL_RenderFlush(_renderer);  // what was sent with the other mode
      SDL_SetTextureScaleMode(texture, smooth);
    }
    SDL_SetTextureBlendMode(texture, batch->Opaque ? SDL_BLENDMODE_NONE : Over());
    SDL_RenderGeometry(_renderer, texture, batch->Vertices.data(), int(batch->Vertices.size()), indices.data(),
                       int(indices.size()));
    ++_calls;
  }
  SDL_RenderSetClipRect(_renderer, nullptr);
}

// What comes next lies over all that was drawn so far.
void SdlPainter::Flush() {
  Aim();
  Send(_states.front().Clip);
  if (_layers.empty()) _begun = true;
  _batches.clear();
}

// A picture joins an earlier batch of its page when nothing that was drawn since lies below it: in a list whose icons
// and texts come from two pages, all icons go out together and then all texts.
SdlPainter::Batch& SdlPainter::BatchFor(const std::shared_ptr<Page>& page, bool opaque, bool upright,
                                        const Rect& place) {
  const auto covers = [&place](const Batch& batch) {
    return batch.Around.Touches(place) &&
           std::ranges::any_of(batch.Pieces, [&place](const Piece& piece) { return piece.Box.Touches(place); });
  };
  for (auto batch = _batches.rbegin(); batch != _batches.rend() && batch - _batches.rbegin() < FarthestBack; ++batch) {
    if (batch->On == page && batch->Opaque == opaque && batch->Upright == upright) return *batch;
    if (covers(*batch)) break;
  }
  return _batches.emplace_back(Batch{.On = page, .Opaque = opaque, .Upright = upright, .Around = place});
}

// Whether the middle of every pixel lies in the box.
bool SdlPainter::CoversAll(const Rect& place) const {
  constexpr float Half = 0.49f;
  const Matrix& to = _states.back().To;
  const Rect& whole = _states.front().Clip;
  return to.B == 0 && to.C == 0 && place.X <= whole.X + Half && place.Y <= whole.Y + Half &&
         place.Right() >= whole.Right() - Half && place.Bottom() >= whole.Bottom() - Half;
}

// Draws a part of a picture (in its pixels) into a box, moved, clipped and tinted as the state says.
void SdlPainter::Quad(const Spot& spot, Rect from, Rect box, Color tint) {
  const State& state = _states.back();
  if (box.W <= 0 || box.H <= 0 || state.Clip.W <= 0 || state.Clip.H <= 0) return;
  std::array<SDL_FPoint, 4> empty{};
  if (from.W > 0 && from.H > 0) {
    // Only what can be seen, and a pixel around it that smooths its edge.
    const SDL_Rect& seen = spot.Seen;
    if (seen.w == 0) return;
    const Rect smooth{float(seen.x - 1), float(seen.y - 1), float(seen.w + 2), float(seen.h + 2)};
    const Rect part = Common(from, smooth);
    if (part.W <= 0 || part.H <= 0) return;
    if (part == smooth) empty = spot.EmptyCorners;
    const float x = box.W / from.W, y = box.H / from.H;
    if (!(part == from)) {
      box = {box.X + (part.X - from.X) * x, box.Y + (part.Y - from.Y) * y, part.W * x, part.H * y};
      from = part;
    }
  }
  const SDL_Rect on = spot.Box();
  const auto width = float(spot.On->Width), height = float(spot.On->Height);
  const float u0 = (float(on.x - spot.Start.x) + from.X) / width, u1 = u0 + from.W / width;
  const float v0 = (float(on.y - spot.Start.y) + from.Y) / height, v1 = v0 + from.H / height;
  const Matrix& to = state.To;
  const bool upright = to.B == 0 && to.C == 0;
  const auto cut = [&](const Rect& part, float top, const std::array<SDL_FPoint, 4>& corners) {
    const Point start = to({part.X, part.Y}), end = to({part.Right(), part.Bottom()});
    if (upright) return Upright({start.X, end.X, u0, u1}, {start.Y, end.Y, top, v1}, state.Clip);
    const Shape whole{{{{start, {u0, top}},
                        {to({part.Right(), part.Y}), {u1, top}},
                        {end, {u1, v1}},
                        {to({part.X, part.Bottom()}), {u0, v1}}}}};
    return Cut(WithoutCorners(whole, from, corners), state.Clip);
  };
  const Shape shape = cut(box, v0, empty);
  if (shape.Count < 3) return;
  const float alpha = float(tint.A) * state.Alpha / 255;
  const auto channel = [alpha](std::uint8_t value) { return std::uint8_t(float(value) * alpha + 0.5f); };
  const SDL_Color color{channel(tint.R), channel(tint.G), channel(tint.B),
                        state.Light ? std::uint8_t(0) : channel(255)};
  const Rect place = BoxOf(shape);
  const bool opaque = spot.Solid == 0 && color.a == 255;
  if (opaque && CoversAll(place)) _batches.clear();  // nobody will see them
  Batch& batch = BatchFor(spot.On, opaque, upright || !_apart, place);
  batch.Around = Around(batch.Around, place);
  const auto fits = [](float pixels) { return std::abs(pixels - std::round(pixels)) < 0.01f; };
  batch.Sharp = batch.Sharp && spot.HasPage() && upright && std::abs(box.W * to.A - from.W) < 0.01f &&
                std::abs(box.H * to.D - from.H) < 0.01f && fits(box.X * to.A + to.X - from.X) &&
                fits(box.Y * to.D + to.Y - from.Y);
  const bool nearlyUpright = std::abs(to.B) + std::abs(to.C) < 0.1f * std::abs(to.A);  // a camera that shakes
  Rect hides;
  if (const float clear = std::max(0.0f, float(spot.Solid) - from.Y);
      color.a == 255 && nearlyUpright && clear < from.H) {
    const float top = clear / from.H * box.H;
    hides = Inside(cut({box.X, box.Y + top, box.W, box.H - top}, v0, {}));
  }
  batch.Pieces.push_back({place, spot.Version, batch.Vertices.size(), shape.Count, hides});
  for (std::size_t i = 0; i < shape.Count; ++i) {
    const Corner& corner = shape.Corners[i];
    batch.Vertices.push_back({{corner.At.X, corner.At.Y}, color, {corner.From.X, corner.From.Y}});
  }
}

void SdlPainter::Fill(Rect box, Color color) { Quad(*_white, {1, 1, 2, 2}, box, color); }

const Baked& SdlPainter::Ours(const Picture& picture) {
  auto& baked = const_cast<Baked&>(static_cast<const Baked&>(picture));
  if (!baked.Place) _baker.Hurry(baked);
  _isWhole = _isWhole && (baked.Place || !baked.Paint);  // a movie comes when it comes
  return baked;
}

void SdlPainter::DrawPart(const Picture& picture, Rect part, Rect box, Color tint) {
  const Baked& baked = Ours(picture);
  if (!baked.Place) return;
  const Point size = baked.Facts.Size * baked.Scale;
  const float bleed = baked.Facts.Bleed * baked.Scale;
  Quad(*baked.Place, {bleed + part.X * size.X, bleed + part.Y * size.Y, part.W * size.X, part.H * size.Y}, box, tint);
}

// What is shown as large as it was drawn begins on a whole pixel: that keeps it sharp.
Rect SdlPainter::OnPixels(Rect box, float scale) const {
  const Matrix& to = _states.back().To;
  if (to.B != 0 || to.C != 0 || to.A != scale || to.D != scale) return box;
  box.X = (std::round(scale * box.X + to.X) - to.X) / scale;
  box.Y = (std::round(scale * box.Y + to.Y) - to.Y) / scale;
  return box;
}

void SdlPainter::Draw(const Picture& picture, Rect box, Color tint) {
  const Baked& baked = Ours(picture);
  if (!baked.Place) return;
  const PictureFacts& facts = baked.Facts;
  const float scale = baked.Scale;
  const SDL_Point place = baked.Place->Whole;
  if (facts.Inset <= 0) {
    const float x = box.W / std::max(facts.Size.X, 1e-3f), y = box.H / std::max(facts.Size.Y, 1e-3f);
    const Rect whole{box.X - facts.Bleed * x, box.Y - facts.Bleed * y, float(place.x) / scale * x,
                     float(place.y) / scale * y};
    const bool natural = x == 1 && y == 1;
    return Quad(*baked.Place, {0, 0, float(place.x), float(place.y)}, natural ? OnPixels(whole, scale) : whole, tint);
  }
  // Corners keep their form, sides stretch one way, the middle both. Both ends lie on whole pixels, so neighbours meet.
  const Rect end = OnPixels({box.Right(), box.Bottom(), 0, 0}, scale);
  box = OnPixels(box, scale);
  box.W = end.X - box.X, box.H = end.Y - box.Y;
  const float small = std::min({1.0f, box.W / (2 * facts.Inset), box.H / (2 * facts.Inset)});
  const float out = facts.Bleed * small, shown = facts.Inset * small;
  const float edge = (facts.Inset + facts.Bleed) * scale;
  const Point far = (facts.Size + Point{2 * facts.Bleed, 2 * facts.Bleed}) * scale;
  const std::array xs{box.X - out, box.X + shown, box.Right() - shown, box.Right() + out};
  const std::array ys{box.Y - out, box.Y + shown, box.Bottom() - shown, box.Bottom() + out};
  const std::array us{0.0f, edge, far.X - edge, far.X}, vs{0.0f, edge, far.Y - edge, far.Y};
  for (std::size_t j = 0; j < 3; ++j) {
    for (std::size_t i = 0; i < 3; ++i) {
      Quad(*baked.Place, {us[i], vs[j], us[i + 1] - us[i], vs[j + 1] - vs[j]},
           {xs[i], ys[j], xs[i + 1] - xs[i], ys[j + 1] - ys[j]}, tint);
    }
  }
}

void SdlPainter::Push(const Matrix& matrix, float alpha) {
  State state = _states.back();
  state.To = state.To * matrix;
  state.Alpha *= alpha;
  _states.push_back(state);
}

void SdlPainter::PushClip(Rect box) {
  State state = _states.back();
  const Point a = state.To({box.X, box.Y}), b = state.To({box.Right(), box.Bottom()});
  state.Clip = Common(state.Clip, {std::min(a.X, b.X), std::min(a.Y, b.Y), std::abs(b.X - a.X), std::abs(b.Y - a.Y)});
  _states.push_back(state);
}

void SdlPainter::PushLight() {
  State state = _states.back();
  state.Light = true;
  _states.push_back(state);
}

void SdlPainter::Pop() { _states.pop_back(); }

void SdlPainter::BeginLayer(Point size) {
  auto target = _atlas.Target(int(std::ceil(size.X * _scale)), int(std::ceil(size.Y * _scale)));
  const Rect whole{0, 0, float(target->On->Width), float(target->On->Height)};
  _layers.push_back({std::move(target), size, std::move(_states), std::exchange(_batches, {})});
  _states = {State{Matrix::Scale(_scale, _scale), 1, whole}};
  Aim();
  SDL_SetRenderDrawColor(_renderer, 0, 0, 0, 0);
  SDL_RenderClear(_renderer);
}

PicturePtr SdlPainter::EndLayer() {
  Flush();
  Layer layer = std::move(_layers.back());
  _layers.pop_back();
  _states = std::move(layer.States);
  _batches = std::move(layer.Below);
  auto picture = std::make_shared<Baked>();
  picture->Facts.Size = layer.Size;
  picture->Scale = _scale;
  picture->Place = std::move(layer.Target);
  return picture;
}

// A copy that is smaller by a factor and blurred by `spread` of its pixels.
std::unique_ptr<Spot> SdlPainter::Copy(const Spot& from, int shrink, float spread) {
  constexpr std::pair<Point, float> Shares[] = {{{0, 0}, 4},   {{-1, 0}, 2}, {{1, 0}, 2},  {{0, -1}, 2}, {{0, 1}, 2},
                                                {{-1, -1}, 1}, {{1, -1}, 1}, {{-1, 1}, 1}, {{1, 1}, 1}};
  auto to = _atlas.Target(from.On->Width / shrink, from.On->Height / shrink);
  const auto width = float(to->On->Width), height = float(to->On->Height);
  const float step = spread * std::sqrt(2.0f);
  std::vector<SDL_Vertex> vertices;
  std::vector<int> indices;
  float sum = 0;
  // Each copy is laid over the ones before so thinly that all have their share in the end. Where a moved one does not
  // reach the edge, the others stay.
  for (const auto& [way, share] : Shares) {
    sum += share;
    const auto shade = std::uint8_t(share / sum * 255 + 0.5f);
    const int first = int(vertices.size());
    for (const Point corner : {Point{0, 0}, Point{1, 0}, Point{1, 1}, Point{0, 1}}) {
      const SDL_FPoint at{corner.X * width + way.X * step, corner.Y * height + way.Y * step};
      vertices.push_back({at, {shade, shade, shade, shade}, {corner.X, corner.Y}});
    }
    indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    if (spread <= 0) break;
  }
  SDL_SetRenderTarget(_renderer, to->On->Texture);
  SDL_SetTextureBlendMode(from.On->Texture, Over());
  SDL_RenderGeometry(_renderer, from.On->Texture, vertices.data(), int(vertices.size()), indices.data(),
                     int(indices.size()));
  ++_calls;
  return to;
}

// Halves the frame until a narrow blur is enough; enlarging it again smooths the rest.
PicturePtr SdlPainter::BlurredFrame(float strength) {
  constexpr float Narrow = 2;
  Flush();
  float pixels = strength * _scale;
  std::unique_ptr<Spot> copy;
  for (; pixels > Narrow; pixels /= 2) copy = Copy(copy ? *copy : *_frame, 2, 0);
  for (int round = 0; round < 2; ++round) copy = Copy(copy ? *copy : *_frame, 1, pixels / std::sqrt(2.0f));
  Aim();
  auto picture = std::make_shared<Baked>();
  picture->Scale = float(copy->On->Width) / _size.X;
  picture->Facts.Size = Point{float(copy->On->Width), float(copy->On->Height)} * (1 / picture->Scale);
  copy->Solid = 0;
  picture->Place = std::move(copy);
  return picture;
}
