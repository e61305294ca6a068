#include "game/battle/show/arena_stage.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/format.h"
#include "engine/draw/painter.h"
#include "engine/scene/app.h"
#include "game/art/palette.h"

namespace {

constexpr float FloorTop = -142, FloorDepth = 600;                      // stage units
constexpr float Smallest = 0.62f;                                       // of the stage, seen from farthest
constexpr float FarShare = 0.05f, NearShare = 0.22f, LampShare = 0.5f;  // how far each follows the camera
constexpr float Spare = 170, Above = 70;  // that the landscape is larger than the screen, on each side and above
constexpr float FarDown = 570, NearTop = 0.34f, FarPart = 0.76f;
constexpr float RopeY = 150, RopeSag = 22, RopeHalf = 807;
constexpr float CrowdWidth = 348, CrowdHeight = 150;
constexpr Color White = Color::Hex(0xFFFFFF), House = Color::Hex(0x2A2050), Unlit = Color::Hex(0x4A4470);

Color Times(Color a, Color b) {
  const auto channel = [](int x, int y) { return std::uint8_t(x * y / 255); };
  return {channel(a.R, b.R), channel(a.G, b.G), channel(a.B, b.B), 255};
}

bool HasLamps(Hour hour) { return hour != Hour::Day && hour != Hour::Snow && hour != Hour::Dawn; }

}  // namespace

void ArenaStage::Load(const std::string& background, Point room) {
  if (background == _background && room == _room) return;
  if (background != _background) _far = _near = {}, _floor = {};
  _background = background, _room = room;
  _look = LandscapeNamed(background);
  _width = 3400 + std::max(0.0f, room.X - 1334) / Smallest;
  _depth = FloorDepth + 1.4f * std::max(0.0f, room.Y - 750);
  auto& pictures = App::Get<Pictures>();
  LoadLandscape(false);
  if (_burns) LoadLandscape(true);
  _floor.Load(pictures.Load("arena/floor/" + background, Point{_width, _depth} * 0.6f));
  _rope = pictures.Load("arena/rope");
  _ink.Load(pictures.Load("arena/ink", room));
  for (std::size_t i = 0; i < _lamps.size(); ++i)
    _lamps[i] = pictures.Load(
        Format(HasLamps(_look.At) ? "arena/lamp/{0}" : "arena/pennant/{0}", HasLamps(_look.At) ? i % 2 : i));
  for (std::size_t i = 0; i < _crowd.size(); ++i) {
    const std::size_t piece = i % CrowdPieces, row = i / CrowdPieces % 2;
    _crowd[i] = pictures.Load(
        Format("arena/crowd/{0}/{1}/{2}{3}", int(_look.At), row, piece, i < CrowdPieces * 2 ? "" : "/up"));
  }
}

void ArenaStage::LoadLandscape(bool atNight) {
  auto& pictures = App::Get<Pictures>();
  const float width = _room.X + 2 * Spare, height = (FarDown + Above) / FarPart;
  const std::string name = (atNight ? "night/" : "") + _background;
  _far[atNight].Load(pictures.Load("arena/far/" + name, Point{width, FarDown + Above}));
  _near[atNight].Load(pictures.Load("arena/near/" + name, Point{width, height * (FarPart - NearTop)}));
}

void ArenaStage::Shock(float x, float degrees) {
  for (std::size_t i = 0; i < LampCount; ++i) {
    const float away = std::abs(LampAt(i).X - 667 - x * 100 * LampShare) / 500;
    const float side = Share(int(i), 42) < 0.3f ? -0.7f : 1;
    _swings[i].Speed += degrees * 9 * side * (0.5f + 0.8f * Share(int(i), 41)) / (1 + away);
  }
}

void ArenaStage::Cheer(float share) { _cheer = std::max(_cheer, share); }

