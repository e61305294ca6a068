#include "game/battle/show/effect_player.h"

#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "engine/draw/painter.h"
#include "engine/scene/app.h"
#include "game/art/palette.h"
#include "game/master/card_rows.h"
#include "game/player/user_manager.h"

namespace {

constexpr float Half = 0.5f;       // large pictures are drawn coarser
constexpr std::size_t Most = 260;  // at once
constexpr Color Gold = Color::Hex(0xFFD98A), Cream = Color::Hex(0xFFFDF4), Red = Color::Hex(0xE8432F);

float Spring(float share) {
  const float back = share - 1;
  return 1 + 2.4f * back * back * back + 1.4f * back * back;  // a little too far, and back
}

float SizeAt(const Effect& effect) {
  const float share = effect.Age / effect.Life;
  if (effect.Pops > 0)
    return std::lerp(effect.From, effect.To, effect.Age < effect.Pops ? Spring(effect.Age / effect.Pops) : 1);
  return std::lerp(effect.From, effect.To, 1 - (1 - share) * (1 - share) * (1 - share));
}

Color MixOf(int attribute, int which) {
  const AttributeTone& tone = ToneOf(attribute);
  const Color colors[] = {Cream, Gold, tone.Light, Red, Cream, tone.Main};
  return colors[which % 6];
}

}  // namespace

PicturePtr LoadPicture(const std::string& address, float sharpness) {
  const PicturePtr picture = App::Get<Pictures>().Load(address);
  if (!picture || sharpness == 1) return picture;
  return App::Get<Pictures>().Load(address, picture->Facts.Size * sharpness);
}

PicturePtr EffectPlayer::Load(const std::string& address, float sharpness) {
  PicturePtr& picture = _pictures[address];
  if (!picture) picture = LoadPicture(address, sharpness);
  return picture;
}

bool HasFewEffects() {
  const UserManager& user = App::Get<UserManager>();
  return user.GetUser().Info && user.Config().GameQuality == 0;
}

void EffectPlayer::Prepare(int attribute) {
  for (const char* address : {"effect/glow", "effect/puff", "effect/ring", "effect/sparkle", "effect/shard",
                              "effect/scrap/0", "effect/scrap/1", "effect/scrap/2", "effect/scrap/3"})
    Load(address);
  for (const char* kind : {"star", "sweep", "rise", "fall", "gust", "jab", "cut"})
    Load(Format("effect/{0}/{1}", kind, attribute));
  for (int fold : {0, 1}) Load(Format("effect/facet/{0}/{1}", attribute, fold));
  for (int form : {0, 1, 2}) Load(Format("effect/tear/{0}/{1}", attribute, form), Half);
  Load(Format("effect/speed/{0}", attribute), Half);
}

float EffectPlayer::Chance() {
  const float wave = std::sin(float(++_drawn) * 12.9898f) * 43758.547f;
  return wave - std::floor(wave);
}

void EffectPlayer::Play(Effect effect) {
  if (!effect.Picture || _effects.size() >= Most) return;
  effect.Age = -effect.Delay;
  _effects.push_back(std::move(effect));
}

void EffectPlayer::Advance(float seconds) {
  for (Effect& effect : _effects) {
    effect.Age += seconds;
    if (effect.Age < 0) continue;
    effect.Speed.Y += effect.Weight * seconds;
    effect.At = effect.At + effect.Speed * seconds;
    effect.Turn += effect.Spin * seconds;
    if (effect.At.Y > effect.Floor) effect.At.Y = effect.Floor, effect.Speed = {}, effect.Spin = 0;
  }
  std::erase_if(_effects, [](const Effect& effect) { return effect.Age >= effect.Life; });
}

void EffectPlayer::Draw(Painter& painter, EffectPlace place) const {
  for (const Effect& effect : _effects) {
    if (effect.Age < 0 || effect.Place != place) continue;
    const float left = std::min(1.0f, (1 - effect.Age / effect.Life) / std::max(effect.Leaves, 0.01f));
    const float size = SizeAt(effect) * (effect.Shrinks ? left : 1);
    const Point box = effect.Picture->Facts.Size;
    painter.Push(Matrix::Move(effect.At.X, effect.At.Y) * Matrix::Scale(effect.IsMirrored ? -size : size, size) *
                     Matrix::Turn(effect.Turn) * Matrix::Scale(effect.Stretch.X, effect.Stretch.Y),
                 effect.Alpha * (effect.Shrinks ? 1 : left));
    if (effect.IsLight) painter.PushLight();
    painter.Draw(*effect.Picture, {-box.X / 2, -box.Y / 2, box.X, box.Y}, effect.Tint);
    if (effect.IsLight) painter.Pop();
    painter.Pop();
  }
}

