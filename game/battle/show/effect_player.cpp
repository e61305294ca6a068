#include "game/battle/show/effect_player.h"

#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "engine/draw/painter.h"
#include "engine/draw/text_style.h"
#include "engine/scene/app.h"
#include "game/art/palette.h"
#include "game/core/display_texts.h"

namespace {

constexpr Color Ink = Color::Hex(0x1A1433);

TextStyle NumberStyle(bool strong) {
  TextStyle style{.Size = strong ? 62.0f : 46.0f, .Weight = 900, .Outline = Ink, .OutlineWidth = strong ? 7.0f : 5.0f};
  style.Fill = strong ? std::vector{Color::Hex(0xFFFFFF), Color::Hex(0xFFE27A), Color::Hex(0xFF9A3C)}
                      : std::vector{Color::Hex(0xFFFFFF), Color::Hex(0xFFE27A)};
  style.Shadow = Ink, style.ShadowDrop = strong ? 5 : 3;
  return style;
}

// Comes fast and goes softly.
float AlphaAt(float share) { return share < 0.55f ? 1 : std::max(0.0f, (1 - share) / 0.45f); }

}  // namespace

PicturePtr EffectPlayer::Load(const std::string& address, std::optional<Point> size) {
  PicturePtr& picture = _pictures[address];
  if (!picture) picture = App::Get<Pictures>().Load(address, size);
  return picture;
}

void EffectPlayer::Prepare(int attribute) {
  for (const char* address : {"effect/glow", "effect/hit", "effect/shard/0", "effect/shard/1", "effect/guard",
                              "effect/dust", "effect/sparkle"})
    Load(address);
  Load(Format("effect/slash/{0}", attribute));
}

float EffectPlayer::Chance() {
  const float wave = std::sin(float(++_drawn) * 12.9898f) * 43758.547f;
  return wave - std::floor(wave);
}

void EffectPlayer::Play(Effect effect) {
  if (!effect.Picture) return;
  effect.Age = -effect.Delay;
  _effects.push_back(std::move(effect));
}

void EffectPlayer::Advance(float seconds) {
  for (Effect& effect : _effects) {
    effect.Age += seconds;
    if (effect.Age < 0) continue;
    effect.At = effect.At + effect.Speed * seconds;
    effect.Speed.Y += effect.Weight * seconds;
    effect.Turn += effect.Spin * seconds;
  }
  std::erase_if(_effects, [](const Effect& effect) { return effect.Age >= effect.Life; });
}

void EffectPlayer::Draw(Painter& painter, bool behind) const {
  for (const Effect& effect : _effects) {
    if (effect.Age < 0 || effect.IsBehind != behind) continue;
    const float share = effect.Age / effect.Life, grown = 1 - (1 - share) * (1 - share) * (1 - share);
    const float size = std::lerp(effect.From, effect.To, grown);
    const Point box = effect.Picture->Facts.Size;
    painter.Push(Matrix::Move(effect.At.X, effect.At.Y) * Matrix::Scale(effect.IsMirrored ? -size : size, size) *
                     Matrix::Turn(effect.Turn),
                 effect.Alpha * AlphaAt(share));
    if (effect.IsLight) painter.PushLight();
    painter.Draw(*effect.Picture, {-box.X / 2, -box.Y / 2, box.X, box.Y}, effect.Tint);
    if (effect.IsLight) painter.Pop();
    painter.Pop();
  }
}

void EffectPlayer::PlayHitEffect(Point at, DamageType by, int attribute) {
  const bool light = by == DamageType::LowerLight || by == DamageType::UpperLight;
  const float size = by == DamageType::HitOver ? 1.35f : light ? 0.75f : 1.05f;
  const Color tone = ToneOf(attribute).Main;
  Play({.Picture = Load("effect/glow"),
        .At = at,
        .Life = 0.34f,
        .From = 0.7f * size,
        .To = 1.6f * size,
        .IsLight = true,
        .Tint = tone});
  Play({.Picture = Load("effect/hit"),
        .At = at,
        .Life = 0.24f,
        .From = 0.35f * size,
        .To = 1.05f * size,
        .Turn = 360 * Chance(),
        .Spin = 60});
  const int shards = light ? 6 : 12;
  for (int i = 0; i < shards; ++i) {
    const float angle = (float(i) + Chance()) * 2 * 3.14159f / float(shards), speed = (300 + 420 * Chance()) * size;
    Play({.Picture = Load(i % 2 ? "effect/shard/1" : "effect/shard/0"),
          .At = at + Point{std::cos(angle), std::sin(angle)} * (40 * size),
          .Life = 0.3f + 0.2f * Chance(),
          .From = 1.2f,
          .To = 0.5f,
          .Turn = angle * 57.3f,
          .Speed = Point{std::cos(angle), std::sin(angle)} * speed,
          .Weight = 500});
  }
}

