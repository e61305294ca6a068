// Applies the cues of a staged scene.
#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "engine/draw/text_style.h"
#include "engine/scene/app.h"
#include "game/art/palette.h"
#include "game/assets/sound_manager.h"
#include "game/battle/show/staging/staging_view.h"

namespace {

// The place of a slip if its cue has none.
constexpr Point SlipPlace{1216, 190};

int ColorNamed(const StageCue& cue, int attribute) { return cue.Has("gold") ? 20 : cue.Has("white") ? 60 : attribute; }

}  // namespace

void StagingView::Take(const StageCue& cue) {
  const float steps = float(cue.In.value_or(3));
  switch (cue.Word) {
    case StageWord::Me:
      _me.Take(cue, _step);
      if (cue.Has("foe")) _me.X.Go(_foe.X.At(_step) - 150, _step, steps);
      return;
    case StageWord::Foe:
      return _foe.Take(cue, _step);
    case StageWord::Shades:
      return TakeShades(cue);
    case StageWord::Put:
      return Put(cue);
    case StageWord::Show:
      return ShowEffect(cue);
    case StageWord::Camera:
      return TakeCamera(cue);
    case StageWord::Shake:
      return Camera().Shake(cue.Number(0, 8), cue.Number(1, 4));
    case StageWord::Light:
      return _light.Go(
          std::clamp(cue.Numbers[0].Is < 0 ? _light.To + cue.Numbers[0].Is : cue.Numbers[0].After(_light.To), 0.0f,
                     100.0f),
          _step, steps);
    case StageWord::Beam:
      _beam = cue.Has("me") ? Beam::Me : cue.Has("foe") ? Beam::Foe : Beam::None;
      return;
    case StageWord::Lamps:
      return TakeLamps(cue);
    case StageWord::Sky:
      return TakeSky(cue);
    case StageWord::Sheet:
      _sheet = cue.Has("none") ? "" : cue.Names[0];
      return;
    case StageWord::Floor:
      _floor = cue.Has("wood") ? "" : cue.Names[0];
      return;
    case StageWord::Crowd:
      return TakeCrowd(cue);
    case StageWord::Sound:
      return PlaySound(cue);
    case StageWord::Hush:
      return Hush(true);
    case StageWord::Music:
      return Hush(false);
    case StageWord::Voice:
    case StageWord::Call:
      if (!_scene.IsSilent) App::Get<SoundManager>().PlayBattleVoice(VoiceType::BATTLE_CUTIN, _scene.Move->Attack);
      return;
    case StageWord::Slip:
    case StageWord::Say:
    case StageWord::Shout:
      return Say(cue);
    case StageWord::Hold:
      _held = cue.Number(0, 4);
      return;
    case StageWord::Flash:
      _flash = HasFewEffects() ? 0 : cue.Number(0, 2);
      return;
    case StageWord::Black:
      _black = cue.Number(0, 4);
      return;
    case StageWord::Numbers:
      _hasNumbers = !cue.Has("off");
      if (cue.X && cue.Y) _sumPlace = {cue.X->Is, 640 - cue.Y->Is};
      return;
    case StageWord::Shuffle:  // Prepare has already done it
      return;
  }
}

// A firework may bear the player's name.
void StagingView::Put(StageCue cue) {
  if (cue.Names.size() > 1 && cue.Names[1] == "{player}")
    cue.Names[1] = _scene.Player.empty() ? "星影祭" : _scene.Player;
  _props.Take(cue, _step, MarksNow());
}

void StagingView::TakeLamps(const StageCue& cue) {
  if (!cue.Numbers.empty()) _lamps = std::clamp(_lamps + cue.Numbers[0].Is / 7, 0.0f, 1.0f);
  if (cue.Has("off")) _lamps = 0.15f;
  if (cue.Has("on")) _lamps = 1;
  if (cue.Has("gold")) Stage().Burn(20);
  if (cue.Has("violet")) Stage().Burn(40);
}

void StagingView::TakeCrowd(const StageCue& cue) {
  Stage().HasCrowd(!cue.Has("none"));
  if (cue.Has("still")) Stage().Still();
  if (cue.Has("hop")) Stage().Cheer(1);
  if (cue.Has("sway")) Stage().Cheer(0.3f);
}

void StagingView::Hush(bool on) {
  if (_scene.IsSilent) return;
  _isHushed = on;
  on ? App::Get<SoundManager>().PauseBgm() : App::Get<SoundManager>().ResumeBgm();
}

