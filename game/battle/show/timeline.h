// The time within a staged scene, in steps of 1/30 s. It follows the step count of the battle, so both stay in sync.
#pragma once
#include <algorithm>

class Timeline {
 public:
  void Start() { _before = _now = -1e9f; }
  void To(float step) { _before = _now, _now = step; }
  float Now() const { return _now; }
  bool Passes(float step) const { return _before < step && _now >= step; }  // true in one frame
  // How much of the way from one step to another is over: from 0 to 1.
  float Share(float from, float to) const { return std::clamp((_now - from) / (to - from), 0.0f, 1.0f); }
  // The same, arriving softly.
  float Arrives(float from, float to) const {
    const float left = 1 - Share(from, to);
    return 1 - left * left * left;
  }

 private:
  float _before = -1e9f, _now = -1e9f;
};
