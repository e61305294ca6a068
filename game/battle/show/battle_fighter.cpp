#include "game/battle/show/battle_fighter.h"

#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "engine/draw/painter.h"
#include "engine/scene/app.h"
#include "game/art/palette.h"

namespace {

// By Motion. Who falls stays down until it gets up; a fighter that attacks plays the attack's own move.
constexpr std::string_view BodyMoves[] = {"wait",  "step", "back", "guard", "guard", "charge",
                                          "burst", "hurt", "lose", "",      "getup", ""};
constexpr Color Shadow = Color::Hex(0x120A24);
constexpr float TrailSeconds = 0.3f, BlinkSeconds = 0.12f;

}  // namespace

void BattleFighter::Enter(const FighterLook& look) {
  _attribute = int(look.Who.Attribute);
  _isBlack = _isBoosted = _hasWon = false;
  _aura = App::Get<Pictures>().Load(Format("effect/aura/{0}", _attribute));
  Load(look.Who.AppearanceId);
  Play("wait");
}

void BattleFighter::Start(::Motion motion) {
  const std::string_view move = motion == ::Motion::Wait && _hasWon ? "win" : BodyMoves[std::size_t(motion)];
  if (!move.empty()) Play(move);
}

void BattleFighter::Start(const FighterLook::Attack& attack, bool strong) {
  if (!attack.Move.empty()) Play(attack.Move);
  _trail = strong ? 2 * TrailSeconds : TrailSeconds;
}

void BattleFighter::Celebrate() {
  _hasWon = true;
  Play("win");
}

void BattleFighter::Blink() { _blink = BlinkSeconds; }

void BattleFighter::Fade(float seconds) {
  _clock += seconds;
  _blink = std::max(0.0f, _blink - seconds);
  _trail = std::max(0.0f, _trail - seconds);
}

void BattleFighter::Draw(Painter& painter) {
  if (_isBlack) return DrawTinted(painter, Shadow);
  const float forward = Mirrored ? -1 : 1;
  if (_isBoosted && _aura) {
    const float breath = 1.25f + 0.06f * std::sin(_clock * 9);
    painter.Push(Matrix::Scale(breath, breath + 0.05f * std::sin(_clock * 13)));
    painter.Draw(*_aura, {-130, -325, 260, 340});
    painter.Pop();
  }
  const float trail = std::min(1.0f, _trail / TrailSeconds);
  for (int i = 3; trail > 0 && i > 0; --i) {
    painter.Push(Matrix::Move(-forward * 40 * float(i) * trail, 0), (0.14f + 0.07f * float(3 - i)) * trail);
    painter.PushLight();
    DrawTinted(painter, ToneOf(_attribute).Main);
    painter.Pop();
    painter.Pop();
  }
  FighterView::Draw(painter);
  if (_blink <= 0) return;
  painter.Push({}, 0.22f * _blink / BlinkSeconds);
  painter.PushLight();
  DrawTinted(painter, {});
  painter.Pop();
  painter.Pop();
}
