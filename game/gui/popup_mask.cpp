#include "game/gui/popup_mask.h"

#include "engine/draw/painter.h"
#include "engine/scene/app.h"
#include "game/core/stage.h"

namespace {
constexpr float Blur = 5.5f;
constexpr Color Dim = Color::Hex(0x0B1230, 0.62f);
constexpr float VeilSeconds = 0.15f;

void DrawMask(Painter& painter, const PicturePtr& below, Rect all) {
  if (below) painter.Draw(*below, all);
  painter.Fill(all, Dim);
}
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
  DrawMask(painter, _below, {0, 0, Box().W, Box().H});
}

void PopupVeil::Follow(const PopupMask& mask) {
  if (!mask.IsShown()) return;
  _below = mask.Below();
  Motion.Alpha = 1;
  Show();
  ToFront();
}

// Also while a fight rests, and after a return to the title, which ends all tasks.
void PopupVeil::Frame(float) {
  Motion.Alpha -= App::Current().FrameSeconds() / VeilSeconds;
  if (Motion.Alpha <= 0) Hide();
}

void PopupVeil::Draw(Painter& painter) { DrawMask(painter, _below, {0, 0, Box().W, Box().H}); }