void EffectPlayer::PlayFlash(Point at, Color color, float size, float steps) {
  Play({.Picture = Load("effect/glow"),
        .At = at,
        .Life = Steps(steps),
        .From = size / 128 * 0.8f,
        .To = size / 128,
        .Leaves = 0.8f,
        .IsLight = true,
        .Tint = color});
}

void EffectPlayer::PlayStar(Point at, float size, int attribute) {
  Play({.Picture = Load(Format("effect/star/{0}", attribute)),
        .At = at,
        .Life = Steps(7 + 5 * size),
        .From = 0.4f * size,
        .To = size,
        .Pops = Steps(3),
        .Leaves = 0.3f,
        .Shrinks = true,
        .Turn = 60 * Chance() - 30});
}

void EffectPlayer::PlayScraps(Point at, int count, int attribute, float reach) {
  if (HasFewEffects()) count /= 3;
  for (int i = 0; i < count; ++i) {
    const float angle = (float(i) + Chance()) * 2 * Pi / float(count), speed = (260 + 620 * Chance()) * reach;
    const Point way{std::cos(angle), 0.8f * std::sin(angle)};
    Play({.Picture = Load(Format("effect/scrap/{0}", i % 4)),
          .At = at + way * (60 * reach),
          .Life = Steps(16 + 12 * Chance()),
          .From = 0.5f + 0.9f * Chance(),
          .To = 0.5f + 0.6f * Chance(),
          .Leaves = 0.3f,
          .Turn = 360 * Chance(),
          .Spin = 700 * (Chance() - 0.5f),
          .Speed = way * speed + Point{0, -120},
          .Weight = 500,
          .Floor = 60 * Chance(),
          .Place = i % 3 ? EffectPlace::Behind : EffectPlace::Front,  // most fly behind the faces
          .Tint = MixOf(attribute, i)});
  }
}

void EffectPlayer::PlayTear(Point at, float size, int attribute, float steps) {
  const PicturePtr tear = Load(Format("effect/tear/{0}/{1}", attribute, _drawn % 3), Half);
  if (!tear) return;
  Play({.Picture = tear,
        .At = at,
        .Life = Steps(steps),
        .From = 0,
        .To = size / tear->Facts.Size.X,
        .Pops = Steps(3),
        .Leaves = 0.4f,
        .Shrinks = true,
        .Turn = 16 * (Chance() - 0.5f),
        .Place = EffectPlace::Backdrop});
}

void EffectPlayer::PlaySpeedLines(Point at, int attribute, float steps, float room) {
  const float size = std::max(2.0f, room / 500);
  Play({.Picture = Load(Format("effect/speed/{0}", attribute), Half),
        .At = at,
        .Life = Steps(steps),
        .From = size,
        .To = size + 0.1f,
        .Leaves = 0.3f,
        .Spin = 60,
        .Place = EffectPlace::Behind});
}

void EffectPlayer::PlayDust(Point at, float way, int clouds) {
  for (int i = 0; i < clouds; ++i) {
    const float side = way != 0 ? way : i % 2 ? 1.0f : -1.0f;
    Play({.Picture = Load("effect/puff"),
          .At = {at.X + side * 18 * float(i), at.Y - 6},
          .Life = Steps(11 + 6 * Chance()),
          .Delay = Steps(0.7f * float(i)),
          .From = 0.35f,
          .To = 0.8f + 0.5f * Chance(),
          .Leaves = 0.4f,
          .Shrinks = true,
          .Speed = {side * (60 + 90 * Chance()), -26},
          .Place = i % 3 == 2 ? EffectPlace::Front : EffectPlace::Behind});
  }
}

void EffectPlayer::PlayRing(Point at, Color color, float size, float steps, float delay) {
  Play({.Picture = Load("effect/ring"),
        .At = at,
        .Life = Steps(steps),
        .Delay = Steps(delay),
        .From = 0.25f * size / 300,
        .To = size / 300,
        .Leaves = 0.7f,
        .Place = EffectPlace::Behind,
        .Tint = color});
}

void EffectPlayer::PlayGhost(int appearance, const std::string& pose, Point feet, float facing, float size, Color color,
                             float alpha, float steps) {
  const PicturePtr shade = Load(Format("shade/{0}/{1}", appearance, pose), Half);
  if (!shade) return;
  const float k = size / Half;
  const Point middle = shade->Facts.Size * 0.5f, stands = Point{320, 440} * Half;
  Play({.Picture = shade,
        .At = feet + Point{facing * (middle.X - stands.X), middle.Y - stands.Y} * k,
        .Life = Steps(steps),
        .From = k,
        .To = k,
        .Leaves = 1,
        .IsLight = true,
        .IsMirrored = facing < 0,
        .Place = EffectPlace::Behind,
        .Tint = color,
        .Alpha = alpha});
}