void EffectPlayer::PlayAttackEffect(Point at, float facing, int attribute, bool strong) {
  Play({.Picture = Load(Format("effect/slash/{0}", attribute)),
        .At = at,
        .Life = 0.22f,
        .From = strong ? 0.85f : 0.6f,
        .To = strong ? 1.15f : 0.8f,
        .Turn = -50 + (Chance() - 0.5f) * (strong ? 150.0f : 30.0f),  // no two strokes alike
        .Spin = 420,
        .IsBehind = !strong,
        .IsMirrored = facing < 0});
}

void EffectPlayer::PlayGuardEffect(Point at, float facing, bool isBreak) {
  Play({.Picture = Load("effect/guard"),
        .At = at,
        .Life = isBreak ? 0.35f : 0.25f,
        .From = 0.85f,
        .To = isBreak ? 1.6f : 1.1f,
        .IsMirrored = facing < 0});
  const int shards = isBreak ? 12 : 5;
  for (int i = 0; i < shards; ++i) {
    const float angle = -1.2f + 2.4f * Chance();
    Play({.Picture = Load("effect/shard/0"),
          .At = at + Point{facing * 30, -80 + 160 * Chance()},
          .Life = 0.3f,
          .To = 0.4f,
          .Turn = facing > 0 ? angle * 57.3f : 180 - angle * 57.3f,
          .Speed = Point{facing * std::cos(angle), std::sin(angle)} * (260 + 300 * Chance()),
          .Tint = Color::Hex(0xBFEAFF)});
  }
}

void EffectPlayer::PlayDust(Point at, float way, int clouds) {
  for (int i = 0; i < clouds; ++i) {
    const float side = way != 0 ? way : i % 2 ? 1.0f : -1.0f;
    Play({.Picture = Load("effect/dust"),
          .At = {at.X + side * 20 * float(i), at.Y - 14},
          .Life = 0.4f + 0.15f * Chance(),
          .Delay = 0.04f * float(i),
          .From = 0.35f,
          .To = 0.8f + 0.3f * Chance(),
          .Speed = {side * (70 + 90 * Chance()), -30},
          .IsMirrored = side < 0,
          .Alpha = 0.85f});
  }
}

void EffectPlayer::PlayBurstEffect(Point at, int attribute) {
  const Color tone = ToneOf(attribute).Light;
  Play({.Picture = Load("effect/glow"),
        .At = {at.X, at.Y - 150},
        .Life = 0.6f,
        .From = 0.6f,
        .To = 4,
        .IsLight = true,
        .IsBehind = true,
        .Tint = tone});
  for (int i = 0; i < 16; ++i) {
    Play({.Picture = Load("effect/sparkle"),
          .At = {at.X - 90 + 180 * Chance(), at.Y - 60 * Chance()},
          .Life = 0.5f + 0.4f * Chance(),
          .Delay = 0.2f * Chance(),
          .From = 0.9f,
          .To = 0.3f,
          .Spin = 90,
          .Speed = {0, -260 - 240 * Chance()}});
  }
}

void EffectPlayer::PlayNumber(Point at, int damage, bool strong) {
  if (damage <= 0) return;
  const float row = float(_drawn % 3);  // so that numbers that follow each other can all be read
  const Point place{at.X - 60 + 120 * Chance(), at.Y - 40 * row};
  Play({.Picture = App::Get<Pictures>().Write(ToCurrencyString(damage), NumberStyle(strong)),
        .At = place,
        .Life = 0.8f,
        .From = 1.5f,
        .To = 0.95f,
        .Speed = {0, -150},
        .Weight = 190});
}
