// Scenes of skills, which play on the stage of the fight with its fighters.
#include "engine/draw/painter.h"
#include "engine/scene/app.h"
#include "game/art/palette.h"
#include "game/assets/sound_manager.h"
#include "game/battle/show/staging/staging_view.h"

namespace {
constexpr float ReturnSteps = 3;
}

void StagingView::JoinFight() {
  ArenaView& arena = *_scene.Fight;
  const int side = _scene.FromRight ? 1 : 0;
  _middle = (arena.Feet(0).X + arena.Feet(1).X) / 2;
  _me.Become(_scene.Me.Appearance, "wait"), _foe.Become(_scene.Foe.Appearance, "wait");
  _me.X = InScene(arena.Feet(side).X), _foe.X = InScene(arena.Feet(1 - side).X);
  _me.Size = _foe.Size = arena.Fighter(side).Size;
  _shot = {}, _pose.clear();
}

void StagingView::Direct(bool isStruck) {
  ArenaView& arena = *_scene.Fight;
  const int side = _scene.FromRight ? 1 : 0;
  BattleFighter &me = arena.Fighter(side), &foe = arena.Fighter(1 - side);
  _foe.X = InScene(arena.Feet(1 - side).X);
  if (_pose != _me.Playing()) me.Pose(_pose = _me.Playing());
  me.Face(_me.Face());
  me.Mirrored = _scene.FromRight != _me.IsTurned();
  me.Bearing.Lift = _me.Y.At(_step), me.Bearing.Turn = _me.Turn.At(_step);
  me.Bearing.Rim = ToneOf(me.Attribute()).Light;
  if (!_me.IsShown()) me.Bearing.Alpha = 0;
  arena.Stand(side, Footing{OnStage({_me.X.At(_step), 0}), _me.Size.At(_step) / me.Size});
  if (Light() < 100) arena.Stage().Dim(1 - Light() / 100);
  if (!isStruck) return;  // the opponent still moves by itself
  foe.Bearing.Lift = std::max(foe.Bearing.Lift, _foe.Y.At(_step));
  foe.Bearing.Turn += _foe.Turn.At(_step);
}

void StagingView::ReturnToFight() {
  _me.Go({InScene(_scene.Fight->Feet(_scene.FromRight ? 1 : 0).X), 0}, _scene.Fight->Fighter(0).Size, _step,
         ReturnSteps);
  _me.StandUp(_step, ReturnSteps);
}

void StagingView::LetGo() {
  const int side = _scene.FromRight ? 1 : 0;
  BattleFighter& me = _scene.Fight->Fighter(side);
  me.LetGo(), me.Face(""), me.Mirrored = _scene.FromRight;
  _scene.Fight->Stand(side, {});
  _next = _cues.size();
  _props.Leave(_step);
  for (Shade& shade : _shades) shade.Gone = std::min(shade.Gone, _step);
  if (std::exchange(_isHushed, false)) App::Get<SoundManager>().ResumeBgm();
}

void StagingView::DrawIn(Painter& painter, EffectPlace place) {
  const bool isNear = place == EffectPlace::Front;
  DrawShades(painter, isNear);
  painter.Push(Matrix::Move(_middle, 0));
  _props.Draw(painter, isNear ? PropPlace::Front : PropPlace::Behind, _step, MarksNow(), Facing(), {});
  painter.Pop();
  _effects.Draw(painter, place);
}