void EffectPlayer::PlayStroke(Stroke stroke, Point at, float facing, int attribute, float size) {
  struct Form {
    const char* Kind;
    Point At;
    float Turn, Spin, Steps;
    bool IsBehind;
  };
  constexpr Form forms[] = {{"sweep", {10, 52}, 0, 0, 7, false},   {"rise", {40, 10}, 24, -260, 7, false},
                            {"fall", {30, 0}, -24, 260, 7, false}, {"gust", {90, 0}, 0, 0, 8, false},
                            {"cut", {150, 16}, 2, 0, 6, false},    {"jab", {150, -6}, 0, 0, 6, true}};
  const Form& form = forms[int(stroke)];
  const bool isStraight = stroke >= Stroke::Gust;
  Play({.Picture = Load(Format("effect/{0}/{1}", form.Kind, attribute)),
        .At = at + Point{form.At.X * facing, form.At.Y} * size,
        .Life = Steps(form.Steps),
        .From = (isStraight ? 0.5f : 0.86f) * size * (stroke == Stroke::Thrust ? 0.5f : 1),
        .To = size * (stroke == Stroke::Thrust ? 0.5f : 1),
        .Leaves = 0.5f,
        .Turn = form.Turn,
        .Spin = form.Spin,
        .Speed = {isStraight ? facing * 420 : 0, 0},
        .IsMirrored = facing < 0,
        .Place = form.IsBehind ? EffectPlace::Behind : EffectPlace::Front});
}

// A folded sheet of paper: it unfolds and holds, or its facets fly at the viewer.
void EffectPlayer::PlayGuard(Point at, float facing, int attribute, bool breaks) {
  for (int i = 0; i < 8; ++i) {
    const float right = i < 4 ? 1.0f : -1.0f, below = i % 4 > 1 ? -1.0f : 1.0f;
    const PicturePtr facet = Load(Format("effect/facet/{0}/{1}", attribute, i % 2));
    if (!facet) continue;
    const Point middle{right * (facet->Facts.Size.X / 2 - 6), -below * (facet->Facts.Size.Y / 2 - 6)};
    const float k = breaks ? 1 : 0.92f;
    Play({.Picture = facet,
          .At = at + middle * k,
          .Life = Steps(breaks ? 16 : 9),
          .From = breaks ? 1 : 0.2f,
          .To = breaks ? 1.5f : k,
          .Pops = breaks ? 0 : Steps(2),
          .Leaves = 0.4f,
          .Stretch = {right, below},
          .Spin = breaks ? 240 * (Chance() - 0.5f) : 0,
          .Speed = breaks ? Point{middle.X * 7 - facing * 160, middle.Y * 5} : Point{},
          .Alpha = breaks ? 1 : 0.9f});
  }
  for (int i = 0; i < (breaks ? 20 : 14); ++i) {  // sparks along its rim: up and down, never over a face
    const float up = i % 2 ? 1.0f : -1.0f, angle = up * (1.0f + 1.1f * Chance());
    const Point way{std::cos(angle) * 0.6f, std::sin(angle)};
    Play({.Picture = Load("effect/shard"),
          .At = at + way * 110,
          .Life = Steps(8 + 4 * Chance()),
          .From = 1.4f,
          .To = 0.7f,
          .Turn = std::atan2(way.Y, way.X) * 57.3f,
          .Speed = way * (260 + 420 * Chance()),
          .Tint = i % 3 ? Gold : ToneOf(attribute).Light});
  }
}

void EffectPlayer::PlayConfetti(float left, float right, int count) {
  for (int i = 0; i < count; ++i) {
    Play({.Picture = Load(Format("effect/scrap/{0}", i % 4)),
          .At = {std::lerp(left, right, Chance()), -620 - 260 * Chance()},
          .Life = 2.6f,
          .Delay = 2.2f * Chance(),
          .From = 0.6f + 0.7f * Chance(),
          .Leaves = 0.15f,
          .Turn = 360 * Chance(),
          .Spin = 360 * (Chance() - 0.5f),
          .Speed = {60 * (Chance() - 0.5f), 190 + 140 * Chance()},
          .Weight = 30,
          .Floor = 20 + 70 * Chance(),
          .Place = i % 3 ? EffectPlace::Front : EffectPlace::Behind,
          .Tint = MixOf(10 * (1 + i % 5), i)});
  }
}

void EffectPlayer::PlayDrift(float x) {
  Play({.Picture = Load(Format("effect/scrap/{0}", _drawn % 4)),
        .At = {x, -560},
        .Life = 5,
        .From = 0.7f,
        .To = 0.7f,
        .Leaves = 0.2f,
        .Turn = 360 * Chance(),
        .Spin = 90 * (Chance() - 0.5f),
        .Speed = {50 * (Chance() - 0.5f), 130},
        .Floor = 30 * Chance() - 20,
        .Place = EffectPlace::Behind,
        .Tint = MixOf(10, int(_drawn))});
}