// Places copies of the attacker in a ring around the stage, the nearest one in front of the dolls.
void StagingView::TakeShades(const StageCue& cue) {
  if (cue.Has("away")) {
    for (Shade& shade : _shades) shade.Gone = _step;
    return;
  }
  std::string pose;
  for (const std::string& name : cue.Names)
    if (HasPose(name)) pose = name;
  if (cue.Has("next") && !_shades.empty()) {
    // The next copy dashes through the opponent and stops on the other side.
    Shade& shade = _shades[_nextShade++ % _shades.size()];
    const float far = _foe.X.At(_step) + (shade.X.At(_step) < _foe.X.At(_step) ? 420.0f : -420.0f);
    if (!pose.empty()) shade.Pose = pose;
    shade.Strikes = true;
    shade.X.Go(far, _step, 5), shade.Y.Go(shade.Y.To + 60, _step, 5), shade.Size.Go(1.05f, _step, 5);
    return;
  }
  constexpr struct {
    float X, Size;
  } ring[] = {{86, 1.02f}, {982, 0.8f}, {226, 0.9f},  {1230, 1.34f},
              {372, 0.8f}, {850, 0.7f}, {1110, 0.9f}, {530, 0.7f}};
  const int count = int(cue.Number(0, 8));
  for (int i = 0; i < count; ++i) {
    const auto& place = ring[std::size_t(i) % std::size(ring)];
    Shade shade{.Pose = pose, .X = place.X, .Y = 0, .Size = place.Size};
    if (cue.Has("row")) shade.X = -60 - 170 * float(i), shade.Size = 1;
    _shades.push_back(shade);
  }
}

void StagingView::TakeCamera(const StageCue& cue) {
  const float steps = float(cue.In.value_or(cue.OfHit ? 1 : 3));
  if (cue.Turn) _turn.Go(cue.Turn->Is, _step, steps);
  if (cue.X) _shot.X = (cue.X->Is - 667) / 100 * Facing();
  if (cue.Zoom) _shot.Zoom = cue.Zoom->After(*_shot.Zoom);
  if (cue.Tilt) _shot.Tilt = cue.Tilt->Adds ? _shot.Tilt + cue.Tilt->Is * Facing() : cue.Tilt->Is * Facing();
  if (_scene.Fight) return Camera().Lean(_shot.Tilt, steps);
  if (cue.X || cue.Zoom || cue.Tilt) _camera.Hold(_shot, steps);
}

void StagingView::TakeSky(const StageCue& cue) {
  if (cue.Has("none")) {
    _sheet = "night";
    return;
  }
  _sky = cue.Has("home") ? _scene.Background : SkyOf(cue);
}

void StagingView::ShowEffect(const StageCue& cue) {
  const Marks marks = MarksNow();
  const Marks::Who& who = cue.Has("me") ? marks.Me : marks.Foe;
  const Point chest = OnStage(cue.X ? Point{cue.X->Is, cue.Y ? cue.Y->Is : 230} : who.Chest), feet = OnStage(who.Feet);
  const int attribute = ColorNamed(cue, _scene.Me.Attribute);
  const std::string& what = cue.Names[0];
  if (what == "star") return _effects.PlayStar(chest, cue.Number(0, 1), attribute);
  if (what == "tear") return _effects.PlayTear(chest, 1500, attribute, 30);
  if (what == "scraps") return _effects.PlayScraps(chest, int(cue.Number(0, 20)), attribute, 1.4f);
  if (what == "dust") return _effects.PlayDust(feet, 0, 9);
  if (what == "speed") return _effects.PlaySpeedLines(chest, attribute, 12, Box().W / Camera().Scale());
  if (what == "slash") return _effects.PlayStroke(EffectPlayer::Stroke::Sweep, chest, Facing(), attribute, 1.4f);
  if (what == "rings") {
    for (int i = 0; i < 3; ++i)
      _effects.PlayRing(feet, ToneOf(attribute).Light, 260 + 130 * float(i), 16, 3 * float(i));
    return;
  }
  if (what == "cut")
    return _effects.Play({.Picture = _effects.Load(Format("effect/cut/{0}", attribute)),
                          .At = chest,
                          .Life = Steps(24),
                          .From = 0.5f,
                          .To = 1.3f,
                          .Pops = Steps(2),
                          .Leaves = 0.4f,
                          .Turn = std::fmod(float(cue.At) * 47, 160.0f) - 80,
                          .Place = EffectPlace::Behind});
  for (int i = 0; i < 4; ++i)  // flames
    _effects.Play({.Picture = _effects.Load(Format("effect/flame/{0}/{1}", attribute, i), 0.5f),
                   .At = feet + Point{0, -190},
                   .Life = Steps(16),
                   .From = 0.3f,
                   .To = 1.5f,
                   .Pops = Steps(4),
                   .Leaves = 0.5f,
                   .Place = EffectPlace::Behind});
}

