// A paper doll that moves. Its pieces are drawn once and then only moved; hair and cloth come a little late.
#pragma once
#include <string_view>
#include <vector>

#include "game/art/figure.h"

class Doll {
 public:
  Doll() = default;
  explicit Doll(const Person& person) : _look(LookOf(person)) {}

  void Play(const Move& move);  // a move that does not loop rests in its last pose
  void Play(std::string_view name) { Play(MoveNamed(name, _look.Tool)); }
  int Tool() const { return _look.Tool; }  // sword, staff, fan, hammer, sickle; above: bare fists
  void Advance(float seconds);
  const Move& Playing() const { return *_move; }
  bool Rests() const { return !_move->Loops && _time >= _move->Length(); }

  // What its face shows: the move's, or for a moment shut eyes.
  std::string_view Face() const;

  // Where its pieces lie now, from back to front. The picture of a piece fills its RoomOf.
  std::vector<DollPiece> Pieces() const;

 private:
  FigureLook _look = LookOf({});
  Pose Now() const;
  const Move* _move = &MoveNamed("wait");
  Pose _before = PoseNamed("wait");  // where the last move was left
  float _time = 0, _wind = 0, _sway = 0;
};
