#include "game/battle/show/tap_area.h"

#include <cmath>
#include <utility>

namespace {
constexpr float FlickThreshold = 46, PressMoveThreshold = 30;  // canvas units
constexpr float FlickSeconds = 0.35f;
}  // namespace

void TapArea::Push(bool down) {
  if (down == _isPressed) return;
  _isPressed = down;
  if (!down) return void(_ended = _isReported ? Gesture::Release : Gesture::Tap);
  _isReported = false;
  _held = _way = 0;
}

void TapArea::Pressed(const Touch&) { Push(true); }

// A flick counts as soon as it is long enough, so that the fighter answers at once.
void TapArea::Dragged(const Touch& touch) {
  if (!_isPressed) return;
  _way = touch.At.X - touch.Start.X;
  if (std::abs(_way) < FlickThreshold || _held >= FlickSeconds) return;
  _ended = _way > 0 ? Gesture::FlickRight : Gesture::FlickLeft;
  _isPressed = false;
}

void TapArea::Released(const Touch&, bool) { Push(false); }

TapArea::Gesture TapArea::Next(float seconds) {
  if (_ended != Gesture::None) return std::exchange(_ended, Gesture::None);
  if (!_isPressed) return Gesture::None;
  _held += seconds;
  if (_held <= PressedThreshold || std::abs(_way) >= PressMoveThreshold) return Gesture::None;
  if (PressLimitTime > 0 && _held > PressLimitTime) {
    _isPressed = false;
    return Gesture::None;
  }
  _isReported = true;
  return Gesture::Press;
}
