#include "game/battle/staging/staging_view.h"

#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "engine/base/random.h"
#include "engine/draw/painter.h"
#include "engine/draw/text_style.h"
#include "engine/scene/app.h"
#include "game/art/palette.h"
#include "game/assets/sound_manager.h"
#include "game/core/display_texts.h"

namespace {

constexpr float MeX = 390, FoeX = 940, DollSize = 1.15f;
constexpr float HomeSteps = 8, SkillHomeSteps = 3, StillSteps = 6;  // at the end; after the last hit
constexpr Color White = Color::Hex(0xFFFFFF), Night = Color::Hex(0x05060F);

// Somebody larger stands nearer.
float Nearness(float size) { return 24 + (size - 1.1f) * 130; }

// How large a doll will be shown, so that it is drawn finely enough once.
float Largest(const StagedMove& move, StageWord who) {
  float largest = DollSize;
  for (const StageCue& cue : move.Cues)
    if (cue.Word == who && cue.Size) largest = std::max(largest, cue.Size->Is);
  return std::min(largest, 2.2f);
}

// `shuffle 18 40 62`: what happens in the beats that begin there, each as long as the first, changes places.
std::vector<StageCue> Shuffled(const StagedMove& move) {
  std::vector<StageCue> cues = move.Cues;
  const auto shuffle = std::ranges::find(move.Cues, StageWord::Shuffle, &StageCue::Word);
  if (shuffle == move.Cues.end() || shuffle->Numbers.size() < 2) return cues;
  std::vector<int> beats, order;
  for (const StageValue& beat : shuffle->Numbers) beats.push_back(int(beat.Is));
  order = beats;
  for (std::size_t i = order.size() - 1; i > 0; --i) std::swap(order[i], order[std::size_t(RandomInt(0, int(i)))]);
  const int length = beats[1] - beats[0];
  for (StageCue& cue : cues) {
    if (cue.OfHit) continue;
    const auto beat = std::ranges::find_if(beats, [&](int from) { return cue.At >= from && cue.At < from + length; });
    if (beat != beats.end()) cue.At += order[std::size_t(beat - beats.begin())] - *beat;
  }
  std::ranges::stable_sort(cues, {}, &StageCue::At);
  return cues;
}

}  // namespace

std::string SkyOf(const StageCue& cue) {
  constexpr std::string_view places[] = {"hills", "town", "shrine", "grove", "cliffs", "ruins"};
  std::string hour = "night", place = "hills";
  for (const std::string& name : cue.Names) {
    const bool isPlace = std::ranges::count(places, name) > 0;
    if (isPlace) place = name;
    if (!isPlace && name != "moon" && name != "none") hour = name;
  }
  return Format("scene/{0}/{1}/{2}/50/50", hour, place, int(cue.Number(0, 1)));
}

void StagingView::Prepare(Scene scene) {
  _scene = std::move(scene);
  const StagedMove& move = *_scene.Move;
  _step = -CutInSteps - 1, _next = _nextHit = 0;
  _cues = Shuffled(move);
  _shades.clear(), _words.clear(), _notes.clear(), _effects.Clear(), _nextShade = 0;
  _damage = _hits = 0, _hasNumbers = true, _isHushed = false;
  _light = 100, _turn = 0, _held = _flash = _black = 0, _lamps = 1, _beam = Beam::None, _sheet.clear(), _floor.clear();
  _middle = 0;
  _me.Y = _foe.Y = 0, _me.Turn = _foe.Turn = 0;
  if (_scene.Fight) {
    JoinFight();
  } else {
    _me.Load(_scene.Me.Appearance, Largest(move, StageWord::Me), "wait");
    _foe.Load(_scene.Foe.Appearance, Largest(move, StageWord::Foe), "wait");
    _me.X = MeX, _foe.X = FoeX, _me.Size = _foe.Size = DollSize;
  }
  _effects.Prepare(_scene.Me.Attribute);
  _props = {};
  _props.Prepare(move, MarksNow());
  _pictures.clear();
  for (const StageCue& cue : move.Cues)
    if (cue.Word == StageWord::Shades)
      for (const std::string& name : cue.Names)
        if (HasPose(name)) Load(Format("shade/{0}/{1}", _scene.Me.Appearance, name));
  if (!_scene.Fight) SetStage();
}

