#include "game/battle/show/arena_view.h"

#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "engine/draw/painter.h"
#include "game/art/palette.h"

namespace {

constexpr float FadeFrom = 21, FadeSteps = 12;  // after which the fallen of a wave are gone
constexpr Color White = Color::Hex(0xFFFFFF), Night = Color::Hex(0x0B0820), Pale = Color::Hex(0xB4B2C8);
constexpr Color Shield = Color::Hex(0x6FC3FF);  // around a fighter, while its guard holds
constexpr Color Rival = Color::Hex(0xF0442E);   // around the opponent, if both look the same

// Black exactly when the fighters change places, so it follows the battle's count and no clock of its own.
float DarknessOf(const Battle& battle) {
  if (battle.State == BattleState::WaveMove) return std::clamp(1 - float(battle.Wait - 1) / 8, 0.0f, 1.0f);
  if (battle.State == BattleState::Start && battle.Round > 0 && battle.BeginsRound)
    return std::clamp(1 - float(battle.Waited) / 8, 0.0f, 1.0f);
  return 0;
}

}  // namespace

void ArenaView::Load(BattleLooks looks) {
  _looks = std::move(looks);
  left.Size = right.Size = FigureSize;
  right.Mirrored = true;
  for (const auto& team : _looks.Teams) {
    for (const FighterLook& look : team) {
      _dolls.push_back(LoadDoll(look.Who.AppearanceId, FigureSize));
      _effects.Prepare(int(look.Who.Attribute));
    }
  }
  _numbers.Prepare();
  if (!_looks.Backgrounds.empty()) _background = _looks.Backgrounds.front();
}

const FighterLook& ArenaView::Look(const Battle& battle, int side) const { return _looks.Of(battle, side); }

void ArenaView::AfterStep(const Battle& battle) {
  _liftsBefore = _lifts;
  for (int side : {0, 1}) _lifts[std::size_t(side)] = 100 * FlightHeight(battle, side);
  for (const Event& event : battle.Events) Hear(battle, event);
  ShowStrokes(battle);
}

// Sets how a doll is drawn in flight, during a hit stop, at low HP and after its defeat.
void ArenaView::Hold(const Battle& battle, int side, float part) {
  const std::size_t at = std::size_t(side);
  const ::Fighter& now = battle.Fighters[at];
  auto& bearing = Fighter(side).Bearing;
  bearing = {};
  if (side == 1 && left.Appearance() == right.Appearance()) bearing.Rim = Rival;
  if (Fighter(side).IsBoosted()) bearing.Rim = ToneOf(Fighter(side).Attribute()).Light;
  if (now.Motion == ::Motion::Guard || now.Motion == ::Motion::GuardHit) bearing.Rim = Shield;
  bearing.Lift = std::lerp(_liftsBefore[at], _lifts[at], part);
  bearing.Turn = std::min(24.0f, bearing.Lift * 0.2f);
  const bool isStruck = now.Action == ActionState::Damage || now.Action == ActionState::DamageOver;
  bearing.Tremble = isStruck && now.Stop > 0 ? 5 : 0;
  const float hp = HpShareOf(battle, side);
  bearing.Tint = Mix(White, Pale, std::clamp((LowHp - hp) / LowHp, 0.0f, 1.0f) * 0.8f);
  const bool isOver = battle.State == BattleState::WaveMove || battle.State == BattleState::PlayerChange;
  const float gone =
      hp <= 0 && isOver ? std::clamp((float(battle.Waited) + part - FadeFrom) / FadeSteps, 0.0f, 1.0f) : 0;
  bearing.Tint = Mix(bearing.Tint, Night, std::min(1.0f, gone * 1.6f));
  bearing.Alpha = std::min(1.0f, (1 - gone) * 3);
}

// The attribute of the fighter in burst mode; of two, of the one that entered it last. 0: none, or the fight or the
// round of a match is decided.
int ArenaView::BurningAttribute(const Battle& battle) {
  if (IsDecided(battle) || (IsMatch(battle.Start->Rules) && battle.State == BattleState::WaveMove)) return 0;
  for (const int side : {_burner, 1 - _burner})
    if (battle.Fighters[std::size_t(side)].Bursting) return Fighter(side).Attribute();
  return 0;
}

void ArenaView::Place(const std::array<::Fighter, 2>& before, const Battle& battle, float part) {
  for (const int side : {0, 1}) {
    const std::size_t at = std::size_t(side);
    const ::Fighter& now = battle.Fighters[at];
    // A fighter that has just entered is not moved there smoothly.
    const bool jumps = before[at].Member != now.Member || std::abs(before[at].X - now.X) > 4;
    _places[at] = jumps ? now.X : std::lerp(before[at].X, now.X, part);
    Fighter(side).SetTimeScale(now.Stop > 0 || battle.CutIn > 0 ? 0 : 1);
    Hold(battle, side, part);
  }
  Part(_places);
  // The camera stays where it is when the winner of a wave runs off to the next one.
  _follows = battle.State != BattleState::WaveMove || battle.Fighters[0].Motion != ::Motion::Step;
  _dark = DarknessOf(battle);
  _stage.Dim(battle.Invoker >= 0 ? 1 : 0);
  _stage.Burn(BurningAttribute(battle));
  _shots.clear();
  std::ranges::copy_if(battle.Shots, std::back_inserter(_shots), [](const Shot& shot) { return shot.Side >= 0; });
}

