// How a staged scene looks at its step.
#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "engine/draw/painter.h"
#include "engine/scene/app.h"
#include "game/art/palette.h"
#include "game/battle/show/staging/staging_view.h"

namespace {
constexpr Color White = Color::Hex(0xFFFFFF), Night = Color::Hex(0x05060F);
}

Color StagingView::LightOn(const StagedDoll& doll) const {
  const bool isLit = (_beam == Beam::Me && &doll == &_me) || (_beam == Beam::Foe && &doll == &_foe);
  return isLit ? White : Mix(White, Night, std::clamp((45 - Light()) / 45, 0.0f, 1.0f) * 0.8f);
}

void StagingView::DrawCall(Painter& painter) {
  const float share = std::clamp((_step + CutInSteps) / CutInSteps, 0.0f, 1.0f), steps = share * CutInSteps;
  const Rect all{0, 0, Box().W, Box().H};
  const float low = Box().H - 750;  // in a high window all of it stands on the lower edge
  const auto picture = [&](const std::string& address) { return _pictures[address]; };
  painter.Push(Matrix::Move(_scene.FromRight ? Box().W / 2 + 667 : Box().W / 2 - 667, 0) * Matrix::Scale(Facing(), 1));
  if (const PicturePtr call = picture(Format("stage/call/{0}", _scene.Me.Attribute)))
    painter.Draw(*call, {667 - Box().W / 2, 0, Box().W, Box().H});
  if (const PicturePtr crest = picture(Format("stage/crest/{0}", _scene.Me.Appearance))) {
    painter.Push(Matrix::Move(430, 340 + low) * Matrix::Turn(10 + 20 * share), 0.3f);
    painter.Draw(*crest, {-380, -380, 760, 760});
    painter.Pop();
  }
  const auto call = std::ranges::find(_scene.Move->Cues, StageWord::Call, &StageCue::Word);
  if (call != _scene.Move->Cues.end() && !call->Has("nothing")) {
    if (const PicturePtr piece = picture(Format("stage/{0}/0", call->Names[0]))) {
      for (int i = 0; i < 9; ++i) {
        const float x = 60 + 152 * float(i), y = 90 + 70 * std::pow(std::sin(float(i) * 1.3f), 2.0f),
                    size = 72 / piece->Facts.Size.Y;
        painter.Fill({x - 1, 0, 2.5f, y - 24}, Color::Hex(0xFFE9A0, 0.8f));
        painter.Push(Matrix::Move(x, y) * Matrix::Turn(16 * std::sin(float(i) * 2.3f + steps * 0.3f)) *
                     Matrix::Scale(size * Facing(), size));
        const Point box = piece->Facts.Size;
        painter.Draw(*piece, {-box.X / 2, -box.Y / 2, box.X, box.Y});
        painter.Pop();
      }
    }
  }
  const std::string face = call != _scene.Move->Cues.end() && call->Names.size() > 1 ? call->Names[1] : "cool";
  if (const PicturePtr who = picture(Format("stage/portrait/{0}/{1}", face, _scene.Me.Appearance))) {
    const float grown = 1 + 0.06f * share, come = std::pow(std::max(0.0f, 1 - steps / 4), 2.0f);
    painter.Push(Matrix::Move(430 - 240 * come, 400 + low) * Matrix::Scale(grown, grown) * Matrix::Move(-430, -400));
    painter.Draw(*who, {0, 0, 900, 750});
    painter.Pop();
  }
  const float fall = -(Box().H + 10) * std::pow(std::max(0.0f, 1 - steps / 5), 2.0f);
  painter.Push(Matrix::Move(828, fall));
  if (const PicturePtr strip = picture("stage/strip")) painter.Draw(*strip, {0, 0, 370, Box().H});
  painter.Pop();
  painter.Pop();
  const float middle = _scene.FromRight ? Box().W / 2 + 667 - 1015 : Box().W / 2 - 667 + 1015;
  const float gap = std::min(136.0f, 680 / float(std::max<std::size_t>(1, _title.size())));
  for (std::size_t i = 0; i < _title.size(); ++i) {
    const float age = steps - 4 - 2 * float(i) * std::min(1.0f, 6 / float(_title.size()));
    if (age <= 0) continue;
    const float pop = 1 + 1.2f * std::pow(std::max(0.0f, 1 - age / 3), 2.0f);
    _title[i].Draw(painter,
                   {middle + 6 * (float(_title.size()) / 2 - float(i)) * Facing(),
                    Box().H / 2 + gap * (float(i) - float(_title.size() - 1) / 2)},
                   gap * pop, 3);
  }
  if (steps < 2) painter.Fill(all, Night.Fade(1 - steps / 2));
  if (steps > CutInSteps - 2 && !HasFewEffects()) painter.Fill(all, White.Fade(0.7f * (steps - CutInSteps + 2) / 2));
}

