#include "game/gui/fighter_view.h"

#include "engine/base/format.h"
#include "engine/draw/painter.h"
#include "engine/scene/app.h"
#include "game/core/collections.h"
#include "game/core/upward.h"

namespace {

std::string AddressOf(int appearance, DollPart part, std::string_view variant) {
  return Format("doll/{0}/{1}{2}{3}", appearance, int(part), variant.empty() ? "" : "/", variant);
}

auto Missing(const DollPictures& pictures) {
  return std::ranges::find_if(pictures, [](const auto& piece) { return piece.second && !piece.second->Ready(); });
}

}  // namespace

DollPictures LoadDoll(int appearance, float size) {
  DollPictures pictures;
  const auto load = [&](DollPart part, std::string_view variant) {
    const Rect room = RoomOf(part);
    const std::string address = AddressOf(appearance, part, variant);
    pictures[address] = App::Get<Pictures>().Load(address, Point{room.W, room.H} * size);
  };
  for (int part = 0; part <= int(DollPart::FrontGear); ++part) {
    for (const std::string_view variant : {"", "margin"}) load(DollPart(part), variant);
  }
  for (const std::string_view face : {"blink", "hurt", "grin", "spent"}) load(DollPart::Head, face);
  return pictures;
}

// The current doll stays visible until the new one is drawn.
void FighterView::Load(int appearance) {
  _next = appearance;
  const bool stays = _isWhole && IsVisible() && appearance != _appearance;
  _coming = stays ? LoadDoll(appearance, Size) : DollPictures();
  if (!stays) Change();
}

void FighterView::Change() {
  _appearance = _next;
  _coming.clear();
  const std::string_view move = _doll.Playing().Name;
  _doll = Doll(WearerOf(_appearance).value_or(StrangerNumbered(_appearance)));
  _doll.Play(move);
  _pictures.clear();
  _head = {};
}

void FighterView::Play(std::string_view move) { _doll.Play(move); }

void FighterView::Face(std::string_view mood) {
  _mood = mood;
  if (_pictures.empty()) return;
  const Rect room = RoomOf(DollPart::Head);
  const std::string address = AddressOf(_appearance, DollPart::Head, mood);
  _pictures[address] = App::Get<Pictures>().Load(address, Point{room.W, room.H} * Size);
}

bool FighterView::IsPlaying() const { return !_doll.Rests(); }

bool FighterView::SetAttribute(std::string_view name, std::string_view value) {
  if (name == "mirrored") return Mirrored = value == "1", true;
  if (name == "ground") return HasShadow = value == "1", true;
  if (name == "figure") return ReadNumber(value, Size);  // a multiple of its natural size
  return false;
}

void FighterView::Frame(float seconds) {
  if (!_coming.empty() && (!_isWhole || Missing(_coming) == _coming.end())) Change();
  _doll.Advance(seconds);
}

// Loads all pieces together and shows the doll only when all are drawn. Otherwise it would first appear without a face.
bool FighterView::IsWhole(Painter& painter) {
  if (std::exchange(_loadedSize, Size) != Size || _pictures.empty()) {
    _pictures = LoadDoll(_appearance, Size);
    Face(_mood);
    _isWhole = false;
  }
  if (_isWhole) return true;
  const auto missing = Missing(_pictures);
  _isWhole = missing == _pictures.end();
  if (!_isWhole) painter.Draw(*missing->second, {});  // tells the painter that a picture is missing
  return _isWhole;
}

PicturePtr FighterView::Picture(DollPart part, bool margin) {
  std::string_view face = margin ? "margin" : part == DollPart::Head ? _doll.Face() : "";
  if ((face.empty() || face == "blink") && !_mood.empty() && part == DollPart::Head) face = _mood;
  const PicturePtr picture = GetOrDefault(_pictures, AddressOf(_appearance, part, face));
  if (margin || part != DollPart::Head) return picture;
  if (picture) _head.Load(picture);  // the faces for moods are loaded when they are needed
  return _head.Shown();
}

void FighterView::DrawPieces(Painter& painter, const std::vector<DollPiece>& pieces, bool margin, Color tint) {
  if (!IsWhole(painter)) return;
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
  if (HasShadow && IsWhole(painter)) {
    const Point size = Point{220, 30} * Size;
    painter.Draw(*App::Get<Pictures>().Load("effect/shadow"),
                 {(Box().W - size.X) / 2, Box().H - size.Y / 2, size.X, size.Y});
  }
  DrawPieces(painter, pieces, true, Light);
  DrawPieces(painter, pieces, false, Light);
}