void StagingView::Load(const std::string& address, float sharpness) {
  PicturePtr& picture = _pictures[address];
  picture = App::Get<Pictures>().Load(address);
  if (picture && sharpness != 1) picture = App::Get<Pictures>().Load(address, picture->Facts.Size * sharpness);
}

// What a scene needs that has the whole picture for itself.
void StagingView::SetStage() {
  const StagedMove& move = *_scene.Move;
  const Point room{Box().W > 0 ? Box().W : 1334, Box().H > 0 ? Box().H : 750};
  _camera = {}, _shot = {.X = 0, .Zoom = 1};
  _camera.Hold(_shot);
  _sky = _scene.Background;
  _stages.clear();  // each holds a landscape; those of the overdrives before are not wanted again soon
  _stages[_sky].Load(_sky, room);
  Load("arena/beam"), Load("effect/shadow"), Load("stage/strip");
  Load(Format("stage/call/{0}", _scene.Me.Attribute), 0.5f);
  Load(Format("stage/crest/{0}", _scene.Me.Appearance), 0.5f);
  for (const StageCue& cue : move.Cues) {
    if (cue.Word == StageWord::Sky && !cue.Has("none") && !cue.Has("home")) _stages[SkyOf(cue)].Load(SkyOf(cue), room);
    if (cue.Word == StageWord::Sheet && !cue.Has("none")) Load("stage/ground/" + cue.Names[0], 0.5f);
    if (cue.Word == StageWord::Floor && cue.Has("sea")) Load("stage/swell/0", 0.7f), Load("stage/swell/1", 0.7f);
    if (cue.Word == StageWord::Floor && cue.Has("drum")) Load("stage/drumhead/0", 0.7f);
    if (cue.Word == StageWord::Floor && cue.Has("roof")) Load("stage/roof/0", 0.7f);
    if (cue.Word == StageWord::Call) {
      Load(Format("stage/portrait/{0}/{1}", cue.Names.size() > 1 ? cue.Names[1] : "cool", _scene.Me.Appearance));
      if (!cue.Has("nothing")) Load(Format("stage/{0}/0", cue.Names[0]));
    }
  }
  _title.clear();
  for (std::size_t i = 0; i < move.Name.size();) {
    std::size_t end = i + 1;
    while (end < move.Name.size() && (static_cast<unsigned char>(move.Name[end]) & 0xC0) == 0x80) ++end;
    const std::string letter = move.Name.substr(i, end - i);
    _title.push_back(letter == "　" ? PaperWord() : PaperWord(letter, "red"));
    i = end;
  }
}

Marks StagingView::MarksNow() const {
  const auto marks = [&](const StagedDoll& doll) -> Marks::Who {
    const Point down{0, _scene.Fight ? 0 : -Nearness(doll.Size.At(_step))};
    return {doll.Feet(_step) + down, doll.Chest(_step) + down, doll.Hand(_step) + down, doll.Appearance()};
  };
  return {marks(_me), marks(_foe)};
}

// ---- Time

