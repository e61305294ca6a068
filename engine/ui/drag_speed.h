// How fast a hand draws something along. A mouse may tell of itself many times a frame; a hand that has come to rest
// throws nothing.
#pragma once
#include <algorithm>
#include <cmath>
#include <utility>

class DragSpeed {
 public:
  void Add(float way) { _way += way; }
  void Frame(float seconds) {  // each one of the drag
    if (seconds <= 0) return;
    const float now = std::exchange(_way, 0.0f) / std::max(seconds, 1 / 240.0f);
    _speed += (now - _speed) * (1 - std::exp2(-seconds * 60));
  }
  // The speed with which it is let go, a second. A quick flick may take less than a frame.
  float End(float seconds) {
    if (_speed == 0) Frame(seconds);
    return std::exchange(*this, {})._speed;
  }

 private:
  float _way = 0, _speed = 0;
};
