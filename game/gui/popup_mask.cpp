#include "game/gui/popup_mask.h"

#include "engine/draw/painter.h"
#include "engine/scene/app.h"
#include "game/core/stage.h"

namespace {
constexpr float Blur = 5.5f;
constexpr Color Dim = Color::Hex(0x0B1230, 0.62f);
}  // namespace

void PopupMask::Renew() {
  _below = nullptr;
  _isWhole = false;
  ShowBelow(true);
}

// What the still picture hides need not be drawn.
void PopupMask::ShowBelow(bool on) {
  Stage& stage = App::Get<Stage>();
  for (Node* layer : {&stage.Background, &stage.Screens, &stage.Header}) layer->Motion.Alpha = on ? 1 : 0;
}

void PopupMask::Draw(Painter& painter) {
  if (!_isWhole && App::Get<MaskQuality>().Blurs) {
    _below = painter.BlurredFrame(Blur);
    _isWhole = painter.IsWhole();
    if (_isWhole) ShowBelow(false);
  }
  const Rect all{0, 0, Box().W, Box().H};
  if (_below) painter.Draw(*_below, all);
  painter.Fill(all, Dim);
}
