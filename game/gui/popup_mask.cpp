#include "game/gui/popup_mask.h"

#include "engine/draw/painter.h"
#include "engine/scene/app.h"
#include "game/core/stage.h"

namespace {
constexpr float Blur = 5.5f;
constexpr Color Dim = Color::Hex(0x0B1230, 0.62f);
constexpr float VeilSeconds = 0.15f;
}  // namespace

void PopupMask::Renew() {
  _below = nullptr;
  _isWhole = false;
  ShowBelow(true);
}

// The layers below the mask are not drawn while the blurred picture covers them.
void PopupMask::ShowBelow(bool on) {
  Stage& stage = App::Get<Stage>();
  for (Node* layer : {&stage.Background, &stage.Screens, &stage.Header}) layer->Motion.Alpha = on ? 1 : 0;
}

void PopupMask::Draw(Painter& painter) {
  const MaskQuality& quality = App::Get<MaskQuality>();
  if (!_isWhole && quality.Blurs && quality.Clear == 0) {
    _below = painter.BlurredFrame(Blur);
    _isWhole = painter.IsWhole();
    if (_isWhole) ShowBelow(false);
  }
  const Rect all{0, 0, Box().W, Box().H};
  if (_below) painter.Draw(*_below, all);
  painter.Fill(all, Dim);
}

void PopupVeil::Follow(const PopupMask& mask) {
  if (!mask.IsShown()) return;
  _below = mask.Below();
  _left = 1;
  Show();
  ToFront();
}

// Not a task: those end on the return to the title, and rest while a fight is paused.
void PopupVeil::Frame(float) {
  _left -= App::Current().FrameSeconds() / VeilSeconds;
  if (_left <= 0) Hide();
}

// Fades the picture and the dimming together. Separately they would get brighter in between.
void PopupVeil::Draw(Painter& painter) {
  const Rect all{0, 0, Box().W, Box().H};
  if (!_below) return painter.Fill(all, Dim.Fade(_left));
  const float picture = (1 - float(Dim.A) / 255) * _left;
  Color dark = Dim;
  dark.A = 255;
  painter.Fill(all, dark.Fade((_left - picture) / (1 - picture)));
  painter.Draw(*_below, all, Color().Fade(picture));
}
