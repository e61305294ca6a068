#include "game/gui/tap_effect_control.h"

#include <cmath>

#include "engine/scene/app.h"
#include "engine/scene/touch_router.h"

namespace {
constexpr float TrailSeconds = 0.24f, TrailStep = 16;
constexpr int BurstSparks = 7;
PicturePtr Load(std::string_view address) { return App::Get<Pictures>().Load(address); }
}  // namespace

void TapEffectControl::Created() {
  App::Get<TouchRouter>().Heard.Listen(this, [this](const PointerEvent& event) { Hear(event); });
}

void TapEffectControl::Hear(const PointerEvent& event) {
  if (event.What == PointerEvent::Down && !_finger) {
    _finger = event.Pointer;
    PlayTapEffect(event.At);
  }
  if (_finger != event.Pointer) return;
  if (event.What == PointerEvent::Move) MoveSwipeEffect(event.At);
  if (event.What == PointerEvent::Up) _finger.reset();
}

void TapEffectControl::PlayTapEffect(Point at) {
  _last = at;
  _sparks.Fly({.Picture = Load("effect/glow"),
               .At = at,
               .Life = 0.3f,
               .From = 0.1f,
               .To = 0.45f,
               .IsLight = true,
               .Tint = Color::Hex(0xFFC23A)});
  for (int i = 0; i < BurstSparks; ++i) {
    const float angle = (float(i) + 0.5f * _sparks.Chance()) * 2 * 3.14159f / BurstSparks;
    _sparks.Fly({.Picture = Load(i % 2 ? "effect/petal" : "effect/sparkle"),
                 .At = at,
                 .Life = 0.35f,
                 .From = 0.8f,
                 .To = 0.3f,
                 .Turn = angle * 57.3f,
                 .Spin = 180,
                 .Speed = Point{std::cos(angle), std::sin(angle)} * (110 + 70 * _sparks.Chance())});
  }
}

void TapEffectControl::MoveSwipeEffect(Point to) {
  const Point way = to - _last;
  const float length = std::hypot(way.X, way.Y);
  for (float gone = TrailStep; gone <= length; gone += TrailStep) {
    _sparks.Fly({.Picture = Load("effect/sparkle"),
                 .At = _last + way * (gone / length),
                 .Life = TrailSeconds + 0.1f * _sparks.Chance(),
                 .From = 0.7f,
                 .To = 0.2f,
                 .Turn = 90 * _sparks.Chance(),
                 .Speed = {0, 40}});
  }
  if (length >= TrailStep) _last = to;
}
