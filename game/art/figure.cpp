#include "game/art/figure.h"

#include <algorithm>
#include <cmath>

#include "game/art/puppet.h"

namespace {

constexpr float Degree = Pi / 180;

// How far the lower foot is below the hip.
float Standing(const FigureLook& look, const Pose& pose) {
  const auto foot = [&](float upper, float lower) {
    return look.Build.Legs * (55 * std::cos(upper * Degree) + 64 * std::cos((upper + lower) * Degree));
  };
  return std::max(foot(pose.NearLeg, pose.NearFoot), foot(pose.FarLeg, pose.FarFoot));
}

// Draws every piece once, from back to front.
void Pass(Pen& pen, const FigureLook& look, const Pose& pose) {
  for (const DollPiece& piece : PiecesOf(look, pose)) {
    pen.To.Push(piece.At);
    DrawPart(pen, look, piece.Part, pose.Wind);
    pen.Pop();
  }
}

const Outline Petals[] = {
    {{0, -20, true}, {16, -48}, {10, -80}, {0, -96, true}, {-10, -80}, {-16, -48}},
    {{0, -22, true}, {22, -44}, {24, -74}, {8, -92}, {0, -78, true}, {-8, -92}, {-24, -74}, {-22, -44}},
    {{-7, -24, true},
     {-9, -60, true},
     {-24, -66, true},
     {0, -98, true},
     {24, -66, true},
     {9, -60, true},
     {7, -24, true}},
    {{0, -24, true}, {26, -52}, {30, -88, true}, {10, -72}, {-8, -50}},
    {{-12, -26, true}, {-20, -62}, {-6, -94}, {22, -96, true}, {8, -76}, {4, -50}, {12, -28, true}},
    {{0, -26, true}, {18, -58, true}, {0, -96, true}, {-18, -58, true}}};

}  // namespace

std::vector<DollPiece> PiecesOf(const FigureLook& look, const Pose& pose) {
  using enum DollPart;
  const Build& build = look.Build;
  const float broad = build.Shoulders;
  const auto joint = [](float x, float y, float turn) { return Matrix::Move(x, y) * Matrix::Turn(turn); };
  const float height = std::max(Standing(look, pose), 18.0f);  // of the hip: the lower foot stands on the ground
  const Matrix hip = Matrix::Move(0, pose.Jump - height);
  const Matrix chest = hip * Matrix::Turn(pose.Torso), body = chest * Matrix::Scale(broad, 1);
  const Matrix head = chest * joint(0, -74 - 46 * build.Head, pose.Head) * Matrix::Scale(build.Head, build.Head);
  const Matrix farArm = chest * joint(20 * broad, -64, pose.FarArm), farHand = farArm * joint(0, 41, pose.FarHand);
  const Matrix nearArm = chest * joint(-22 * broad, -64, pose.NearArm),
               nearHand = nearArm * joint(0, 41, pose.NearHand);
  const Matrix farLeg = hip * joint(9 * broad, 0, pose.FarLeg), nearLeg = hip * joint(-9 * broad, 0, pose.NearLeg);
  const float shin = 55 * build.Legs;
  constexpr float lengths[] = {64, 36, 80};  // of the coats; who sits has them on the ground, who lies along the legs
  const float hangs = std::max(lengths[look.Coat] * std::cos(pose.Torso * Degree), 1.0f);
  const Matrix coat = body * Matrix::Scale(1, std::min(1.0f, (height + 8) / hangs));
  std::vector<DollPiece> pieces = {
      {Scarf, chest},
      {BackGear, head},
      {BackHair, head * Matrix::Turn(pose.Wind * 0.22f)},
      {FarUpperArm, farArm},
      {FarTool, farHand * joint(0, 47, pose.Tool)},
      {FarForearm, farHand},
      {FarPin, farArm},
      {FarThigh, farLeg},
      {FarShin, farLeg * joint(0, shin, pose.FarFoot)},
      {NearThigh, nearLeg},
      {NearShin, nearLeg * joint(0, shin, pose.NearFoot)},
      {Skirt, coat},
      {Torso, body},
      {Neckwear, body},
      {Head, head},
      {FrontGear, head},
  };
  const std::initializer_list<DollPiece> arm = {{NearUpperArm, nearArm}, {NearForearm, nearHand}, {NearPin, nearArm}};
  const bool raised = std::abs(pose.NearArm) > 95;  // a raised arm goes behind the head
  pieces.insert(raised ? pieces.end() - 2 : pieces.end(), arm);
  return pieces;
}

