#include "game/art/doll.h"

#include <cmath>

namespace {

constexpr float Follow = 0.18f;  // in each 1/60 s, hair and cloth come closer to the pose's wind by this share
constexpr float BlendSeconds = 0.07f;

// Skews a piece of cloth that was drawn in one wind, so that it suits another. It stays where it is fastened.
Matrix Lean(const FigureLook& look, DollPart part, float wind) {
  const float more = wind - DollWind;
  if (part == DollPart::Skirt) return {1, 0, -more / 144, 1, -more / 18, 0};
  if (look.Scarf == 1) return {1, more / 132, 0, 1, 0, more / 22};  // the ends fly
  return {1, 0, -more / 128, 1, -more * 76 / 128, 0};               // a cape swings
}

}  // namespace

// For a moment, a new move is blended with the pose in which the last one was left.
Pose Doll::Now() const {
  const Pose pose = PoseAt(*_move, _time);
  return _time < BlendSeconds ? Between(_before, pose, _time / BlendSeconds) : pose;
}

void Doll::Play(const Move& move) {
  _before = move.AtOnce ? PoseAt(move, 0) : Now();
  _move = &move;
  _time = 0;
}

void Doll::Advance(float seconds) {
  _time += seconds;
  _sway += seconds;
  _wind += (PoseAt(*_move, _time).Wind - _wind) * (1 - std::pow(1 - Follow, seconds * 60));
}

std::string_view Doll::Face() const {
  constexpr float every = 3.7f, shut = 0.13f;
  const bool blinks = _move->Face.empty() && std::fmod(_sway + float(_look.Id % 30) * 0.1f, every) < shut;
  return blinks ? "blink" : _move->Face;
}

std::vector<DollPiece> Doll::Pieces() const {
  Pose pose = Now();
  pose.Wind = _wind + 3 * std::sin(_sway * 3.8f);
  std::vector<DollPiece> pieces = PiecesOf(_look, pose);
  for (DollPiece& piece : pieces) {
    if (piece.Part == DollPart::Scarf || piece.Part == DollPart::Skirt)
      piece.At = piece.At * Lean(_look, piece.Part, pose.Wind);
  }
  return pieces;
}
