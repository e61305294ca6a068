#include "game/battle/show/opening_view.h"

#include <utility>

#include "engine/draw/painter.h"
#include "engine/scene/app.h"
#include "game/art/pen.h"
#include "game/assets/sound_manager.h"

namespace {
constexpr float Lands = 14, Shouts = 28;  // steps
constexpr float Aside = 90;               // stage units
constexpr Color Light = Color::Hex(0xFFE9B0), Dark = Color::Hex(0x0B0820);
}  // namespace

void NameStrip::Fill(const CharacterParameters& who) {
  _strip = App::Get<Pictures>().Load(Format("arena/strip/{0}", int(who.Attribute)));
  attribute.Load(Format("attribute/{0}", int(who.Attribute)));
  nickName.Set(who.NickName);
  characterName.Set(who.Name);
  level.Set(Format("Lv.{0}", who.Level));
}

void NameStrip::Draw(Painter& painter) {
  if (!_strip) return;
  painter.Push(Mirrored ? Matrix::Move(Box().W, 0) * Matrix::Scale(-1, 1) : Matrix());
  painter.Draw(*_strip, {0, 0, Box().W, Box().H});
  painter.Pop();
}

void OpeningView::Created() {
  right.Mirrored = true;
  ShowNames(0);
}

void OpeningView::ShowNames(float share) {
  left.Motion.Offset = {-540 * (1 - share), 0};
  right.Motion.Offset = {540 * (1 - share), 0};
}

void OpeningView::Update(const Battle& battle, float part, ArenaView& arena, FightWords& words) {
  const bool opens = battle.State == BattleState::Start && battle.Round == 0 && battle.Fighters[0].Member == 0;
  if (!opens) {
    if (std::exchange(_plays, false)) {
      for (const int side : {0, 1}) arena.Stand(side, {});
      arena.Camera().LetGo();
    }
    _hud = 1;
    return Hide();
  }
  if (!std::exchange(_plays, true)) {
    _time.Start();
    left.Fill(arena.Look(battle, 0).Who);
    right.Fill(arena.Look(battle, 1).Who);
    Show();
  }
  _time.To(OpeningSteps - float(battle.Wait) + part);  // before it a boss may be announced
  Direct(battle, arena, words);
}

void OpeningView::Direct(const Battle& battle, ArenaView& arena, FightWords& words) {
  _hud = _time.Arrives(33, 43);
  arena.Stage().Dim(_time.Now() < 31 ? 0.8f : 0);
  if (_time.Now() < 1) arena.Camera().Hold({.X = 0, .Zoom = 0.84f});
  if (_time.Passes(1)) arena.Camera().Hold({.X = 0, .Zoom = 0.95f}, 10);
  if (_time.Passes(Lands)) arena.Camera().Hold({.X = 0, .Zoom = 1.06f}, 4), arena.Camera().Shake(8, 4);
  if (_time.Passes(31)) arena.Camera().LetGo();
  Enter(arena);
  if (_time.Passes(20)) words.sign.Drop(Format("{0} 1", RoundWord(battle)), 14);
  if (_time.Passes(Shouts)) words.banner.Say("はじめ！");
  ShowNames(_time.Arrives(18, 24) - _time.Arrives(37, 43));
}

// The left fighter drops in from above, the right one runs in.
void OpeningView::Enter(ArenaView& arena) {
  BattleFighter &first = arena.Fighter(0), &second = arena.Fighter(1);
  if (_time.Now() < 8) return void(first.Bearing.Alpha = second.Bearing.Alpha = 0);
  if (_time.Passes(8)) first.Play("over"), second.Play("enter");
  const float fall = _time.Share(8, Lands), run = _time.Arrives(8, 18);
  first.Bearing.Lift = 640 * (1 - fall * fall);
  const float aside = Aside * (1 - _time.Arrives(33, 44));  // room for the words between them
  arena.Stand(0, Footing{arena.Feet(0) - Point{aside, 0}});
  arena.Stand(1, Footing{arena.Feet(1) + Point{aside + 620 * (1 - run), 0}});
  for (const float step : {9.0f, 10.5f, 12.0f}) {
    if (!_time.Passes(step)) continue;
    arena.Effects().PlayGhost(first.Appearance(), "over", arena.Feet(0) - Point{aside, first.Bearing.Lift}, 1,
                              first.Size, Light, 0.3f, 8);
    arena.Effects().PlayGhost(second.Appearance(), "run", arena.Feet(1) + Point{620 * (1 - run), 0}, -1, second.Size,
                              Light, 0.24f, 8);
  }
  if (!_time.Passes(Lands)) return;
  App::Get<SoundManager>().PlaySe(BattleSeType::MOVE_STEP);
  for (const float side : {-1.0f, 1.0f}) arena.Effects().PlayDust({side * (300 + Aside), 0}, 0, 8);
  arena.Effects().PlayScraps({0, -300}, 30, arena.Fighter(0).Attribute(), 1.4f);
  arena.Stage().Shock(-2, 14);
  arena.Stage().Cheer(0.7f);
}

void OpeningView::Draw(Painter& painter) {
  auto& pictures = App::Get<Pictures>();
  if (!_wing)
    _wing = pictures.Load("arena/wing"), _valance = pictures.Load("arena/valance"), _beam = pictures.Load("arena/beam");
  const float w = Box().W, h = Box().H, lit = _time.Share(6, 10) * (1 - _time.Share(31, 36));
  if (lit > 0 && _beam) {
    painter.PushLight();
    for (const float x : {w * 0.2f, w * 0.8f}) painter.Draw(*_beam, {x - 190, -20, 380, 680}, Light.Fade(0.8f * lit));
    painter.Pop();
  }
  const float parts = _time.Arrives(0, 12), leaves = _time.Share(31, 42);
  if (parts < 1) painter.Fill({0, 0, w, h}, Dark.Fade(1 - parts));
  const float width = std::lerp(w * 0.62f, 190.0f, parts), out = 240 * leaves * leaves;
  if (_wing) {
    painter.Draw(*_wing, {-20 - out, 0, width, h});
    painter.Push(Matrix::Move(w, 0) * Matrix::Scale(-1, 1));
    painter.Draw(*_wing, {-20 - out, 0, width, h});
    painter.Pop();
  }
  if (_valance) painter.Draw(*_valance, {0, -90 * leaves, w, 74});
}
