#include "game/battle/show/hit_counter.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/painter.h"
#include "game/battle/fight/fighter.h"

namespace {
constexpr float StaySeconds = 1.2f, JumpSeconds = 0.16f, FadeSeconds = 0.25f;
constexpr Color Ink = Color::Hex(0x1A1433), Gold = Color::Hex(0xFFB52E);
constexpr float BarWidth = 214, Below = 200;
}  // namespace

// The count falls to 0 when the chain ends; what was reached stays to be read.
void HitCounter::Update(int hits) {
  _isForgotten &= hits > 0;
  if (_isForgotten) hits = 0;
  if (hits != _hits && hits >= 2) {
    count.Set(std::to_string(hits));
    _rest = StaySeconds, _jump = JumpSeconds;
  }
  _hits = hits;
}

// Below the face there is always room. Once there, it stays as long as it is read.
void HitCounter::KeepClearOf(float face) {
  constexpr float Near = 290;
  _isLow = face < Near || (_isLow && Motion.Alpha > 0);
}

void HitCounter::Frame(float seconds) {
  const float place = _isLow ? Below : 0, left = Motion.Alpha > 0 ? std::pow(0.6f, seconds * StepsASecond) : 0;
  Motion.Offset.Y = place + (Motion.Offset.Y - place) * left;  // in sight it glides there
  if (_hits < 2) _rest = IsCovered ? 0 : std::max(0.0f, _rest - seconds);
  _jump = std::max(0.0f, _jump - seconds);
  Motion.Alpha = IsCovered ? 0 : std::min(1.0f, _rest / FadeSeconds);
  Motion.Turn = -6;
  const float scale = 1 + 0.35f * _jump / JumpSeconds;
  count.Motion.Scale = {scale, scale};
}

void HitCounter::DrawOver(Painter& painter) {
  const float y = Box().H - 10;
  painter.Fill({0, y, BarWidth, 8}, Ink);
  painter.Fill({0, y, BarWidth * _rest / StaySeconds, 8}, Gold);
}
