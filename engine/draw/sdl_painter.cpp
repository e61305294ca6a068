#include "engine/draw/sdl_painter.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <utility>

#include "engine/draw/gl.h"

namespace {

constexpr int WhiteSize = 4;
constexpr Color Night = Color::Hex(0x0B1230);  // shown where nothing is drawn

// All colours are premultiplied, and light has no alpha, so one blend mode serves both.
SDL_BlendMode Over() {
  constexpr auto from = SDL_BLENDFACTOR_ONE, to = SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA;
  return SDL_ComposeCustomBlendMode(from, to, SDL_BLENDOPERATION_ADD, from, to, SDL_BLENDOPERATION_ADD);
}

}  // namespace

SdlPainter::SdlPainter(SDL_Renderer* renderer, Atlas& atlas, Baker& baker)
    : _renderer(renderer), _atlas(atlas), _baker(baker), _night(atlas.Target(1, 1)) {
  const std::vector<std::uint32_t> white(WhiteSize * WhiteSize, 0xFFFFFFFF);
  _white = atlas.Put(white.data(), WhiteSize * 4, WhiteSize, WhiteSize);
  _night->Update(white.data(), 4);
  _night->Content.Solid = 0;
}

void SdlPainter::SetTarget() {
  SDL_SetRenderTarget(_renderer, (_layers.empty() ? *_frame : *_layers.back().Target).On->Texture);
}

void SdlPainter::Begin(int width, int height, float scale) {
  _before.clear();
  if (!_frame || _frame->On->Width != width || _frame->On->Height != height)
    _frame = _atlas.Target(width, height);
  else if (!_begun)
    _before.swap(_pieces);
  _pieces.clear();
  _begun = false;
  _isWhole = true;
  _lastCalls = std::exchange(_calls, 0);
  _scale = scale;
  _size = {float(width) / scale, float(height) / scale};
  _states = {State{Matrix::Scale(scale, scale), 1, {0, 0, float(width), float(height)}}};
  Quad(*_night, {0, 0, 1, 1}, {0, 0, _size.X, _size.Y}, Night);
}

bool SdlPainter::End() {
  const Rect everywhere = _states.front().Clip;
  std::vector<Rect> changes{everywhere};
  if (!_begun && _savesWork) changes = Changes(VisibleIn(_pieces, everywhere), VisibleIn(_before, everywhere));
  if (changes.empty()) return false;
  _changes = _isComposed ? std::move(changes) : std::vector{everywhere};
  _isComposed = false;
  return true;
}

void SdlPainter::Compose() {
  if (std::exchange(_isComposed, true)) return;
  SetTarget();
  for (const Rect& box : _changes) Send(box);
}

// Draws the pieces that are visible in the box.
void SdlPainter::Send(const Rect& box) {
  bool wasUpright = true;
  for (const Batch& batch : _savesWork ? InBatches(VisibleIn(_pieces, box)) : OneByOne(_pieces, box)) {
    const Piece& first = *batch.Pieces.front();
    // Without a graphics chip, upright boxes are filled in half the time, unless turned shapes are drawn together with
    // them.
    if (std::exchange(wasUpright, first.Upright) != first.Upright) FinishDrawing(_renderer);
    const SDL_Rect clip{int(batch.Clip.X), int(batch.Clip.Y), int(batch.Clip.W), int(batch.Clip.H)};
    SDL_RenderSetClipRect(_renderer, &clip);
    Send(batch);
  }
  SDL_RenderSetClipRect(_renderer, nullptr);
}

void SdlPainter::Send(const Batch& batch) {
  std::vector<SDL_Vertex> corners;
  for (const Piece* piece : batch.Pieces) {
    const auto add = [&](std::size_t corner) {
      const auto& [at, from] = piece->Corners[corner];
      corners.push_back({{at.X, at.Y}, piece->Color, {from.X, from.Y}});
    };
    for (std::size_t i = 2; i < piece->Count; ++i) add(0), add(i - 1), add(i);
    if (piece->Count % 2) add(0), add(0), add(0);  // the driver recognises boxes by pairs of triangles
  }
  const Piece& first = *batch.Pieces.front();
  SDL_Texture* texture = first.On->Texture;
  const SDL_ScaleMode smooth = batch.Sharp ? SDL_ScaleModeNearest : SDL_ScaleModeLinear;
  SDL_ScaleMode before;
  if (SDL_GetTextureScaleMode(texture, &before) == 0 && before != smooth) {
    SDL_RenderFlush(_renderer);  // draws what was sent with the other mode
    SDL_SetTextureScaleMode(texture, smooth);
  }
  SDL_SetTextureBlendMode(texture, first.Opaque ? SDL_BLENDMODE_NONE : Over());
  SDL_RenderGeometry(_renderer, texture, corners.data(), int(corners.size()), nullptr, 0);
  ++_calls;
}

// Draws all pieces so far. Later ones lie over them.
void SdlPainter::Flush() {
  SetTarget();
  Send(_states.front().Clip);
  if (_layers.empty()) _begun = true;
  _pieces.clear();
}

