#include "game/gui/ui_effect.h"

#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "engine/draw/painter.h"
#include "engine/draw/text_style.h"
#include "engine/scene/app.h"
#include "game/assets/sound_manager.h"

namespace {

constexpr Color Ink = Color::Hex(0x1A1433), Night = Color::Hex(0x0B1230);
constexpr float BandHeight = 210, OpenSeconds = 0.16f, LetterSeconds = 0.045f, LandSeconds = 0.16f;
constexpr float WordsMargin = 12;  // minimum distance from the sides of the screen
constexpr float WordsSeconds = 1.5f, LeaveSeconds = 0.2f, TwinkleSeconds = 0.28f;

PicturePtr Load(std::string_view address) { return App::Get<Pictures>().Load(address); }

TextStyle StyleOf(float size) {
  return {.Size = size,
          .Weight = 900,
          .Fill = {Color::Hex(0xFFFFFF), Color::Hex(0xFFE27A), Color::Hex(0xFF9A3C)},
          .Outline = Ink,
          .OutlineWidth = size * 0.1f,
          .Shadow = Ink,
          .ShadowDrop = size * 0.07f};
}

float Part(float age, float begin, float seconds) { return std::clamp((age - begin) / seconds, 0.0f, 1.0f); }

}  // namespace

void UIEffect::Start(const UIEffectModel& effect, Rect over) {
  _model = effect;
  if (_model.Is == UIEffectModel::Words) StartWords();
  if (_model.Is == UIEffectModel::Burst) StartBurst(over);
}

void UIEffect::Released(const Touch&, bool tapped) {
  if (tapped) _age = std::max(_age, WordsSeconds - LeaveSeconds);
}

// Opens a band across the screen. The characters land on it one by one, with sparks.
void UIEffect::StartWords() {
  App::Get<SoundManager>().PlaySe(SeType::OPEN);
  _rays = Load("ui/rays");
  float width = 0;
  for (const std::string_view letter : LettersOf(_model.Text)) {
    const PicturePtr picture = App::Get<Pictures>().Write(letter, StyleOf(112));
    if (!picture) continue;
    _letters.push_back({picture, width + picture->Facts.Size.X / 2});
    width += picture->Facts.Size.X;
  }
  for (Letter& letter : _letters) letter.X -= width / 2;
  for (std::size_t i = 0; i < _letters.size(); ++i) {
    const float landed = OpenSeconds + LetterSeconds * float(i) + LandSeconds;
    for (int spark = 0; spark < 5; ++spark) {
      const float side = _sparks.Chance() - 0.5f;
      _sparks.Fly({.Picture = Load(spark % 2 ? "effect/sparkle" : "effect/petal"),
                   .At = {_letters[i].X + side * 90, 30},
                   .Life = 0.5f + 0.4f * _sparks.Chance(),
                   .Delay = landed,
                   .From = 1.3f,
                   .To = 0.5f,
                   .Turn = 360 * _sparks.Chance(),
                   .Spin = 120,
                   .Speed = {side * 420, -120 - 260 * _sparks.Chance()},
                   .Weight = 600});
    }
  }
}

