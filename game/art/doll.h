// An animated paper doll. Its pieces are drawn once and then only moved. Hair and cloth follow with a delay.
#pragma once
#include <string_view>
#include <vector>

#include "game/art/figure.h"

class Doll {
 public:
  Doll() = default;
  explicit Doll(const Person& person) : _look(LookOf(person)) {}

  void Play(const Move& move);  // a move that does not loop ends in its last pose
  void Play(std::string_view name) { Play(MoveNamed(name, _look.Tool)); }
  int Tool() const { return _look.Tool; }  // sword, staff, fan, hammer, sickle; higher: bare fists
  void Advance(float seconds);
  const Move& Playing() const { return *_move; }
  bool Rests() const { return !_move->Loops && _time >= _move->Length(); }

  // The face of the current move, or closed eyes while the doll blinks.
  std::string_view Face() const;

  // The current places of all pieces, from back to front. The picture of a piece fills its RoomOf.
  std::vector<DollPiece> Pieces() const;

 private:
  FigureLook _look = LookOf({});
  Pose Now() const;
  const Move* _move = &MoveNamed("wait");
  Pose _before = PoseNamed("wait");  // the pose in which the last move was left
  float _time = 0, _wind = 0, _sway = 0;
};