void StagingView::DrawBackdrop(Painter& painter) {
  const Point room{Box().W, Box().H};
  const PicturePtr sheet = _sheet.empty() ? nullptr : _pictures["stage/ground/" + _sheet];
  if (sheet) {
    painter.Draw(*sheet, {0, 0, room.X, room.Y});
    painter.Push(_camera.ToScreen(room));
    _effects.Draw(painter, EffectPlace::Backdrop);
    painter.Pop();
  } else {
    _stages[_sky].Draw(painter, _camera, room, _effects);
  }
  if (Light() < 40) painter.Fill({0, 0, room.X, room.Y}, Night.Fade(0.94f * (1 - std::max(0.0f, Light()) / 40)));
}

// Drawn in place of the boards. The sea moves in two rows, one in front of the dolls.
void StagingView::DrawFloor(Painter& painter, bool near) {
  const Color light = Mix(White, Night, 0.75f * (1 - std::clamp(Light() / 60, 0.0f, 1.0f)));
  const auto draw = [&](const char* address, Point middle, float width, float height) {
    if (const PicturePtr& picture = _pictures[address])
      painter.Draw(*picture, {middle.X - width / 2, middle.Y - height / 2, width, height}, light);
  };
  const float width = 1900 * std::max(1.0f, Box().W / 1600);  // it reaches both edges
  if (_floor == "sea") {
    const float way = 40 * std::sin(_step * 0.09f + (near ? 2 : 0)), rise = 8 * std::sin(_step * 0.17f);
    draw(near ? "stage/swell/1" : "stage/swell/0", {way, (near ? 250.0f : 70.0f) + rise}, width, 420);
    if (const PicturePtr& deep = _pictures["stage/swell/1"]; near && deep)  // down to the edge of a high window
      painter.DrawPart(*deep, {0, 0.95f, 1, 0.04f}, {way - width / 2, 455 + rise, width, Box().H}, light);
  }
  if (near) return;
  if (_floor == "drum") draw("stage/drumhead/0", {0, 30}, 1560, 440);
  if (_floor == "roof") draw("stage/roof/0", {0, 90}, width, 340);
}

void StagingView::DrawDoll(Painter& painter, const StagedDoll& doll, float facing, int attribute) {
  if (!doll.IsShown()) return;
  const float size = doll.Size.At(_step), lift = doll.Y.At(_step);
  const Point feet = OnStage({doll.X.At(_step), lift - Nearness(size)});
  if (const PicturePtr shadow = _pictures["effect/shadow"]; shadow && lift > -20 && _sheet != "stars") {
    const float k = size * std::max(0.3f, 1 - lift / 900);
    painter.Draw(*shadow, {feet.X - 92 * k, Nearness(size) - 14 * k, 184 * k, 28 * k},
                 White.Fade(std::max(0.2f, 1 - lift / 600)));
  }
  painter.Push(Matrix::Move(feet.X, feet.Y));
  const std::optional<Color> rim =
      attribute > 0 && Light() < 100 && LightOn(doll) == White ? std::optional(ToneOf(attribute).Light) : std::nullopt;
  doll.Draw(painter, _step, facing * Facing(), LightOn(doll), rim);
  painter.Pop();
}

// Flat copies of the attacker, with a margin that glows in its colour.
void StagingView::DrawShades(Painter& painter, bool near) {
  const AttributeTone& tone = ToneOf(_scene.Me.Attribute);
  for (const Shade& shade : _shades) {
    const float size = shade.Size.At(_step), x = shade.X.At(_step);
    if (_step >= shade.Gone || (size > 1.25f) != near) continue;
    const PicturePtr picture = _pictures[Format("shade/{0}/{1}", _scene.Me.Appearance, shade.Pose)];
    if (!picture) continue;
    const Point feet = OnStage({x, shade.Y.At(_step) - Nearness(size)}), box = picture->Facts.Size;
    const float facing = (x < _foe.X.At(_step) ? 1.0f : -1.0f) * Facing();
    const auto draw = [&](Color color, float grown) {
      painter.Push(Matrix::Move(feet.X, feet.Y) * Matrix::Scale(facing * size * grown, size * grown));
      painter.Draw(*picture, {-320, -440 - (grown - 1) * 60, box.X, box.Y}, color);
      painter.Pop();
    };
    draw(tone.Light, 1.035f);
    draw(shade.Strikes ? tone.Main : Mix(tone.Ground, Ink, 0.5f), 1);
    if (shade.Strikes) continue;
    painter.PushLight();  // eyes
    for (const float eye : {-14.0f, 18.0f}) {
      const float ex = feet.X + facing * (74 + eye) * size, ey = feet.Y - 188 * size;
      if (const PicturePtr glow = _effects.Load("effect/glow"))
        painter.Draw(*glow, {ex - 20 * size, ey - 20 * size, 40 * size, 40 * size}, tone.Light);
    }
    painter.Pop();
  }
}

