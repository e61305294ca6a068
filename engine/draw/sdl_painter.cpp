#include "engine/draw/sdl_painter.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

constexpr int WhiteSize = 4;

// Colours are premultiplied everywhere; light has no alpha, so one blend mode serves both.
SDL_BlendMode Blend() {
  return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                    SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}
// Keeps what is there where the mask is opaque.
SDL_BlendMode MaskBlend() {
  return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                    SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}

Rect Common(const Rect& a, const Rect& b) {
  const float x = std::max(a.X, b.X), y = std::max(a.Y, b.Y);
  return {x, y, std::max(0.0f, std::min(a.Right(), b.Right()) - x),
          std::max(0.0f, std::min(a.Bottom(), b.Bottom()) - y)};
}

}  // namespace

SdlPainter::SdlPainter(SDL_Renderer* renderer, Atlas& atlas)
    : _renderer(renderer), _atlas(atlas), _blend(Blend()), _mask(MaskBlend()) {
  const std::vector<std::uint32_t> white(WhiteSize * WhiteSize, 0xFFFFFFFF);
  _white = atlas.Put(white.data(), WhiteSize * 4, WhiteSize, WhiteSize);
}

SDL_Texture* SdlPainter::Target() const {
  return _layers.empty() ? _frame->Texture() : _layers.back().Target->Texture();
}

void SdlPainter::Aim() { SDL_SetRenderTarget(_renderer, Target()); }

void SdlPainter::Begin(int width, int height, float scale) {
  if (!_frame || _frame->Box().w != width || _frame->Box().h != height) _frame = _atlas.Target(width, height);
  _scale = scale;
  _size = {float(width) / scale, float(height) / scale};
  _states = {State{Matrix::Scale(scale, scale), 1, {0, 0, float(width), float(height)}, false}};
  _layers.clear();
  _calls = 0;
  Aim();
  SDL_SetRenderDrawColor(_renderer, 0x0B, 0x12, 0x30, 255);
  SDL_RenderClear(_renderer);
}

void SdlPainter::End() {
  Flush();
  _lastCalls = _calls;
}

void SdlPainter::Flush() {
  if (_indices.empty()) return;
  SDL_SetTextureBlendMode(_texture, _blend);
  SDL_RenderGeometry(_renderer, _texture, _vertices.data(), int(_vertices.size()), _indices.data(),
                     int(_indices.size()));
  _vertices.clear();
  _indices.clear();
  ++_calls;
}

// Draws a part of a texture (in its pixels) into a box, moved, clipped and tinted as the state says.
void SdlPainter::Quad(SDL_Texture* texture, SDL_FPoint page, Rect from, Rect box, Color tint) {
  const State& state = _states.back();
  if (box.W <= 0 || box.H <= 0 || state.Clip.W <= 0 || state.Clip.H <= 0) return;
  const float u0 = from.X / page.x, v0 = from.Y / page.y, u1 = from.Right() / page.x, v1 = from.Bottom() / page.y;
  std::array<Corner, 12> shape = {{{state.To({box.X, box.Y}), {u0, v0}},
                                   {state.To({box.Right(), box.Y}), {u1, v0}},
                                   {state.To({box.Right(), box.Bottom()}), {u1, v1}},
                                   {state.To({box.X, box.Bottom()}), {u0, v1}}}};
  int count = 4;
  // Cuts off what lies beyond each side of the clip, so that clips need no draw call of their own.
  const Rect& clip = state.Clip;
  for (int side = 0; side < 4 && count > 2; ++side) {
    const auto inside = [&](Point p) {
      return side == 0 ? p.X - clip.X : side == 1 ? clip.Right() - p.X : side == 2 ? p.Y - clip.Y : clip.Bottom() - p.Y;
    };
    std::array<Corner, 12> cut;
    int left = 0;
    for (int i = 0; i < count; ++i) {
      const Corner &a = shape[std::size_t(i)], &b = shape[std::size_t((i + 1) % count)];
      const float da = inside(a.At), db = inside(b.At);
      if (da >= 0) cut[std::size_t(left++)] = a;
      if ((da >= 0) != (db >= 0)) {
        const float t = da / (da - db);
        cut[std::size_t(left++)] = {a.At + (b.At - a.At) * t, a.From + (b.From - a.From) * t};
      }
    }
    shape = cut;
    count = left;
  }
  if (count < 3) return;
  if (texture != _texture) {
    Flush();
    _texture = texture;
  }
  const float alpha = float(tint.A) * state.Alpha / 255;
  const auto channel = [alpha](std::uint8_t value) { return std::uint8_t(float(value) * alpha + 0.5f); };
  const SDL_Color color{channel(tint.R), channel(tint.G), channel(tint.B),
                        state.Light ? std::uint8_t(0) : channel(255)};
  const int first = int(_vertices.size());
  for (int i = 0; i < count; ++i) {
    const Corner& corner = shape[std::size_t(i)];
    _vertices.push_back({{corner.At.X, corner.At.Y}, color, {corner.From.X, corner.From.Y}});
  }
  for (int i = 2; i < count; ++i) _indices.insert(_indices.end(), {first, first + i - 1, first + i});
}

