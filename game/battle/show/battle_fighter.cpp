#include "game/battle/show/battle_fighter.h"

#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "engine/draw/painter.h"
#include "engine/scene/app.h"
#include "game/art/palette.h"
#include "game/battle/show/effect_player.h"

namespace {

// By Motion. Empty entries keep the pose before; an attack has a move of its own.
constexpr std::string_view BodyMoves[] = {"wait",  "step", "back", "guard", "block", "charge",
                                          "burst", "hurt", "fall", "",      "getup", ""};
static_assert(std::size(BodyMoves) == std::size_t(Motion::Attack) + 1);
constexpr float FlashSeconds = Steps(2), Hip = 150;
constexpr Color White = Color::Hex(0xFFFFFF);

// Where a stroke ends.
std::string_view StrikePose(const Move& move) {
  if (move.Hits.empty()) return "";
  const auto key =
      std::ranges::find_if(move.Keys, [&](const MoveKey& one) { return one.Second >= move.Hits.front() - 0.001f; });
  return key == move.Keys.end() ? "" : key->Pose;
}

}  // namespace

void BattleFighter::Enter(const FighterLook& look) {
  _attribute = int(look.Who.Attribute);
  _appearance = look.Who.AppearanceId;
  _isBoosted = _isPosed = false;
  _flash = 0;
  _fire.PutOut();
  _fire.Load(_attribute);
  Bearing = {};
  Load(_appearance);
  Follow("wait");
  if (Mirrored) Frame(0.7f);  // so that both do not breathe in time
}

void BattleFighter::Pose(std::string_view move) {
  _isPosed = true;
  Play(move);
}

// A fighter that has fallen meanwhile is shown on the ground, without falling again.
void BattleFighter::LetGo() {
  if (std::exchange(_isPosed, false)) Play(_asked == "fall" ? "down" : _asked);
}

void BattleFighter::Lie(std::string_view pose) {
  Strike(pose);
  Frame(1);
}

void BattleFighter::Follow(std::string_view move) {
  _asked = move;
  if (!_isPosed) Play(move);
}

void BattleFighter::Start(::Motion motion, bool isWeak) {
  const std::string_view move = motion == ::Motion::Hurt             ? _struck
                                : motion == ::Motion::Wait && isWeak ? "tired"
                                                                     : BodyMoves[std::size_t(motion)];
  if (!move.empty()) Follow(move);
}

void BattleFighter::Start(const FighterLook::Attack& attack, AttackType type) {
  if (!attack.Move.empty()) Follow(type == AttackType::StepAttack ? "dash" : attack.Move);
}

void BattleFighter::TakeBlow(DamageType reaction, bool breaksGuard) {
  const bool isLow = reaction == DamageType::LowerLight || reaction == DamageType::LowerHeavy;
  _struck = breaksGuard ? "reel" : isLow ? "bent" : "hurt";
  _flash = FlashSeconds;
}

void BattleFighter::Fade(float seconds) {
  _clock += seconds;
  _flash = std::max(0.0f, _flash - seconds);
  _fire.Advance(seconds, _isBoosted);
}

void BattleFighter::PrepareGhosts(EffectPlayer& effects) const {
  for (const char* name : {"attack1", "attack2", "attack3", "strong"})
    effects.Load(Format("shade/{0}/{1}", _appearance, StrikePose(MoveNamed(name, Tool()))), 0.5f);
}

void BattleFighter::LeaveGhosts(EffectPlayer& effects, Point feet) const {
  const std::string pose(StrikePose(Body().Playing()));
  if (pose.empty()) return;
  for (int i = 3; i > 0; --i)
    effects.PlayGhost(_appearance, pose, feet - Point{50 * float(i) * Facing(), 0}, Facing(), Size,
                      ToneOf(_attribute).Main, 0.16f + 0.08f * float(3 - i), 8);
}

void BattleFighter::Draw(Painter& painter) {
  if (Bearing.Alpha <= 0) return;
  painter.Push(Matrix::Move(0, 14));
  _fire.Draw(painter, Size);
  painter.Pop();
  const float shiver = Bearing.Tremble * (std::sin(_clock * 94) > 0 ? 1.0f : -1.0f);
  painter.Push(Matrix::Move(shiver, -Bearing.Lift - Hip) * Matrix::Turn(-Bearing.Turn * Facing()) *
                   Matrix::Scale(Bearing.Stretch.X, Bearing.Stretch.Y) * Matrix::Move(0, Hip),
               Bearing.Alpha);
  const std::vector<DollPiece> pieces = Body().Pieces();
  DrawPieces(painter, pieces, true, _flash > 0 ? White : Bearing.Rim.value_or(White));
  DrawPieces(painter, pieces, false, Bearing.Tint);
  if (_flash > 0) {
    painter.Push({}, 0.8f * _flash / FlashSeconds);
    DrawPieces(painter, pieces, true);
    painter.Pop();
  }
  painter.Pop();
}
