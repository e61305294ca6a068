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
  const Build& build = look.Build;
  const float broad = build.Shoulders;
  const auto atHead = [&](auto draw) {
    pen.Push(0, -74);
    pen.Push(0, -46 * build.Head, pose.Head, build.Head);
    draw();
    pen.Pop();
    pen.Pop();
  };
  const auto at = [&](float x, float y, auto draw) {
    pen.Push(x, y);
    draw();
    pen.Pop();
  };
  const auto nearArm = [&] {
    at(-22 * broad, -64, [&] { Arm(pen, look, pose.NearArm, pose.NearHand, false, pose.Tool); });
  };
  pen.Push(0, pose.Jump - std::max(Standing(look, pose), 18.0f));  // the lower foot stands on the ground
  pen.Push(0, 0, pose.Torso);
  Scarf(pen, look, pose.Wind);
  atHead([&] {
    Gear(pen, look, true);
    pen.Push(0, 0, pose.Wind * 0.22f);
    BackHair(pen, look);
    pen.Pop();
  });
  at(20 * broad, -64, [&] { Arm(pen, look, pose.FarArm, pose.FarHand, true, pose.Tool); });
  pen.Pop();
  at(9 * broad, 0, [&] { Leg(pen, look, pose.FarLeg, pose.FarFoot, true); });
  at(-9 * broad, 0, [&] { Leg(pen, look, pose.NearLeg, pose.NearFoot, false); });
  pen.Push(0, 0, pose.Torso);
  pen.Push(0, 0, 0, broad, 1);
  Skirt(pen, look, pose.Wind);
  Torso(pen, look);
  Neckwear(pen, look);
  pen.Pop();
  const bool raised = std::abs(pose.NearArm) > 95;  // a raised arm goes behind the head
  if (raised) nearArm();
  atHead([&] {
    Head(pen, look);
    Gear(pen, look, false);
  });
  if (!raised) nearArm();
  pen.Pop();
  pen.Pop();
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

void Piece(Pen& pen, const Outline& outline, const Tones& tones, const PieceStyle& style) {
  std::vector<Point> points = Smooth(outline);
  if (pen.Margin) return pen.Poly(points, pen.Margin->Of, {.Line = pen.Margin->Of, .Width = pen.Margin->Width * 2});
  pen.Poly(points, Ink, {.Line = Ink, .Width = style.Ink});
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