void StagingView::Play(float step) {
  if (!_scene.Move) return;
  const float before = std::exchange(_step, step);
  while (_next < _cues.size() && float(_cues[_next].At) <= step) Take(_cues[_next++]);
  while (_nextHit < _scene.Move->Hits.size() && float(_scene.Move->Hits[_nextHit]) <= step) Hit(_nextHit++);
  std::erase_if(_notes, [&](const Note& note) {
    if (note.At <= step) App::Get<SoundManager>().PlayNote(note.Instrument, note.Name);
    return note.At <= step;
  });
  if (before < 0 && step >= 0 && _scene.Move->Cues.front().Word == StageWord::Call && !_scene.IsSilent)
    App::Get<SoundManager>().PlayOverdriveSe(_scene.Move->Attack);
  const float home = float(_scene.Move->Length) - (_scene.Fight ? SkillHomeSteps : HomeSteps);
  if (before < home && step >= home) _scene.Fight ? ReturnToFight() : GoHome();
  Advance(std::clamp(step - before, 0.0f, 3.0f) / 30);
}

void StagingView::Advance(float seconds) {
  const float steps = seconds * 30;
  _flash = std::max(0.0f, _flash - steps), _black = std::max(0.0f, _black - steps);
  if (_scene.Fight) return _effects.Advance(seconds);
  _camera.Follow(-3, 3, seconds);
  ArenaStage& stage = _stages[_sky];
  stage.Dim(1 - std::min(1.0f, Light() / 100) * _lamps);
  if (_held > 0) {
    _held -= steps;
    return;  // nothing else moves
  }
  stage.Advance(seconds);
  _me.Advance(seconds), _foe.Advance(seconds), _effects.Advance(seconds);
}

// All returns to what the fight has.
void StagingView::GoHome() {
  const auto home = [&](StagedDoll& doll, const Actor& actor) {
    if (actor.HomeX > 0) doll.Go({_scene.FromRight ? 1334 - actor.HomeX : actor.HomeX, 0}, DollSize, _step, HomeSteps);
  };
  home(_me, _scene.Me), home(_foe, _scene.Foe);
  _sky = _scene.Background, _sheet.clear(), _floor.clear();
  _props.Leave(_step);
  Stage().HasCrowd(true);
  _light.Go(100, _step, HomeSteps);
  _lamps = 1;
  _shot = {.X = 0, .Zoom = 1};
  _camera.Hold(_shot, HomeSteps);
  _beam = Beam::None;
}

void StagingView::Hit(std::size_t index) {
  if (_scene.Fight) return;  // it shows its blows itself
  const bool isLast = index + 1 == _scene.Move->Hits.size();
  if (isLast) _held = std::max(_held, StillSteps);
  if (!_hasNumbers) return;
  const Point chest = OnStage(MarksNow().Foe.Chest);
  _effects.PlayFlash(chest, ToneOf(_scene.Me.Attribute).Light, isLast ? 420 : 240, isLast ? 14 : 7);
  _camera.Shake(isLast ? 12 : 5, isLast ? 8 : 3);
  _stages[_sky].Shock(chest.X / 100, isLast ? 30 : 8);
}

// For a small number: faces stay free.
Point StagingView::FreePlace() const {
  constexpr Point places[] = {{330, 110}, {1010, 110}, {1110, 560}, {230, 580},
                              {667, 90},  {1170, 330}, {160, 330},  {667, 640}};
  const auto headOf = [&](const StagedDoll& doll) {
    const Point at = doll.Feet(_step);
    const float size = doll.Size.At(_step);
    return Point{667 + (at.X - 667) * Facing(), 608 + Nearness(size) - at.Y - 230 * size};
  };
  for (std::size_t i = 0; i < std::size(places); ++i) {
    const Point place = places[(std::size_t(_hits) + i) % std::size(places)];
    const auto hides = [&](const StagedDoll& doll) {
      const Point away = place - headOf(doll);
      return doll.IsShown() && std::hypot(away.X * 0.8f, away.Y) < 130 * doll.Size.At(_step);
    };
    if (!hides(_me) && !hides(_foe)) return place;
  }
  return places[0];
}