void StagingView::DrawFilling(Painter& painter, PropPlace place, const Marks& marks) {
  painter.Push(Matrix::Move(Box().W / 2, Box().H / 2) * Matrix::Scale(Box().W / 1334, Box().H / 750));
  _props.Draw(painter, place, _step, marks, Facing(), {});
  painter.Pop();
}

// The place for words in a fight: beside the speaker's head, which moves with the doll and the camera.
Point StagingView::BesideHead() const {
  const int side = _scene.FromRight ? 1 : 0;
  const BattleFighter& me = _scene.Fight->Fighter(side);
  const Point head = _scene.Fight->Feet(side) + Point{150 * me.Facing(), -250} * me.Size;
  const Point seen = _scene.Fight->Camera().ToScreen({Box().W, Box().H})(head);
  return {std::clamp(seen.X, 180.0f, Box().W - 180) - (Box().W / 2 - 667), std::max(seen.Y, 70.0f)};
}

void StagingView::DrawWords(Painter& painter) {
  painter.Push(Matrix::Move(Box().W / 2 - 667, 0));
  for (const Words& words : _words) {
    const float age = _step - words.Since, left = words.Until - _step;
    if (age < 0 || left <= 0) continue;
    const float pop = 1 + (words.IsSlip ? 0.15f : 0.9f) * std::pow(std::max(0.0f, 1 - age / 3), 2.0f),
                alpha = std::min(1.0f, left / 4);
    if (words.Letters.Letters() > 0) {
      painter.Push({}, alpha);
      words.Letters.Draw(painter, words.At, words.Size * pop, -5);
      painter.Pop();
      continue;
    }
    if (!words.Picture) continue;
    const Point box = words.Picture->Facts.Size;
    const float swing = words.IsSlip ? 10 * std::exp(-age * 0.12f) * std::cos(age * 0.5f) : 0;
    const Point at = _scene.Fight && !words.IsSlip ? BesideHead() : words.At;
    painter.Push(Matrix::Move(at.X, at.Y - (words.IsSlip ? box.Y / 2 : 0)) * Matrix::Turn(swing) *
                     Matrix::Scale(words.Size, words.Size),
                 alpha * std::min(1.0f, (age + 1) / 2));
    if (words.IsSlip) painter.Fill({-1, -60, 2.4f, 64}, Ink);
    painter.Draw(*words.Picture, {-box.X / 2, words.IsSlip ? 0 : -box.Y / 2, box.X, box.Y});
    painter.Pop();
  }
  painter.Pop();
}

void StagingView::Draw(Painter& painter) {
  if (!_scene.Move) return;
  if (_scene.Fight) return DrawWords(painter);
  if (_step < 0) return DrawCall(painter);
  const Point room{Box().W, Box().H};
  const Rect all{0, 0, room.X, room.Y};
  const Marks marks = MarksNow();
  const float turned = std::cos(_turn.At(_step) * 3.14159f / 180);
  if (std::abs(turned) < 1) painter.Fill(all, Night);
  painter.Push(Matrix::Move(room.X / 2, 0) * Matrix::Scale(std::max(0.02f, std::abs(turned)), 1) *
               Matrix::Move(-room.X / 2, 0));
  DrawBackdrop(painter);
  DrawFilling(painter, PropPlace::Back, marks);
  painter.Push(_camera.ToScreen(room));
  if (const PicturePtr beam = _pictures["arena/beam"]; beam && _beam != Beam::None) {
    const Marks::Who& who = _beam == Beam::Me ? marks.Me : marks.Foe;
    const float x = OnStage(who.Feet).X;
    painter.PushLight();
    painter.Draw(*beam, {x - 190, -640, 380, 690}, ToneOf(_scene.Me.Attribute).Light);
    painter.Pop();
  }
  DrawFloor(painter, false);
  _props.Draw(painter, PropPlace::Behind, _step, marks, Facing(), {});
  _effects.Draw(painter, EffectPlace::Behind);
  DrawShades(painter, false);
  const bool meFirst = _me.IsBehind() || _me.Size.At(_step) < _foe.Size.At(_step);
  if (meFirst) DrawDoll(painter, _me, 1, _scene.Me.Attribute);
  DrawDoll(painter, _foe, -1, 0);
  if (!meFirst) DrawDoll(painter, _me, 1, _scene.Me.Attribute);
  DrawShades(painter, true);
  _props.Draw(painter, PropPlace::Front, _step, marks, Facing(), {});
  DrawFloor(painter, true);
  _effects.Draw(painter, EffectPlace::Front);
  painter.Pop();
  DrawFilling(painter, PropPlace::Over, marks);
  painter.Pop();
  if (_black > 0) painter.Fill(all, Night.Fade(std::min(1.0f, _black)));
  DrawWords(painter);
  if (_flash > 0) painter.Fill(all, White.Fade(std::min(0.85f, _flash / 2)));
}
