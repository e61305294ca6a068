#include "game/gui/fighter_view.h"

#include <charconv>
#include <cstdlib>

#include "engine/base/format.h"
#include "engine/draw/painter.h"
#include "engine/scene/app.h"
#include "game/core/upward.h"

void FighterView::Load(int appearance) {
  _appearance = appearance;
  const Move& move = _doll.Playing();
  _doll = Doll(WearerOf(appearance).value_or(StrangerNumbered(appearance)));
  _doll.Play(move);
  _pictures.clear();
}

void FighterView::Play(std::string_view move) { _doll.Play(MoveNamed(move)); }

bool FighterView::IsPlaying() const { return !_doll.Rests(); }

bool FighterView::SetAttribute(std::string_view name, std::string_view value) {
  int number = 0;
  std::from_chars(value.data(), value.data() + value.size(), number);
  if (name == "appearance")
    Load(number);
  else if (name == "move")
    Play(value);
  else if (name == "mirrored")
    Mirrored = value == "1";
  else if (name == "figure")  // a share of its natural size
    Size = std::strtof(std::string(value).c_str(), nullptr);
  else
    return false;
  return true;
}

void FighterView::Frame(float seconds) { _doll.Advance(seconds); }

PicturePtr FighterView::Picture(DollPart part, bool margin) {
  const std::string_view face = part == DollPart::Head && !margin ? _doll.Playing().Face : "";
  const std::string address =
      Format("doll/{0}/{1}{2}{3}{4}", _appearance, int(part), margin ? "/margin" : "", face.empty() ? "" : "/", face);
  PicturePtr& picture = _pictures[address];
  if (!picture) {
    const Rect room = RoomOf(part);
    picture = App::Get<Pictures>().Load(address, Point{room.W, room.H} * Size);
  }
  return picture;
}

void FighterView::DrawPieces(Painter& painter, const std::vector<DollPiece>& pieces, bool margin, Color tint) {
  painter.Push(Matrix::Move(Box().W / 2, Box().H) * Matrix::Scale(Mirrored ? -Size : Size, Size));
  for (const DollPiece& piece : pieces) {
    const PicturePtr picture = Picture(piece.Part, margin);
    if (!picture) continue;
    painter.Push(piece.At);
    painter.Draw(*picture, RoomOf(piece.Part), tint);
    painter.Pop();
  }
  painter.Pop();
}

void FighterView::Draw(Painter& painter) {
  const std::vector<DollPiece> pieces = _doll.Pieces();
  DrawPieces(painter, pieces, true);
  DrawPieces(painter, pieces, false);
}

void FighterView::DrawTinted(Painter& painter, Color tint) { DrawPieces(painter, _doll.Pieces(), false, tint); }