void ArenaStage::Burn(int attribute) {
  _isBurning = attribute > 0;
  if (!_isBurning || std::exchange(_burns, attribute) == attribute) return;
  LoadLandscape(true);
  _burningLamp = App::Get<Pictures>().Load(Format("arena/lamp/{0}", attribute));
  for (std::size_t i = 0; i < _fire.size(); ++i)
    _fire[i] = App::Get<Pictures>().Load(Format("effect/flame/{0}/{1}", attribute, i));
}

// Each lamp is a pendulum. A gust of wind moves all of them at times.
void ArenaStage::Advance(float seconds) {
  constexpr float Pull = 60, Damping = 2.2f;
  _clock += seconds;
  const float gust = 4 * std::max(0.0f, std::sin(_clock * 0.785f)), left = std::exp(-Damping * seconds);
  for (std::size_t i = 0; i < LampCount; ++i) {
    Lamp& lamp = _swings[i];
    const float rest = gust * std::sin(_clock * 2.1f + float(i) * 0.8f);
    lamp.Speed = (lamp.Speed + (rest - lamp.Angle) * Pull * seconds) * left;
    lamp.Angle = std::clamp(lamp.Angle + lamp.Speed * seconds, -70.0f, 70.0f);
  }
  _cheer = std::max(0.0f, _cheer - seconds * 0.6f);
  _dim += (_dims - _dim) * (1 - std::pow(0.75f, seconds * StepsASecond));
  const auto canBeSeen = [](SteadyPicture& one) { return one.IsEmpty() || one.Shown(); };
  if (!_isBurning || (canBeSeen(_far[1]) && canBeSeen(_near[1])))
    _burn = std::clamp(_burn + (_isBurning ? 3 : -3) * seconds, 0.0f, 1.0f);
}

Point ArenaStage::LampAt(std::size_t lamp) const {
  const std::size_t half = LampCount / 2;
  const float t = (float(lamp % half) + 0.5f) / float(half);
  return {(lamp < half ? 667 - RopeHalf : 667) + RopeHalf * t, RopeY + RopeSag * 4 * t * (1 - t)};
}

void ArenaStage::DrawLamps(Painter& painter, Color light) const {
  for (const float from : {667 - RopeHalf, 667.0f}) painter.Draw(*_rope, {from, RopeY - 4, RopeHalf, RopeSag + 8});
  for (std::size_t i = 0; i < LampCount; ++i) {
    const bool burns = _burningLamp && _burn * float(LampCount / 2) > std::abs(float(i) - float(LampCount - 1) / 2);
    const PicturePtr& lamp = burns ? _burningLamp : _lamps[i % _lamps.size()];
    if (!lamp) continue;
    const Point at = LampAt(i), size = lamp->Facts.Size;
    painter.Push(Matrix::Move(at.X, at.Y) * Matrix::Turn(_swings[i].Angle) * Matrix::Scale(0.95f, 0.95f));
    painter.Draw(*lamp, {-size.X / 2, -30, size.X, size.Y}, burns ? White : light);
    painter.Pop();
  }
}

void ArenaStage::DrawCrowd(Painter& painter, Color light) const {
  const int pieces = int(std::ceil(_width / CrowdWidth));
  for (std::size_t row : {1, 0}) {
    for (int i = 0; i < pieces; ++i) {
      const int seed = i + int(row) * 20;
      const bool isUp = _cheer > 0.35f + 0.5f * Share(seed, 3);
      const std::size_t at = std::size_t(i) % CrowdPieces + CrowdPieces * row + (isUp ? CrowdPieces * 2 : 0);
      if (!_crowd[at]) continue;
      const float hop = 16 * _cheer * std::abs(std::sin(_clock * 9 + 2 * Share(seed, 5))),
                  sway = 3 * std::sin(_clock * 1.4f + float(seed));
      painter.Draw(*_crowd[at],
                   {-_width / 2 + float(i) * CrowdWidth + 29 * float(row) + sway,
                    FloorTop - CrowdHeight + 44 - 22 * float(row) - hop, CrowdWidth, CrowdHeight},
                   light);
    }
  }
}

