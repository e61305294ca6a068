#include "game/battle/show/battle_camera.h"

#include <algorithm>
#include <cmath>

#include "game/battle/show/effect_player.h"

namespace {
constexpr float Near = -8, Far = -16.5f, Sight = 10.3f;  // depths; the scale at a depth of 1
constexpr float Widest = 12;                             // fighters so far from each other are seen from farthest
constexpr float Limit = 9;                               // how far it goes to the side
constexpr float Horizon = 440, Ground = 168;             // canvas units from the top, and below the horizon at scale 1
constexpr float Follows = 0.14f, Rights = 0.3f;          // of the way, each step; it stands upright sooner
constexpr float Unseen = 0.06f;                          // degrees
}  // namespace

BattleCamera::View BattleCamera::Seen(const CameraShot& shot) const {
  return {shot.X.value_or(_natural.X), shot.Zoom.value_or(_natural.Zoom), HasFewEffects() ? 0 : shot.Tilt, shot.Rise};
}

BattleCamera::View BattleCamera::Between(float left, float right) {
  const float depth = std::lerp(Near, Far, std::clamp(std::abs(right - left) / Widest, 0.0f, 1.0f));
  return {std::clamp((left + right) / 2, -Limit, Limit), Sight / -depth};
}

void BattleCamera::Settle(float left, float right) {
  _held.reset();
  _rest = _shake = 0;
  _now = _natural = Between(left, right);
}

void BattleCamera::Follow(float left, float right, float seconds) {
  const float steps = seconds * StepsASecond;
  _natural = Between(left, right);
  _clock += seconds;
  _shake = std::max(0.0f, _shake - steps);
  const auto go = [this](const View& from, const View& to, float share) {
    _now = {std::lerp(from.X, to.X, share), std::lerp(from.Zoom, to.Zoom, share), std::lerp(from.Tilt, to.Tilt, share),
            std::lerp(from.Rise, to.Rise, share)};
  };
  if (_held) {
    _way += steps;
    const float share = _length > 0 ? std::min(1.0f, _way / _length) : 1;
    return go(_from, Seen(*_held), 1 - (1 - share) * (1 - share));
  }
  if (_rest > 0) {
    _rest -= steps;
    return;
  }
  const float tilt = _now.Tilt * std::pow(1 - Rights, steps);
  go(_now, _natural, 1 - std::pow(1 - Follows, steps));
  _now.Tilt = std::abs(tilt) < Unseen ? 0 : tilt;  // what is upright is drawn in half the time
}

void BattleCamera::Punch(const CameraShot& shot, float steps) {
  if (_held) return;
  _now = Seen(shot);
  _rest = steps;
}

void BattleCamera::Shake(float strength, float steps) {
  if (HasFewEffects()) return;
  if (_shake > 0 && _strength * _shake / _shakeLength > strength) return;
  _shake = _shakeLength = steps;
  _strength = strength;
}

void BattleCamera::Hold(const CameraShot& shot, float steps) {
  _from = _now;
  _held = shot;
  _way = 0, _length = steps, _rest = 0;
}

void BattleCamera::Lean(float tilt, float steps) {
  if (!_held) return Punch({.X = _now.X, .Zoom = _now.Zoom, .Tilt = tilt}, 4);
  CameraShot shot = *_held;
  shot.Tilt = tilt;
  Hold(shot, steps);
}

Matrix BattleCamera::Turned(Point room) const {
  const float fade = _strength * _shake / _shakeLength;
  const Point off{fade * std::sin(_clock * 71), fade * std::cos(_clock * 83)};
  return Matrix::Move(room.X / 2 + off.X, room.Y / 2 + off.Y) * Matrix::Turn(_now.Tilt) *
         Matrix::Move(-room.X / 2, -room.Y / 2);
}

Matrix BattleCamera::ToScreen(Point room) const {
  return Turned(room) * Matrix::Move(room.X / 2, Horizon + Ground * _now.Zoom + _now.Rise) *
         Matrix::Scale(_now.Zoom, _now.Zoom) * Matrix::Move(-_now.X * 100, 0);
}

// The backdrop grows with the tilt, so that no corner stays empty.
Matrix BattleCamera::Backdrop(Point room, float share) const {
  const float zoom = std::max(1.0f, 1 + (_now.Zoom - 1) * share) + std::abs(_now.Tilt) * 0.014f;
  return Turned(room) * Matrix::Move(room.X / 2, Horizon + _now.Rise * share) * Matrix::Scale(zoom, zoom) *
         Matrix::Move(-room.X / 2 - _now.X * 100 * share, -Horizon);
}
