#include "game/gui/icon_base.h"

#include "engine/scene/app.h"
#include "engine/scene/touch_router.h"

namespace {
constexpr float LongPressSeconds = 0.7f;
}

void IconBase::Pressed(const Touch& touch) {
  OrbelButton::Pressed(touch);
  _isPressed = true;
  _pressedTime = 0;
}

void IconBase::Released(const Touch& touch, bool tapped) {
  _isPressed = false;
  OrbelButton::Released(touch, tapped);
}

void IconBase::DragBegan(const Touch& touch) {
  _isPressed = false;
  OrbelButton::DragBegan(touch);
}

void IconBase::Frame(float seconds) {
  _isPressed = _isPressed && App::Get<TouchRouter>().IsOver(*this);
  if (!_isPressed) return;
  _pressedTime += seconds;
  if (_pressedTime <= LongPressSeconds) return;
  _isPressed = false;
  OnLongPress();
}

void IconBase::Hidden() {
  _isPressed = false;
  OrbelButton::Hidden();
}

void IconBase::Recycled() {
  _isPressed = false;
  Held = nullptr;
  OrbelButton::Recycled();
}
