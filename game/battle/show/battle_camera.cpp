#include "game/battle/show/battle_camera.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr float Near = -9.2f, Far = -16.5f, CloseUp = -7.2f;
constexpr float OpeningSeconds = 1.1f, OpeningFrom = -21;
constexpr float Limit = 9;                    // how far it goes to the side
constexpr float Sight = 1030;                 // the scale of a world unit at a depth of 1
constexpr float Horizon = 440, Ground = 188;  // canvas units from the top, and below the horizon at scale 1

struct ShakeData {
  float Seconds, Strength;
};
constexpr ShakeData Light{0.12f, 5}, Heavy{0.2f, 11}, Over{0.32f, 18};
}  // namespace

void BattleCamera::Follow(float left, float right, float seconds) {
  const float apart = std::abs(right - left);
  const float depth = std::lerp(Near, Far, std::clamp(apart / 12, 0.0f, 1.0f));
  const float x = std::clamp((left + right) / 2, -Limit, Limit);
  const float share = 1 - std::pow(0.86f, seconds * 30);
  _clock += seconds;
  _shake = std::max(0.0f, _shake - seconds);
  if (_opening > 0) {
    _opening = std::max(0.0f, _opening - seconds);
    const float left = _opening / OpeningSeconds;
    _z = std::lerp(depth, OpeningFrom, left * left * left);
  } else if (_zoom > 0) {
    _zoom -= seconds;
    _z = std::lerp(_z, CloseUp, 1 - std::pow(0.45f, seconds * 30));
    _x = std::lerp(_x, x, 1 - std::pow(0.45f, seconds * 30));
  } else {
    _z = std::lerp(_z, depth, share);
  }
  _x = std::lerp(_x, x, share);
}

void BattleCamera::Open(float left, float right) {
  _x = (left + right) / 2;
  _z = OpeningFrom;
  _opening = OpeningSeconds;
}

void BattleCamera::Shake(DamageType by) {
  const ShakeData& data = by == DamageType::HitOver                                      ? Over
                          : by == DamageType::LowerHeavy || by == DamageType::UpperHeavy ? Heavy
                                                                                         : Light;
  _shake = _length = data.Seconds;
  _strength = data.Strength;
}

void BattleCamera::StartZoom(float seconds) {
  _zoom = seconds;
  Shake(DamageType::HitOver);
}

float BattleCamera::Scale() const { return Sight / -_z / 100; }

Matrix BattleCamera::ToScreen(Point room) const {
  const float fade = _strength * _shake / _length;
  const Point off{fade * std::sin(_clock * 71), fade * std::cos(_clock * 83)};
  return Matrix::Move(room.X / 2 + off.X, Horizon + Ground * Scale() + off.Y) * Matrix::Scale(Scale(), Scale()) *
         Matrix::Move(-_x * 100, 0);
}
