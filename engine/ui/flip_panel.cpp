#include "engine/ui/flip_panel.h"

#include <cmath>

#include "engine/draw/painter.h"

namespace {
constexpr float QuarterSeconds = 0.16f, Quarter = 90;
constexpr float Margin = 24;  // content that stands out over the box turns with it
constexpr float EyeAway = 1200;
constexpr int Strips = 64;
}  // namespace

Task<> FlipPanel::TurnOver(std::function<void()> halfway) {
  co_await Tween(QuarterSeconds, Ease::InQuad, [this](float t) { _angle = Quarter * t; });
  halfway();
  co_await Tween(QuarterSeconds, Ease::OutQuad, [this](float t) { _angle = Quarter * (t - 1); });
}

void FlipPanel::Draw(Painter& painter) {
  _isTurning = _angle != 0;
  if (!_isTurning) return;
  painter.BeginLayer({Box().W + 2 * Margin, Box().H + 2 * Margin});
  painter.Push(Matrix::Move(Margin, Margin));
}

// Draws the panel in perspective, as narrow strips whose height depends on their distance.
void FlipPanel::DrawOver(Painter& painter) {
  if (!_isTurning) return;
  painter.Pop();
  const PicturePtr flat = painter.EndLayer();
  const Point size = flat->Facts.Size;
  const float angle = _angle * 3.14159265f / 180;
  const auto nearness = [&](float x) { return EyeAway / (EyeAway + x * std::sin(angle)); };
  for (int i = 0; i < Strips; ++i) {
    const float from = (float(i) / Strips - 0.5f) * size.X, to = (float(i + 1) / Strips - 0.5f) * size.X;
    const float left = from * std::cos(angle) * nearness(from), right = to * std::cos(angle) * nearness(to);
    const float height = size.Y * nearness((from + to) / 2);
    painter.DrawPart(*flat, {float(i) / Strips, 0, 1.0f / Strips, 1},
                     {Box().W / 2 + left, (Box().H - height) / 2, right - left, height});
  }
}