void SdlPainter::Fill(Rect box, Color color) {
  const SDL_Rect white = _white->Box();
  Quad(_white->Texture(), _white->PageSize(), {float(white.x) + 1, float(white.y) + 1, 2, 2}, box, color);
}

void SdlPainter::DrawPart(const Picture& picture, Rect part, Rect box, Color tint) {
  const auto& baked = static_cast<const Baked&>(picture);
  if (!baked.Place) return;
  const SDL_Rect place = baked.Place->Box();
  const float bleed = baked.Facts.Bleed * baked.Scale;
  const float w = baked.Facts.Size.X * baked.Scale, h = baked.Facts.Size.Y * baked.Scale;
  Quad(baked.Place->Texture(), baked.Place->PageSize(),
       {float(place.x) + bleed + part.X * w, float(place.y) + bleed + part.Y * h, part.W * w, part.H * h}, box, tint);
}

void SdlPainter::Draw(const Picture& picture, Rect box, Color tint) {
  const auto& baked = static_cast<const Baked&>(picture);
  if (!baked.Place) return;
  const SDL_Rect place = baked.Place->Box();
  const PictureFacts& facts = baked.Facts;
  const SDL_FPoint page = baked.Place->PageSize();
  SDL_Texture* texture = baked.Place->Texture();
  const float scale = baked.Scale;
  if (facts.Inset <= 0) {
    const float x = box.W / std::max(facts.Size.X, 1e-3f), y = box.H / std::max(facts.Size.Y, 1e-3f);
    Rect whole{box.X - facts.Bleed * x, box.Y - facts.Bleed * y, float(baked.Width) / scale * x,
               float(baked.Height) / scale * y};
    const Matrix& to = _states.back().To;
    if (x == 1 && y == 1 && to.B == 0 && to.C == 0 && to.A == scale && to.D == scale) {
      // Shown as it was drawn: whole pixels keep it sharp.
      whole.X = (std::round(to.A * whole.X + to.X) - to.X) / to.A;
      whole.Y = (std::round(to.D * whole.Y + to.Y) - to.Y) / to.D;
    }
    return Quad(texture, page, {float(place.x), float(place.y), float(baked.Width), float(baked.Height)}, whole, tint);
  }
  // Corners keep their form, sides stretch one way, the middle both.
  const float edge = facts.Inset + facts.Bleed;
  const float small = std::min({1.0f, box.W / (2 * facts.Inset), box.H / (2 * facts.Inset)});
  const float shown = facts.Inset * small + facts.Bleed * small, out = facts.Bleed * small;
  const std::array xs{box.X - out, box.X - out + shown, box.Right() + out - shown, box.Right() + out};
  const std::array ys{box.Y - out, box.Y - out + shown, box.Bottom() + out - shown, box.Bottom() + out};
  const std::array us{0.0f, edge * scale, float(baked.Width) - edge * scale, float(baked.Width)};
  const std::array vs{0.0f, edge * scale, float(baked.Height) - edge * scale, float(baked.Height)};
  for (std::size_t j = 0; j < 3; ++j) {
    for (std::size_t i = 0; i < 3; ++i) {
      Quad(texture, page, {float(place.x) + us[i], float(place.y) + vs[j], us[i + 1] - us[i], vs[j + 1] - vs[j]},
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
  Flush();
  const int width = std::max(1, int(std::ceil(size.X * _scale))), height = std::max(1, int(std::ceil(size.Y * _scale)));
  _layers.push_back({_atlas.Target(width, height), size, std::move(_states)});
  _states = {State{Matrix::Scale(_scale, _scale), 1, {0, 0, float(width), float(height)}, false}};
  Aim();
  SDL_SetRenderDrawColor(_renderer, 0, 0, 0, 0);
  SDL_RenderClear(_renderer);
}

PicturePtr SdlPainter::EndLayer() {
  Flush();
  Layer layer = std::move(_layers.back());
  _layers.pop_back();
  _states = std::move(layer.States);
  Aim();
  auto picture = std::make_shared<Baked>();
  picture->Facts.Size = layer.Size;
  picture->Scale = _scale;
  picture->Width = layer.Target->Box().w;
  picture->Height = layer.Target->Box().h;
  picture->Place = std::move(layer.Target);
  return picture;
}

// Halves the picture twice, spreads it there and lets the card enlarge it again.
PicturePtr SdlPainter::BlurredFrame(float strength) {
  Flush();
  const SDL_Rect whole = _frame->Box();
  const auto copy = [&](SDL_Texture* from, Spot& to, float spread) {
    SDL_SetRenderTarget(_renderer, to.Texture());
    const SDL_Rect box = to.Box();
    if (spread <= 0) {
      SDL_SetTextureBlendMode(from, SDL_BLENDMODE_NONE);
      SDL_RenderCopy(_renderer, from, nullptr, nullptr);
      ++_calls;
      return;
    }
    SDL_SetRenderDrawColor(_renderer, 0, 0, 0, 0);
    SDL_RenderClear(_renderer);
    std::vector<SDL_Vertex> vertices;
    std::vector<int> indices;
    constexpr float weights[] = {0.25f, 0.5f, 0.25f};
    for (int i = -1; i <= 1; ++i) {
      for (int j = -1; j <= 1; ++j) {
        const auto shade = std::uint8_t(weights[i + 1] * weights[j + 1] * 255 + 0.5f);
        const SDL_Color color{shade, shade, shade, shade};
        const float du = float(i) * spread / float(box.w), dv = float(j) * spread / float(box.h);
        const int first = int(vertices.size());
        vertices.push_back({{0, 0}, color, {du, dv}});
        vertices.push_back({{float(box.w), 0}, color, {1 + du, dv}});
        vertices.push_back({{float(box.w), float(box.h)}, color, {1 + du, 1 + dv}});
        vertices.push_back({{0, float(box.h)}, color, {du, 1 + dv}});
        indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
      }
    }
    SDL_SetTextureBlendMode(
        from, SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE, SDL_BLENDOPERATION_ADD,
                                         SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE, SDL_BLENDOPERATION_ADD));
    SDL_RenderGeometry(_renderer, from, vertices.data(), int(vertices.size()), indices.data(), int(indices.size()));
    ++_calls;
  };
  const auto half = _atlas.Target(whole.w / 2, whole.h / 2);
  auto quarter = _atlas.Target(whole.w / 4, whole.h / 4), other = _atlas.Target(whole.w / 4, whole.h / 4);
  copy(_frame->Texture(), *half, 0);
  copy(half->Texture(), *quarter, 0);
  const float spread = strength * _scale / 4;  // two rounds of this spread make about the strength asked for
  copy(quarter->Texture(), *other, spread);
  copy(other->Texture(), *quarter, spread * 0.6f);
  Aim();
  auto picture = std::make_shared<Baked>();
  picture->Facts.Size = _size;
  picture->Width = quarter->Box().w;
  picture->Height = quarter->Box().h;
  picture->Scale = float(picture->Width) / _size.X;
  picture->Place = std::move(quarter);
  return picture;
}

void SdlPainter::DrawMasked(const Picture& picture, const Picture& mask, Rect box, Color tint) {
  const auto& shape = static_cast<const Baked&>(mask);
  if (!picture.Ready() || !shape.Place) return;
  BeginLayer({box.W, box.H});
  Draw(picture, {0, 0, box.W, box.H}, tint);
  Flush();
  std::swap(_blend, _mask);
  Draw(mask, {0, 0, box.W, box.H}, {});
  Flush();
  std::swap(_blend, _mask);
  const PicturePtr masked = EndLayer();
  Draw(*masked, box, {});
  Flush();  // its memory goes now
}
