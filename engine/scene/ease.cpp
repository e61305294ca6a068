#include "engine/scene/ease.h"

namespace {
constexpr float Pull = 1.70158f;

float InBack(float t) { return t * t * ((Pull + 1) * t - Pull); }

float OutBounce(float t) {
  constexpr float k = 7.5625f, d = 2.75f;
  struct Hop {
    float Until, Middle, Height;
  };
  constexpr Hop hops[] = {
      {1 / d, 0, 0}, {2 / d, 1.5f / d, 0.75f}, {2.5f / d, 2.25f / d, 0.9375f}, {2, 2.625f / d, 0.984375f}};
  for (const Hop& hop : hops) {
    if (t < hop.Until) return k * (t - hop.Middle) * (t - hop.Middle) + hop.Height;
  }
  return 1;
}

// Makes an "in-out" curve: the second half mirrors the first.
template <class Function>
float InOut(Function in, float t) {
  return t < 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2;
}
}  // namespace

float At(Ease ease, float t) {
  const auto quad = [](float x) { return x * x; };
  const auto cubic = [](float x) { return x * x * x; };
  switch (ease) {
    case Ease::Linear:
      return t;
    case Ease::InQuad:
      return quad(t);
    case Ease::OutQuad:
      return 1 - quad(1 - t);
    case Ease::InOutQuad:
      return InOut(quad, t);
    case Ease::OutCubic:
      return 1 - cubic(1 - t);
    case Ease::InOutCubic:
      return InOut(cubic, t);
    case Ease::InBack:
      return InBack(t);
    case Ease::OutBack:
      return 1 - InBack(1 - t);
    case Ease::InOutBack:
      return InOut(InBack, t);
    case Ease::OutBounce:
      return OutBounce(t);
  }
  return t;
}