// When the stage burns, night falls over it.
void ArenaStage::DrawLandscape(Painter& painter, const BattleCamera& camera, Point room, Color light) {
  const float height = (FarDown + Above) / FarPart, width = room.X + 2 * Spare;
  const Rect far{-Spare, -Above, width, FarDown + Above},
      near{-Spare, -Above + height * NearTop, width, height * (FarPart - NearTop)};
  const auto draw = [&](std::array<SteadyPicture, 2>& pictures, const Rect& box, float share) {
    painter.Push(camera.Backdrop(room, share));
    if (_burn < 1 || pictures[1].IsEmpty()) pictures[0].Draw(painter, box, light);
    if (_burn > 0) pictures[1].Draw(painter, box, light.Fade(_burn));
    painter.Pop();
  };
  draw(_far, far, FarShare);
  draw(_near, near, NearShare);
}

// Along the edge of the boards.
void ArenaStage::DrawFire(Painter& painter) const {
  constexpr float Pitch = 110, Height = 105;
  for (int i = 0; float(i) * Pitch < _width; ++i) {
    const PicturePtr& flame = _fire[std::size_t(i) % 3];  // the fourth is its white heart
    if (!flame) continue;
    const float sway = 0.12f * std::sin(_clock * (6 + 2 * Share(i, 7)) + float(i) * 2);
    const float size = Height * (0.7f + 0.6f * Share(i, 8)) * _burn / flame->Facts.Size.Y;
    painter.Push(Matrix{size * 2.4f, 0, sway, size * (1 + sway), -_width / 2 + float(i) * Pitch, FloorTop + 46});
    painter.Draw(*flame, {-flame->Facts.Size.X / 2, -flame->Facts.Size.Y, flame->Facts.Size.X, flame->Facts.Size.Y});
    painter.Pop();
  }
}

void ArenaStage::Draw(Painter& painter, const BattleCamera& camera, Point room, const EffectPlayer& effects) {
  Load(_background, room);
  if (_isInk && !_ink.IsEmpty()) {
    painter.Push(camera.Backdrop(room, 0));
    _ink.Draw(painter, {-60, -34, room.X + 120, room.Y + 68});
    return painter.Pop();
  }
  const Color house = Mix(White, House, 0.8f * _dim);
  const Color glow = _burns ? Mix(White, ToneOf(_burns).Light, 0.5f * _burn) : White;
  const Color all = Times(house, glow);
  DrawLandscape(painter, camera, room, all);
  const Matrix stage = camera.ToScreen(room);
  painter.Push(stage);
  effects.Draw(painter, EffectPlace::Backdrop);
  painter.Pop();
  // More ropes go on where a wide window, or a look aside, shows the end of the first ones.
  const Matrix hung = camera.Backdrop(room, LampShare) * Matrix::Move(room.X / 2 - 667, 0);
  for (const float aside : {0.0f, -2 * RopeHalf, 2 * RopeHalf}) {
    const float from = hung({667 + aside - RopeHalf, 0}).X, to = hung({667 + aside + RopeHalf, 0}).X;
    if (!_rope || to < 0 || from > room.X) continue;
    painter.Push(hung * Matrix::Move(aside, 0));
    DrawLamps(painter, _isLit ? house : Times(house, Unlit));
    painter.Pop();
  }
  painter.Push(stage);
  if (_hasCrowd) DrawCrowd(painter, _isLit ? all : Times(all, Unlit));
  _floor.Draw(painter, {-_width / 2, FloorTop, _width, _depth}, all);
  if (_burn > 0) {
    const AttributeTone& tones = ToneOf(_burns);
    painter.Fill({-_width / 2, FloorTop + 40, _width, _depth},
                 Mix(tones.Main, Color::Hex(0x1A2A60), 0.6f).Fade(0.66f * _burn));
    DrawFire(painter);
    painter.Fill({-_width / 2, FloorTop + 38, _width, 9}, tones.Light.Fade(_burn));
  }
  painter.Pop();
}
