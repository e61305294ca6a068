#include "game/gui/step_button.h"

namespace {
constexpr float HoldSeconds = 0.4f, StepSeconds = 0.08f;
}

void StepButton::Pressed(const Touch& touch) {
  OrbelButton::Pressed(touch);
  _hasRepeated = false;
  _repeating = Repeat();
}

void StepButton::Released(const Touch& touch, bool tapped) {
  _repeating.End();
  OrbelButton::Released(touch, tapped && !_hasRepeated);
}

void StepButton::DragBegan(const Touch& touch) {
  _repeating.End();
  OrbelButton::DragBegan(touch);
}

Task<> StepButton::Repeat() {
  co_await Seconds(HoldSeconds);
  for (; IsEnabled() && IsVisible(); co_await Seconds(StepSeconds)) {
    _hasRepeated = true;
    Tap();
  }
}
