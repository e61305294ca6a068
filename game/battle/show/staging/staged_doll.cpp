#include "game/battle/show/staging/staged_doll.h"

#include "engine/base/format.h"
#include "engine/draw/painter.h"
#include "engine/scene/app.h"
#include "game/core/upward.h"

namespace {

constexpr std::string_view Faces[] = {"firm", "glad", "cool",  "sly",  "gasp", "sleep",
                                      "sing", "blow", "smile", "bite", "lent", "away"};
constexpr float Hip = 128;

// The face that goes with a pose when the cue names none.
std::string_view UsualFace(std::string_view pose) {
  if (pose == "sing") return "sing";
  if (pose == "munch") return "bite";
  return "";
}

}  // namespace

void StagedDoll::Become(int appearance, std::string_view pose) {
  _appearance = appearance;
  _doll = Doll(WearerOf(appearance).value_or(StrangerNumbered(appearance)));
  _doll.Play(pose);
  _pose = pose, _face.clear();
  _isOff = _isTurned = false;
}

void StagedDoll::Load(int appearance, float largest, std::string_view pose) {
  Become(appearance, pose);
  _pictures = LoadDoll(appearance, largest);
  const Rect room = RoomOf(DollPart::Head);
  for (const std::string_view face : Faces) {
    const std::string address = Format("doll/{0}/{1}/{2}", appearance, int(DollPart::Head), face);
    _pictures[address] = App::Get<Pictures>().Load(address, Point{room.W, room.H} * largest);
  }
}

void StagedDoll::Go(Point feet, float size, float step, float steps) {
  X.Go(feet.X, step, steps), Y.Go(feet.Y, step, steps), Size.Go(size, step, steps);
}

void StagedDoll::StandUp(float step, float steps) { Turn.Go(360 * std::round(Turn.To / 360), step, steps); }

void StagedDoll::Return(std::string_view pose) {
  if (_pose != pose) _doll.Play(pose);
  _pose = pose, _face.clear();
  _cut = Cut::Paper;
  _isOff = _isTurned = _isFromBehind = _isBlank = false;
}

void StagedDoll::Take(const StageCue& cue, float step) {
  // A hidden doll appears at its new place, and does not move there.
  const bool appears = std::exchange(_isOff, cue.Has("off")) && !cue.In;
  _isBehind = cue.Has("behind") || (_isBehind && cue.Names.empty());
  for (const std::string& name : cue.Names) {
    if (!HasPose(name)) continue;
    _doll.Play(name);
    _pose = name;
    _isTurned = cue.Has("turned");
    _face = UsualFace(name);
    _isFromBehind = _isBlank = false, _cut = Cut::Paper;
  }
  if (cue.Has("black")) _cut = Cut::Black;
  if (cue.Has("white")) _cut = Cut::White;
  if (cue.Has("grey")) _cut = Cut::Grey;
  if (cue.Has("back")) _isFromBehind = true;
  if (cue.Has("blank")) _isBlank = true;
  if (!cue.Face.empty()) _face = cue.Face;
  const float steps = appears ? 0 : float(cue.In.value_or(3));
  const auto go = [&](Way& way, const std::optional<StageValue>& value) {
    if (value) way.Go(value->After(way.To), step, steps);
  };
  go(X, cue.X), go(Y, cue.Y), go(Size, cue.Size), go(Turn, cue.Turn);
}

Point StagedDoll::PlaceOf(DollPart part, Point at, float step, float facing) const {
  Point place{0, 0};
  for (const DollPiece& piece : _doll.Pieces())
    if (piece.Part == part) place = piece.At(at);
  const float size = Size.At(step);
  return Feet(step) + Point{place.X * size * (_isTurned ? -facing : facing), -place.Y * size};
}

Point StagedDoll::Hand(float step, float facing) const { return PlaceOf(DollPart::FarForearm, {0, 47}, step, facing); }

Point StagedDoll::Head(float step, float facing) const {
  const Rect room = RoomOf(DollPart::Head);
  return PlaceOf(DollPart::Head, {room.X + room.W / 2, room.Y + room.H / 2}, step, facing);
}

void StagedDoll::DrawPieces(Painter& painter, const std::vector<DollPiece>& pieces, bool margin, Color tint) const {
  const std::string_view face = _isFromBehind   ? "away"
                                : _isBlank      ? "lent"
                                : _face.empty() ? _doll.Playing().Face
                                                : _face;
  for (const DollPiece& piece : pieces) {
    const bool isHead = piece.Part == DollPart::Head;
    if (_isFromBehind && piece.Part == DollPart::BackHair) continue;
    const std::string_view variant = margin ? "margin" : isHead ? face : "";
    const auto found =
        _pictures.find(Format("doll/{0}/{1}{2}{3}", _appearance, int(piece.Part), variant.empty() ? "" : "/", variant));
    if (found == _pictures.end() || !found->second) continue;
    painter.Push(piece.At);
    painter.Draw(*found->second, RoomOf(piece.Part), tint);
    painter.Pop();
  }
}

void StagedDoll::Draw(Painter& painter, float step, float facing, Color light, std::optional<Color> rim) const {
  constexpr Color shadow = Color::Hex(0x120A24), grey = Color::Hex(0x8A86A0), paper = Color::Hex(0xFFFFFF);
  const float size = Size.At(step);
  const std::vector<DollPiece> pieces = _doll.Pieces();
  painter.Push(Matrix::Scale(_isTurned ? -facing * size : facing * size, size) * Matrix::Move(0, -Hip) *
               Matrix::Turn(-Turn.At(step)) * Matrix::Move(0, Hip));
  DrawPieces(painter, pieces, true, rim.value_or(light));
  DrawPieces(painter, pieces, false, _cut == Cut::Black ? shadow : _cut == Cut::Grey ? grey : light);
  if (_cut == Cut::White) {
    painter.PushLight();
    for (int i = 0; i < 2; ++i) DrawPieces(painter, pieces, true, paper);
    painter.Pop();
  }
  painter.Pop();
}
