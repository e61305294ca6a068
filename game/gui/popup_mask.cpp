#include "game/gui/popup_mask.h"

#include "engine/draw/painter.h"
#include "engine/scene/app.h"

namespace {
constexpr float Blur = 5.5f;
constexpr Color Dim = Color::Hex(0x0B1230, 0.62f);
}  // namespace

void PopupMask::Draw(Painter& painter) {
  if (!_below && App::Get<MaskQuality>().Blurs) _below = painter.BlurredFrame(Blur);
  const Rect all{0, 0, Box().W, Box().H};
  if (_below) painter.Draw(*_below, all);
  painter.Fill(all, Dim);
}