void StagingView::Strike(int damage) {
  if (!_scene.Move || damage <= 0) return;
  _damage += damage, ++_hits;
  const bool isLast = _step + 2 >= float(_scene.Move->Hits.back());
  if (isLast)
    _words.push_back({.Letters = PaperWord(ToCurrencyString(_damage), "number"),
                      .At = {_scene.FromRight ? 904.0f : 430.0f, 112},
                      .Size = 130,
                      .Since = _step + StillSteps});
  else if (_hasNumbers)
    _words.push_back({.Letters = PaperWord(ToCurrencyString(damage), "number"),
                      .At = FreePlace(),
                      .Size = 66,
                      .Since = _step,
                      .Until = _step + 20});
}

// ---- Drawing

Color StagingView::LightOn(const StagedDoll& doll) const {
  const bool isLit = (_beam == Beam::Me && &doll == &_me) || (_beam == Beam::Foe && &doll == &_foe);
  return isLit ? White : Mix(White, Night, std::clamp((45 - Light()) / 45, 0.0f, 1.0f) * 0.8f);
}

void StagingView::DrawCall(Painter& painter) {
  const float share = std::clamp((_step + CutInSteps) / CutInSteps, 0.0f, 1.0f), steps = share * CutInSteps;
  const Rect all{0, 0, Box().W, Box().H};
  const auto picture = [&](const std::string& address) { return _pictures[address]; };
  painter.Push(Matrix::Move(_scene.FromRight ? Box().W / 2 + 667 : Box().W / 2 - 667, 0) * Matrix::Scale(Facing(), 1));
  if (const PicturePtr call = picture(Format("stage/call/{0}", _scene.Me.Attribute)))
    painter.Draw(*call, {_scene.FromRight ? 667 - Box().W / 2 : 667 - Box().W / 2, 0, Box().W, Box().H});
  if (const PicturePtr crest = picture(Format("stage/crest/{0}", _scene.Me.Appearance))) {
    painter.Push(Matrix::Move(430, 340) * Matrix::Turn(10 + 20 * share), 0.3f);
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
    painter.Push(Matrix::Move(430 - 240 * come, 400) * Matrix::Scale(grown, grown) * Matrix::Move(-430, -400));
    painter.Draw(*who, {0, 0, 900, 750});
    painter.Pop();
  }
  const float fall = -760 * std::pow(std::max(0.0f, 1 - steps / 5), 2.0f);
  painter.Push(Matrix::Move(828, fall));
  if (const PicturePtr strip = picture("stage/strip")) painter.Draw(*strip, {0, 0, 370, 750});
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
                    375 + gap * (float(i) - float(_title.size() - 1) / 2)},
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

// In place of the boards. The sea runs to and fro in two rows, one before everybody.
void StagingView::DrawFloor(Painter& painter, bool near) {
  const Color light = Mix(White, Night, 0.75f * (1 - std::clamp(Light() / 60, 0.0f, 1.0f)));
  const auto draw = [&](const char* address, Point middle, float width, float height) {
    if (const PicturePtr& picture = _pictures[address])
      painter.Draw(*picture, {middle.X - width / 2, middle.Y - height / 2, width, height}, light);
  };
  if (_floor == "sea") {
    const float way = 40 * std::sin(_step * 0.09f + (near ? 2 : 0)), rise = 8 * std::sin(_step * 0.17f);
    draw(near ? "stage/swell/1" : "stage/swell/0", {way, (near ? 250.0f : 70.0f) + rise}, 1900, 420);
  }
  if (near) return;
  if (_floor == "drum") draw("stage/drumhead/0", {0, 30}, 1560, 440);
  if (_floor == "roof") draw("stage/roof/0", {0, 90}, 1900, 340);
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
  const float grown = std::max(1.0f, Box().W / 1334);
  painter.Push(Matrix::Move(Box().W / 2, Box().H / 2) * Matrix::Scale(grown, grown));
  _props.Draw(painter, place, _step, marks, Facing(), {});
  painter.Pop();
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
    painter.Push(Matrix::Move(words.At.X, words.At.Y - (words.IsSlip ? box.Y / 2 : 0)) * Matrix::Turn(swing) *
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