// Adds a part of a picture (in its pixels), with the current position, clip and tint.
void SdlPainter::Quad(const AtlasRegion& region, Rect from, Rect box, Color tint) {
  const State& state = _states.back();
  const float alpha = float(tint.A) * state.Alpha / 255;
  const auto channel = [alpha](std::uint8_t value) { return std::uint8_t(float(value) * alpha + 0.5f); };
  const SDL_Color color{channel(tint.R), channel(tint.G), channel(tint.B),
                        state.Light ? std::uint8_t(0) : channel(255)};
  if (auto piece = PieceOf(region, from, box, state.To, state.Clip, color)) _pieces.push_back(std::move(*piece));
}

void SdlPainter::Fill(Rect box, Color color) { Quad(*_white, {1, 1, 2, 2}, box, color); }

const Baked& SdlPainter::BakedOf(const Picture& picture) {
  auto& baked = const_cast<Baked&>(static_cast<const Baked&>(picture));
  if (!baked.Place) _baker.DrawNow(baked);
  _isWhole = _isWhole && (baked.Place || !baked.Paint);  // movies do not count: their frames come on their own
  return baked;
}

void SdlPainter::DrawPart(const Picture& picture, Rect part, Rect box, Color tint) {
  const Baked& baked = BakedOf(picture);
  if (!baked.Place) return;
  const Point size = baked.Facts.Size * baked.Scale;
  const float bleed = baked.Facts.Bleed * baked.Scale;
  Quad(*baked.Place, {bleed + part.X * size.X, bleed + part.Y * size.Y, part.W * size.X, part.H * size.Y}, box, tint);
}

// Pictures at their original size begin on a whole pixel, which keeps them sharp.
Rect SdlPainter::OnPixels(Rect box, float scale) const {
  const Matrix& to = _states.back().To;
  if (to.B != 0 || to.C != 0 || to.A != scale || to.D != scale) return box;
  box.X = (std::round(scale * box.X + to.X) - to.X) / scale;
  box.Y = (std::round(scale * box.Y + to.Y) - to.Y) / scale;
  return box;
}

void SdlPainter::Draw(const Picture& picture, Rect box, Color tint) {
  const Baked& baked = BakedOf(picture);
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
  // Corners keep their shape, sides stretch in one direction, the middle in both. Both ends lie on whole pixels, so
  // that neighbouring boxes meet without a gap.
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
  _layers.push_back({std::move(target), size, std::move(_states), std::exchange(_pieces, {})});
  _states = {State{Matrix::Scale(_scale, _scale), 1, whole}};
  SetTarget();
  SDL_SetRenderDrawColor(_renderer, 0, 0, 0, 0);
  SDL_RenderClear(_renderer);
}

PicturePtr SdlPainter::EndLayer() {
  Flush();
  Layer layer = std::move(_layers.back());
  _layers.pop_back();
  _states = std::move(layer.States);
  _pieces = std::move(layer.Below);
  auto picture = std::make_shared<Baked>();
  picture->Facts.Size = layer.Size;
  picture->Scale = _scale;
  picture->Place = std::move(layer.Target);
  return picture;
}

// Makes a copy whose size is divided by `shrink`, with a blur of `spread` pixels.
std::unique_ptr<AtlasRegion> SdlPainter::Copy(const AtlasRegion& from, int shrink, float spread) {
  constexpr std::pair<Point, float> Shares[] = {{{0, 0}, 4},   {{-1, 0}, 2}, {{1, 0}, 2},  {{0, -1}, 2}, {{0, 1}, 2},
                                                {{-1, -1}, 1}, {{1, -1}, 1}, {{-1, 1}, 1}, {{1, 1}, 1}};
  auto to = _atlas.Target(from.On->Width / shrink, from.On->Height / shrink);
  const auto width = float(to->On->Width), height = float(to->On->Height);
  const float step = spread * std::sqrt(2.0f);
  std::vector<SDL_Vertex> vertices;
  std::vector<int> indices;
  float sum = 0;
  // The copies lie over each other, each so transparent that all of them have their share in the end. Where a shifted
  // copy does not reach the edge, the others show.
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

// Halves the frame until a narrow blur is enough. Enlarging it again smooths the rest.
PicturePtr SdlPainter::BlurredFrame(float strength) {
  constexpr float Narrow = 2;
  Flush();
  float pixels = strength * _scale;
  std::unique_ptr<AtlasRegion> copy;
  for (; pixels > Narrow; pixels /= 2) copy = Copy(copy ? *copy : *_frame, 2, 0);
  for (int round = 0; round < 2; ++round) copy = Copy(copy ? *copy : *_frame, 1, pixels / std::sqrt(2.0f));
  SetTarget();
  auto picture = std::make_shared<Baked>();
  picture->Scale = float(copy->On->Width) / _size.X;
  picture->Facts.Size = Point{float(copy->On->Width), float(copy->On->Height)} * (1 / picture->Scale);
  copy->Content.Solid = 0;
  picture->Place = std::move(copy);
  return picture;
}