Rect StagingView::Words::Box() const {
  // Letters stand a little askew.
  const Point box = Picture ? Picture->Facts.Size * Size : Point{Letters.Width(Size) + 0.2f * Size, 1.35f * Size};
  return {At.X - box.X / 2, At.Y - box.Y / 2, box.X, box.Y};
}

bool StagingView::IsWritten(const Rect& place) const {
  return std::ranges::any_of(_words,
                             [&](const Words& words) { return words.Until > _step && words.Box().Touches(place); });
}

// No word lies on another: the new one ends those in its place. Only the sum of all damage stays, and what is said then
// stands below it.
void StagingView::Write(Words words) {
  for (Words& other : _words) {
    if (other.Until <= words.Since || !other.Box().Touches(words.Box())) continue;
    if (other.IsSum)
      words.At.Y = other.Box().Bottom() + words.Box().H / 2;
    else
      other.Until = words.Since;
  }
  _words.push_back(std::move(words));
}

void StagingView::Say(const StageCue& cue) {
  const std::string text = Replace(Replace(cue.Text, "{foe}", _scene.Foe.Name), "{player}", _scene.Player);
  auto& pictures = App::Get<Pictures>();
  if (cue.Word == StageWord::Shout) {
    Write({.Letters = PaperWord(text, "gold"),
           .At = {cue.X ? (_scene.FromRight ? 1334 - cue.X->Is : cue.X->Is) : 667, cue.Y ? 640 - cue.Y->Is : 190},
           .Size = cue.Size ? cue.Size->Is : 150,
           .Since = _step,
           .Until = _step + 16});
    return;
  }
  const bool isSlip = cue.Word == StageWord::Slip;
  if (text.empty()) {  // all of them go
    for (Words& words : _words)
      if (words.IsSlip == isSlip) words.Until = std::min(words.Until, _step + 4);
    return;
  }
  for (Words& words : _words)  // the next one takes its place
    if (words.Picture && words.IsSlip == isSlip && !words.IsPlaced)
      words.Until = std::min(words.Until, _step + (isSlip ? 0 : 1));
  Words words{.Since = _step, .IsSlip = isSlip, .IsPlaced = cue.X.has_value()};
  if (isSlip) {
    const bool dark = Light() < 40 || _lamps < 0.6f;
    words.Picture = pictures.Load(Format("stage/slip/{0}/{1}",
                                         text == "つぎ" || text == "売約済" ? "red"
                                         : dark                             ? "night"
                                                                            : "paper",
                                         text));
    words.At = SlipPlace;
    words.Size = cue.Size ? cue.Size->Is : 1;
  } else {
    words.Picture = pictures.Write(text, {.Size = cue.Size ? 34 + cue.Size->Is : 38,
                                          .Weight = 800,
                                          .Fill = {Color::Hex(0xFFF3D8)},
                                          .Outline = Ink,
                                          .OutlineWidth = 5});
    words.Until = _step + (cue.OfHit ? 12 : 30);
    const float size = _me.Size.To, x = _me.IsShown() ? _me.X.To + 130 * size : 667;  // where it goes
    words.At = {std::clamp(_scene.FromRight ? 1334 - x : x, 180.0f, 1150.0f),
                std::clamp(608 + (size - 1.1f) * 130 - 330 * size - _me.Y.To, 70.0f, 640.0f)};
  }
  if (cue.X) words.At.X = _scene.FromRight ? 1334 - cue.X->Is : cue.X->Is;
  if (cue.Y) words.At.Y = 640 - cue.Y->Is;
  Write(std::move(words));
}

// "taiko D2 G2 4": two notes, four steps apart. A word in capitals is a sound of the fight.
void StagingView::PlaySound(const StageCue& cue) {
  if (_scene.IsSilent) return;
  if (cue.Names[0] == "DOWN") return App::Get<SoundManager>().PlaySe(BattleSeType::DOWN);
  const float apart = cue.Number(0, 3);
  for (std::size_t i = 1; i < cue.Names.size(); ++i)
    _notes.push_back({_step + apart * float(i - 1), cue.Names[0], cue.Names[i]});
}
