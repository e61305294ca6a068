#include "game/gui/fighter_view.h"

#include <charconv>
#include <cmath>

#include "engine/base/format.h"
#include "engine/draw/painter.h"
#include "engine/scene/app.h"
#include "game/core/upward.h"

namespace {
constexpr float PictureSize = 400, Follow = 0.18f;  // hair and cloth come a little late
}

void FighterView::Load(int appearance) {
  _appearance = appearance;
  _pictures.clear();
}

void FighterView::Play(std::string_view move) {
  _move = &MoveNamed(move);
  _time = 0;
}

bool FighterView::IsPlaying() const { return _move->Loops || _time < _move->Length(); }

bool FighterView::SetAttribute(std::string_view name, std::string_view value) {
  int number = 0;
  std::from_chars(value.data(), value.data() + value.size(), number);
  if (name == "appearance")
    Load(number);
  else if (name == "move")
    Play(value);
  else if (name == "mirrored")
    Mirrored = value == "1";
  else
    return false;
  return true;
}

void FighterView::Frame(float seconds) {
  _time += seconds;
  _sway += seconds;
  const float goal = PoseAt(*_move, _time).Wind;
  _wind += (goal - _wind) * (1 - std::pow(1 - Follow, seconds * 60));
}

PicturePtr FighterView::Picture(DollPart part, bool margin) {
  const bool hurt = part == DollPart::Head && (_move->Name == "hurt" || _move->Name == "fall");
  const std::string address =
      Format("doll/{0}/{1}{2}{3}", _appearance, int(part), margin ? "/margin" : "", hurt ? "/hurt" : "");
  PicturePtr& picture = _pictures[address];
  if (!picture) picture = App::Get<Pictures>().Load(address);
  return picture;
}

void FighterView::Draw(Painter& painter) {
  const auto person = WearerOf(_appearance);
  const FigureLook look = LookOf(person);
  Pose pose = PoseAt(*_move, _time);
  pose.Wind = _wind + 3 * std::sin(_sway * 3.8f);
  const std::vector<DollPiece> pieces = PiecesOf(look, pose);
  painter.Push(Matrix::Move(Box().W / 2, Box().H) * Matrix::Scale(Mirrored ? -Size : Size, Size));
  for (const bool margin : {true, false}) {
    for (const DollPiece& piece : pieces) {
      const PicturePtr picture = Picture(piece.Part, margin);
      if (!picture) continue;
      const bool cloth = piece.Part == DollPart::Scarf || piece.Part == DollPart::Skirt;
      const Matrix lean{1, 0, cloth ? -(pose.Wind - DollWind) * 0.008f : 0, 1, 0, 0};
      painter.Push(piece.At * lean);
      painter.Draw(*picture, {-PictureSize / 2, -PictureSize / 2, PictureSize, PictureSize});
      painter.Pop();
    }
  }
  painter.Pop();
}