Rect RoomOf(DollPart part) {
  // In the order of the parts.
  constexpr Rect rooms[] = {{-148, -96, 180, 164}, {-128, -156, 252, 180}, {-145, -133, 270, 310}, {-30, -20, 60, 80},
                            {-90, -156, 182, 236}, {-45, -22, 82, 96},     {-9, -10, 18, 18},      {-34, -27, 68, 110},
                            {-30, -27, 76, 110},   {-34, -27, 68, 110},    {-30, -27, 76, 110},    {-62, -25, 108, 116},
                            {-41, -88, 80, 106},   {-38, -92, 76, 44},     {-30, -20, 60, 80},     {-45, -22, 82, 96},
                            {-9, -10, 18, 18},     {-74, -87, 148, 170},   {-95, -129, 186, 124}};
  return rooms[int(part)];
}

void DrawPart(Pen& pen, const FigureLook& look, DollPart part, float wind) {
  switch (part) {
    case DollPart::Scarf:
      return Scarf(pen, look, wind);
    case DollPart::BackGear:
      return Gear(pen, look, true);
    case DollPart::BackHair:
      return BackHair(pen, look);
    case DollPart::FarUpperArm:
      return UpperArm(pen, look, true);
    case DollPart::FarTool:
      return HeldTool(pen, look);
    case DollPart::FarForearm:
      return Forearm(pen, look, true);
    case DollPart::FarThigh:
      return Thigh(pen, look, true);
    case DollPart::FarShin:
      return Shin(pen, look, true);
    case DollPart::NearThigh:
      return Thigh(pen, look, false);
    case DollPart::NearShin:
      return Shin(pen, look, false);
    case DollPart::Skirt:
      return Skirt(pen, look, wind);
    case DollPart::Torso:
      return Torso(pen, look);
    case DollPart::Neckwear:
      return Neckwear(pen, look);
    case DollPart::NearUpperArm:
      return UpperArm(pen, look, false);
    case DollPart::NearForearm:
      return Forearm(pen, look, false);
    case DollPart::FarPin:
    case DollPart::NearPin:
      return Pin(pen, 0, -1);
    case DollPart::Head:
      return Head(pen, look);
    case DollPart::FrontGear:
      return Gear(pen, look, false);
  }
}

void Piece(Pen& pen, const Outline& outline, const Tones& tones, const PieceStyle& style) {
  std::vector<Point> points = Smooth(outline);
  if (pen.Margin) return pen.Poly(Grown(points, pen.Margin->Width), pen.Margin->Of);
  pen.Poly(Grown(points, style.Ink / 2), Ink);
  pen.Poly(points, Mix(tones[0], Rgb(0xFFFFFF), 0.55f));
  for (Point& point : points) point = point + Point{style.ShiftX, style.ShiftY};
  pen.Poly(points, Down(tones[0], tones[1]));
}

float HeadHeight(const FigureLook& look, const Pose& pose) {
  return Standing(look, pose) + (74 + 46 * look.Build.Head) * std::cos(pose.Torso * Degree) - pose.Jump;
}

void DrawFigure(Pen& pen, const FigureLook& look, const Pose& pose, float margin, Color edge) {
  if (margin > 0) {
    pen.Margin = {edge, margin};
    Pass(pen, look, pose);
    pen.Margin.reset();
  }
  Pass(pen, look, pose);
}

void DrawFigure(Pen& pen, const Person& person, const Pose& pose, float margin) {
  DrawFigure(pen, LookOf(person), pose, margin);
}

void Crest(Pen& pen, int id, const Paint& color, bool ring, const Stroke& stroke) {
  const int count = 3 + Pick(id, 20, 6);
  const std::vector<Point> petal = Smooth(Petals[Pick(id, 21, int(std::size(Petals)))]);
  const float breadth = std::min(1.0f, 5.2f / float(count) + 0.12f);
  for (int i = 0; i < count; ++i) {
    const float angle = float(i) * 2 * Pi / float(count), c = std::cos(angle), s = std::sin(angle);
    std::vector<Point> turned;
    for (const Point& p : petal) turned.push_back({p.X * breadth * c - p.Y * s, p.X * breadth * s + p.Y * c});
    pen.Poly(turned, color, stroke);
  }
  pen.Oval(0, 0, 12, 12, color, stroke);
  if (!ring) return;
  Stroke line = stroke;
  line.Line = color;
  line.Width = 5;
  pen.Oval(0, 0, 104, 104, {}, line);
}
