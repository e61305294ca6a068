// Measures the speed of a drag. A mouse may send several moves a frame. A finger that rests before it lets go has no
// speed.
#pragma once
#include <algorithm>
#include <cmath>
#include <utility>

class DragSpeed {
 public:
  void Add(float way) { _way += way; }
  void Frame(float seconds) {  // call it in each frame of the drag
    if (seconds <= 0) return;
    const float now = std::exchange(_way, 0.0f) / std::max(seconds, 1 / 240.0f);
    _speed += (now - _speed) * (1 - std::exp2(-seconds * 60));
  }
  // The speed at the end of the drag, in units a second. A quick flick may be shorter than one frame.
  float End(float seconds) {
    if (_speed == 0) Frame(seconds);
    return std::exchange(*this, {})._speed;
  }

 private:
  float _way = 0, _speed = 0;
};
