// A value that goes somewhere in some steps, fast first, and stays there.
#pragma once
#include <algorithm>
#include <cmath>

struct Way {
  float From = 0, To = 0, Start = 0, Steps = 0;

  Way() = default;
  Way(float at) : From(at), To(at) {}  // NOLINT: a place is a way that has ended

  float Share(float step) const { return Steps <= 0 ? 1 : std::clamp((step - Start) / Steps, 0.0f, 1.0f); }
  float At(float step) const {
    const float left = 1 - Share(step);
    return std::lerp(To, From, left * left);
  }
  void Go(float to, float step, float steps) { *this = {At(step), to, step, steps}; }

 private:
  Way(float from, float to, float start, float steps) : From(from), To(to), Start(start), Steps(steps) {}
};
