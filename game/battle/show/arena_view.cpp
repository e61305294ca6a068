#include "game/battle/show/arena_view.h"

#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "engine/draw/painter.h"
#include "game/art/palette.h"
#include "game/assets/sound_manager.h"

namespace {

constexpr float FigureSize = 1.2f;  // of a doll on the stage
constexpr float StageTop = -142, StageDepth = 520, StageWidth = 3400;
constexpr float Parallax[] = {0.03f, 0.07f, 0.12f, 0.18f, 0.26f};  // of the layers, from far to near
constexpr int BlackSteps = 12;                                     // in which a finishing blow shows shadows
constexpr float Spare = 340;                                       // that layers are broader than the screen
constexpr Color White = Color::Hex(0xFFFFFF), Night = Color::Hex(0x0B0820);

const AttackData& AttackOf(const Battle& battle, int side, int index) {
  const Fighter& fighter = battle.Fighters[std::size_t(side)];
  return battle.Start->Teams[std::size_t(side)][std::size_t(fighter.Member)].Attacks[std::size_t(index)];
}

bool IsStrong(AttackType type) {
  return type == AttackType::ChargeAttack || type == AttackType::SkillAttack || type == AttackType::BurstAttack;
}

// Black exactly when the fighters change places, so it follows the battle's count and no clock of its own.
float DarknessOf(const Battle& battle) {
  if (battle.State == BattleState::WaveMove) return std::clamp(1 - float(battle.Wait - 1) / 8, 0.0f, 1.0f);
  if (battle.State == BattleState::Start && battle.Round > 0)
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
  if (!_looks.Backgrounds.empty()) _background = _looks.Backgrounds.front();
}

const FighterLook& ArenaView::Look(const Battle& battle, int side) const {
  return _looks.Teams[std::size_t(side)][std::size_t(battle.Fighters[std::size_t(side)].Member)];
}

void ArenaView::Take(const Battle& battle) {
  for (const Event& event : battle.Events) Play(battle, event);
}

void ArenaView::Play(const Battle& battle, const Event& event) {
  auto& sound = App::Get<SoundManager>();
  BattleFighter& who = View(event.Side);
  const Point feet{Chest(event.Side).X, 0};
  switch (event.What) {
    case Event::Entered:
      who.Enter(Look(battle, event.Side));
      _places[std::size_t(event.Side)] = battle.Fighters[std::size_t(event.Side)].X;
      break;
    case Event::Opens:
      return ShowRound(event.Id);
    case Event::MotionStarts:
      return PlayMotion(battle, event);
    case Event::AttackStarts: {
      const AttackData& attack = AttackOf(battle, event.Side, event.Id);
      const FighterLook::Attack& look = Look(battle, event.Side).Attacks[std::size_t(event.Id)];
      who.Start(look, IsStrong(attack.Type));
      who.ToFront();
      if (attack.Type == AttackType::BurstAttack)
        sound.PlayOverdriveSe(Look(battle, event.Side).BurstAttackId);
      else
        sound.PlaySe(BattleSeType::ATTACK, look.AttackSound);
      break;
    }
    case Event::Strikes: {
      const AttackData& attack = AttackOf(battle, event.Side, event.Id);
      const float facing = who.Mirrored ? -1 : 1;
      _effects.PlayAttackEffect(Chest(event.Side) + Point{facing * 90, 0}, facing, who.Attribute(),
                                IsStrong(attack.Type));
      if (attack.Type == AttackType::BurstAttack && event.Value >= attack.Hits) _flash = 0.8f, _camera.StartZoom();
      break;
    }
    case Event::Struck:
    case Event::Guarded:
    case Event::GuardBroken:
      return PlayBlow(battle, event);
    case Event::Down:
      sound.PlaySe(BattleSeType::DOWN);
      _effects.PlayDust(feet, 0, 5);
      _camera.Shake(DamageType::LowerHeavy);
      break;
    case Event::Boosted:
      sound.PlaySe(BattleSeType::KALTOR_BOOST);
      who.SetBoost(true);
      _effects.PlayBurstEffect(feet, who.Attribute());
      _flash = 0.6f;
      break;
    case Event::BoostEnded:
      who.SetBoost(false);
      break;
    case Event::Finishes:
      left.ToBlack(true), right.ToBlack(true);
      _flash = 1;
      _camera.StartZoom(1);
      break;
    case Event::Concludes:
      for (const int side : {0, 1}) {
        const bool stands = battle.Hp[std::size_t(side)][std::size_t(battle.Fighters[std::size_t(side)].Member)] > 0;
        if (stands && battle.Results[std::size_t(side)] == BattleResultStatus::Win) View(side).Celebrate();
      }
      break;
    default:
      break;
  }
}

void ArenaView::PlayMotion(const Battle& battle, const Event& event) {
  auto& sound = App::Get<SoundManager>();
  using enum ::Motion;
  const ::Motion motion = ::Motion(event.Id);
  BattleFighter& who = View(event.Side);
  const float back = who.Mirrored ? 1 : -1;
  const Point feet{battle.Fighters[std::size_t(event.Side)].X * 100, 0};
  who.Start(motion);
  if (motion == Step) sound.PlaySe(BattleSeType::MOVE_STEP), _effects.PlayDust(feet, back, 3);
  if (motion == BackStep) sound.PlaySe(BattleSeType::MOVE_BACK_STEP), _effects.PlayDust(feet, -back, 3);
  if (motion == Charge) sound.PlaySe(BattleSeType::CHARGE);
}

// The event tells of the one who was struck.
void ArenaView::PlayBlow(const Battle& battle, const Event& event) {
  const int other = 1 - event.Side;
  const AttackData& attack = AttackOf(battle, other, event.Id);
  const DamageType reaction = battle.Fighters[std::size_t(event.Side)].Damage.Reaction;
  BattleFighter& who = View(event.Side);
  const float facing = who.Mirrored ? -1 : 1;
  const bool isLow = reaction == DamageType::LowerLight || reaction == DamageType::LowerHeavy;
  const Point at = Chest(event.Side) + Point{facing * 45, isLow ? 30.0f : -20.0f};
  _effects.PlayNumber(at + Point{0, -120}, event.Value, event.What != Event::Guarded && attack.Damage >= 1000);
  if (event.What != Event::Struck) {
    App::Get<SoundManager>().PlaySe(BattleSeType::GUARD);
    _effects.PlayGuardEffect(at + Point{facing * 20, 0}, facing, event.What == Event::GuardBroken);
    if (event.What == Event::Guarded) return;
  }
  App::Get<SoundManager>().PlaySe(BattleSeType::HIT, Look(battle, other).Attacks[std::size_t(event.Id)].HitSound);
  who.Blink();
  _effects.PlayHitEffect(at, reaction, View(other).Attribute());
  _camera.Shake(reaction);
  if (attack.Type == AttackType::ChargeAttack) _camera.StartZoom();
}

void ArenaView::ShowRound(int round) {
  const std::size_t at = std::size_t(round);
  if (at < _looks.Music.size() && !_looks.Music[at].empty()) App::Get<SoundManager>().PlayBgm(_looks.Music[at]);
  if (at < _looks.Backgrounds.size() && _looks.Backgrounds[at] != _background)
    _background = _looks.Backgrounds[at], _backdrop.reset();
  if (round == 0) _camera.Open(_places[0], _places[1]);
}

void ArenaView::Place(const std::array<Fighter, 2>& before, const Battle& battle, float part) {
  for (std::size_t side : {0, 1}) {
    const Fighter& now = battle.Fighters[side];
    // Who has just come in is not drawn between two places.
    const bool jumps = before[side].Member != now.Member || std::abs(before[side].X - now.X) > 4;
    _places[side] = jumps ? now.X : std::lerp(before[side].X, now.X, part);
    View(int(side)).Pace(now.Stop > 0 || battle.CutIn > 0 ? 0 : 1);
  }
  if (battle.State != BattleState::Finish || battle.Waited > BlackSteps) left.ToBlack(false), right.ToBlack(false);
  // It stays behind when the winner of a wave runs off to the next one.
  _follows = battle.State != BattleState::WaveMove || battle.Fighters[0].Motion != ::Motion::Step;
  _dark = DarknessOf(battle);
  _isOverdrive = battle.Invoker >= 0;
  _shots.clear();
  std::ranges::copy_if(battle.Shots, std::back_inserter(_shots), [](const Shot& shot) { return shot.Side >= 0; });
}

void ArenaView::Frame(float seconds) {
  // The camera keeps its speed in slow motion.
  const float pace = PaceHere();
  if (_follows && pace > 0) _camera.Follow(_places[0], _places[1], seconds / pace);
  _effects.Advance(seconds);
  _flash = std::max(0.0f, _flash - seconds * 3);
  _spotlight = std::clamp(_spotlight + (_isOverdrive ? 5 : -3) * seconds, 0.0f, 1.0f);
  const Matrix to = _camera.ToScreen({Box().W, Box().H});
  for (int side : {0, 1}) {
    View(side).Fade(seconds);
    View(side).Motion.Offset = to({_places[std::size_t(side)] * 100, 0});
    View(side).Motion.Scale = {_camera.Scale(), _camera.Scale()};
  }
}

void ArenaView::LoadBackdrop(const std::string& name) {
  auto& pictures = App::Get<Pictures>();
  const Point room{Box().W, Box().H};
  _backdropRoom = room;
  _backdrop.emplace();
  _backdrop->Sky = pictures.Load(name + "/sky", room);
  for (std::size_t i = 0; i < _backdrop->Layers.size(); ++i)
    _backdrop->Layers[i] = pictures.Load(Format("{0}/layer{1}", name, i), Point{room.X + Spare, room.Y});
  _backdrop->Lanterns = pictures.Load("hud/lanterns", Point{room.X + Spare, 250});
  _backdrop->Stage = pictures.Load("hud/stage", Point{std::max(StageWidth, room.X * 2.2f), StageDepth});
}

void ArenaView::DrawBackdrop(Painter& painter) {
  const Point room{Box().W, Box().H};
  if (!_backdrop || _backdropRoom != room) LoadBackdrop(_background);
  if (_backdrop->Sky) painter.Draw(*_backdrop->Sky, {0, 0, room.X, room.Y});
  const float way = -_camera.X() * 100 * _camera.Scale();
  const auto draw = [&](const PicturePtr& picture, float share, float height) {
    if (picture) painter.Draw(*picture, {way * share - Spare / 2, 0, room.X + Spare, height});
  };
  for (std::size_t i = 0; i < _backdrop->Layers.size(); ++i) draw(_backdrop->Layers[i], Parallax[i], room.Y);
  draw(_backdrop->Lanterns, 0.3f, 250);
}

void ArenaView::DrawShots(Painter& painter) {
  const PicturePtr glow = App::Get<Pictures>().Load("effect/glow");
  for (const Shot& shot : _shots) {
    const int attribute = View(shot.Side).Attribute();
    const PicturePtr blade = App::Get<Pictures>().Load(Format("effect/slash/{0}", attribute));
    const float turn = std::atan2(-shot.SpeedY, std::abs(shot.SpeedX)) * 57.3f;
    painter.Push(Matrix::Move(shot.X * 100, -190 - shot.Y * 100) * Matrix::Scale(shot.SpeedX < 0 ? -1 : 1, 1) *
                 Matrix::Turn(turn + 45));
    painter.PushLight();
    painter.Draw(*glow, {-110, -110, 220, 220}, ToneOf(attribute).Main);
    painter.Pop();
    painter.Draw(*blade, {-110, -60, 170, 170});
    painter.Pop();
  }
}

void ArenaView::Draw(Painter& painter) {
  DrawBackdrop(painter);
  painter.Push(_camera.ToScreen({Box().W, Box().H}));
  if (_backdrop->Stage) {
    const float width = _backdrop->Stage->Facts.Size.X;
    painter.Draw(*_backdrop->Stage, {-width / 2, StageTop, width, StageDepth});
  }
  painter.Pop();
  if (_spotlight > 0) painter.Fill({0, 0, Box().W, Box().H}, Night.Fade(0.72f * _spotlight));
  painter.Push(_camera.ToScreen({Box().W, Box().H}));
  const PicturePtr shadow = App::Get<Pictures>().Load("effect/shadow");
  for (const float place : _places) painter.Draw(*shadow, {place * 100 - 96, -14, 192, 28});
  _effects.Draw(painter, true);
  painter.Pop();
}

void ArenaView::DrawOver(Painter& painter) {
  const Rect all{0, 0, Box().W, Box().H};
  painter.Push(_camera.ToScreen({Box().W, Box().H}));
  DrawShots(painter);
  _effects.Draw(painter, false);
  painter.Pop();
  if (_flash > 0) painter.Fill(all, White.Fade(std::min(1.0f, _flash)));
  if (_dark > 0) painter.Fill(all, Night.Fade(_dark));
}