// Dolls are wider than the bodies of the battle, so close fighters are drawn a little apart.
void ArenaView::Part(std::array<float, 2>& places) {
  constexpr float Room = 3.6f, Share = 0.68f;
  const float apart = places[1] - places[0], more = std::max(0.0f, Room - apart) * Share / 2;
  if (apart < 0) return;
  places[0] -= more, places[1] += more;
}

std::array<float, 2> ArenaView::Rests(const Battle& battle) {
  std::array<float, 2> places;
  for (const std::size_t side : {0, 1}) {
    const ::Fighter& fighter = battle.Fighters[side];
    places[side] = fighter.PushSteps > 0 ? fighter.PushEnd : fighter.X;
  }
  Part(places);
  return places;
}

void ArenaView::Clear() {
  _effects.Clear(), _numbers.Clear();
  left.Calm(), right.Calm();
  _flash = 0;
}

void ArenaView::Frame(float seconds) {
  const float pace = TimeScale();
  if (_follows && pace > 0) _camera.Follow(_places[0], _places[1], seconds / pace);  // at its own speed in slow motion
  _effects.Advance(seconds);
  _stage.Advance(seconds);
  _numbers.Advance(seconds);
  if (pace > 0) _flash = std::max(0.0f, _flash - seconds / pace * 5);
  if ((_drift -= seconds) < 0)
    _drift = 1, _effects.PlayDrift(_camera.X() * 100 + 900 * std::sin(float(_places[0]) * 7 + _flash));
  const Matrix to = _camera.ToScreen({Box().W, Box().H});
  for (const int side : {0, 1}) {
    BattleFighter& who = Fighter(side);
    const Footing at = _standing[std::size_t(side)].value_or(Footing{Feet(side)});
    who.Fade(seconds);
    who.Motion.Offset = to(at.At);
    who.Motion.Scale = Point{1, 1} * (_camera.Scale() * at.Size);
    who.Motion.Turn = _camera.Tilt();
  }
}

void ArenaView::DrawShots(Painter& painter) {
  const PicturePtr glow = App::Get<Pictures>().Load("effect/glow");
  for (const Shot& shot : _shots) {
    const int attribute = Fighter(shot.Side).Attribute();
    const PicturePtr blade = App::Get<Pictures>().Load(Format("effect/gust/{0}", attribute));
    const float turn = std::atan2(-shot.SpeedY, std::abs(shot.SpeedX)) * 57.3f;
    painter.Push(Matrix::Move(shot.X * 100, -190 - shot.Y * 100) * Matrix::Scale(shot.SpeedX < 0 ? -1 : 1, 1) *
                 Matrix::Turn(turn));
    painter.PushLight();
    painter.Draw(*glow, {-110, -110, 220, 220}, ToneOf(attribute).Main);
    painter.Pop();
    painter.Draw(*blade, {-140, -90, 200, 182});
    painter.Pop();
  }
}

void ArenaView::Flash(float share) {
  if (!HasFewEffects()) _flash = std::max(_flash, share);
}

void ArenaView::Draw(Painter& painter) {
  const Point room{Box().W, Box().H};
  _stage.Load(_background, room);
  _stage.Draw(painter, _camera, room, _effects);
  painter.Push(_camera.ToScreen(room));
  const PicturePtr shadow = App::Get<Pictures>().Load("effect/shadow");
  for (const int side : {0, 1}) {
    const Footing at = _standing[std::size_t(side)].value_or(Footing{Feet(side)});
    const float size = at.Size * std::max(0.2f, 1 - Fighter(side).Bearing.Lift / 600) * Fighter(side).Bearing.Alpha;
    painter.Draw(*shadow, {at.At.X - 96 * size, at.At.Y - 14 * size, 192 * size, 28 * size});
  }
  _effects.Draw(painter, EffectPlace::Behind);
  Drawn.Raise(&painter, EffectPlace::Behind);
  painter.Pop();
}

void ArenaView::DrawOver(Painter& painter) {
  const Rect all{0, 0, Box().W, Box().H};
  painter.Push(_camera.ToScreen({all.W, all.H}));
  DrawShots(painter);
  Drawn.Raise(&painter, EffectPlace::Front);
  _effects.Draw(painter, EffectPlace::Front);
  painter.Pop();
  _numbers.Draw(painter);
  if (_flash > 0) painter.Fill(all, White.Fade(std::min(1.0f, _flash)));
  if (_dark > 0) painter.Fill(all, Night.Fade(_dark));
}