// A glow, a ring of sparks and a rising text.
void UIEffect::StartBurst(Rect over) {
  const Point at = over.Center();
  const float reach = std::clamp(std::max(over.W, over.H) / 2, 40.0f, 240.0f), size = reach / 90;
  const Color tone = Color::Hex(_model.Tone);
  _sparks.Fly({.Picture = Load("effect/glow"),
               .At = at,
               .Life = 0.35f,
               .From = 0.6f * size,
               .To = 2.2f * size,
               .IsLight = true,
               .Tint = tone.Fade(0.5f)});
  constexpr int count = 18;
  for (int i = 0; i < count; ++i) {
    const float angle = (float(i) + 0.6f * _sparks.Chance()) * 2 * 3.14159f / count;
    const Point way{std::cos(angle), std::sin(angle)};
    _sparks.Fly({.Picture = Load(i % 3 ? "effect/sparkle" : "effect/petal"),
                 .At = at + way * (reach * 0.5f),
                 .Life = 0.45f + 0.4f * _sparks.Chance(),
                 .Delay = 0.05f * _sparks.Chance(),
                 .From = 1.4f,
                 .To = 0.4f,
                 .Turn = angle * 57.3f,
                 .Spin = 160,
                 .Speed = way * (reach * (1.2f + 1.6f * _sparks.Chance())),
                 .Weight = 160,
                 .Tint = tone});
  }
  if (_model.Text.empty()) return;
  const PicturePtr words = App::Get<Pictures>().Write(_model.Text, StyleOf(58));
  const float half = words ? words->Facts.Size.X / 2 + WordsMargin : 0, most = App::Current().Root().Box().W;
  _sparks.Fly({.Picture = words,
               .At = {std::clamp(at.X, half, std::max(half, most - half)), at.Y + 20},
               .Life = 1.3f,
               .From = 0.3f,
               .To = 1,
               .Speed = {0, -55}});
}

void UIEffect::Twinkle() {
  const Point at{Box().W * (0.08f + 0.84f * _sparks.Chance()), Box().H * (0.08f + 0.84f * _sparks.Chance())};
  _sparks.Fly({.Picture = Load("effect/sparkle"),
               .At = at,
               .Life = 0.7f,
               .From = 0.2f,
               .To = 0.8f + 0.5f * _sparks.Chance(),
               .Spin = 70,
               .Tint = Color::Hex(_model.Tone)});
}

void UIEffect::Frame(float seconds) {
  _age += seconds;
  _sparks.Step(seconds);
  if (_model.Is == UIEffectModel::Twinkle) {
    for (; _next <= _age; _next += TwinkleSeconds) Twinkle();
  } else if (_model.Is == UIEffectModel::Words ? _age >= WordsSeconds : _sparks.IsOver()) {
    Destroy();
  }
}

void UIEffect::Draw(Painter& painter) {
  if (_model.Is == UIEffectModel::Words)
    DrawWords(painter);
  else
    _sparks.Draw(painter);
}

void UIEffect::DrawWords(Painter& painter) const {
  const float leaves = Part(_age, WordsSeconds - LeaveSeconds, LeaveSeconds);
  const float height = BandHeight * At(Ease::OutCubic, Part(_age, 0, OpenSeconds)) * (1 - leaves);
  const Rect band{-Box().W / 2, -height / 2, Box().W, height};
  painter.Push(Matrix::Move(Box().W / 2, Box().H / 2), 1 - leaves);
  painter.Fill({band.X, -Box().H / 2, Box().W, Box().H}, Night.Fade(0.45f * Part(_age, 0, OpenSeconds)));
  painter.PushClip(band);
  painter.Fill(band, Night.Fade(0.94f));
  painter.Fill(band, Color::Hex(_model.Tone, 0.3f));
  if (_rays) painter.Draw(*_rays, {band.X, -Box().H / 2, Box().W, Box().H}, Color{}.Fade(0.8f));
  painter.Pop();
  for (const float y : {band.Y, band.Bottom() - 4}) painter.Fill({band.X, y, band.W, 4}, Color::Hex(0xFFC23A));
  for (std::size_t i = 0; i < _letters.size(); ++i) {
    const float landing = Part(_age, OpenSeconds + LetterSeconds * float(i), LandSeconds);
    if (landing <= 0) continue;
    const float size = 2.4f - 1.4f * At(Ease::OutCubic, landing);
    const Point box = _letters[i].Picture->Facts.Size;
    painter.Push(Matrix::Move(_letters[i].X, 0) * Matrix::Scale(size, size), landing);
    painter.Draw(*_letters[i].Picture, {-box.X / 2, -box.Y / 2, box.X, box.Y});
    painter.Pop();
  }
  _sparks.Draw(painter);
  painter.Pop();
}
