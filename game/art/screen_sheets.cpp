// Parts of single screens: the home screen's buttons, the bar at the bottom, the lights of a victory.
#include <cmath>

#include "game/art/card.h"
#include "game/art/icons.h"
#include "game/art/scene.h"
#include "game/art/sheets.h"
#include "game/art/widgets.h"

using namespace Colors;

namespace {

constexpr Color White = Rgb(0xFFFFFF);

// A button's face at any size, with its shadow and lower edge.
struct Face {
  Paint Of;
  Color Lip;
  // LipHeight is also how far the shadow drops. Outline has a default, so a list of five values is
  // enough for a Face.
  float Radius, LipHeight, Blur, Outline = 2.5f;
};
// Works from back to front: the shadow, the full size in the lip's colour, then a face that is
// shorter by LipHeight. What the face leaves free at the bottom is the lower edge: at a height of
// 92 and a lip of 6, the face is 86 high.
void DrawFace(Pen& pen, Point size, const Face& face) {
  pen.Soft(2, face.LipHeight, size.X - 4, size.Y, face.Radius, face.Blur, Ink, 0.55f);
  pen.Box(0, 0, size.X, size.Y, face.Radius, face.Lip, {.Line = Ink, .Width = face.Outline});
  pen.Box(0, 0, size.X, size.Y - face.LipHeight, face.Radius, face.Of);
}

// The top 6 units stay half transparent and shade the screen behind. The bright line from 6 to 10
// covers the step at 8, where the solid part begins. The mist bands have fixed positions that suit
// a width of 1334.
void Footer(Pen& pen, Point size) {
  pen.Box(0, 0, size.X, size.Y, 0, Ink, {.Alpha = 0.35f});
  pen.Box(0, 8, size.X, size.Y - 8, 0, Down(Night2, Night0));
  pen.Box(0, 6, size.X, 4, 0, Across(Rgb(0xFF8A4A), Gold, Rgb(0xFF8A4A)));
  DrawMistBand(pen, 60, 54, 380, 14, Rgb(0x8FA6E8), 0.12f);
  DrawMistBand(pen, 820, 40, 420, 14, Rgb(0x8FA6E8), 0.12f);
}

// Light from behind, in the colour of festival lamps.
void Rays(Pen& pen, Point size) {
  const float x = size.X / 2, y = size.Y / 3;
  pen.Glow(x, y - 10, 620, Rgb(0xFFB84A), 0.55f, 380);
  // Twenty wedges, one for each tenth of pi, go once round the circle; each fills 0.14 of its
  // 0.314 radians. At 1334 by 750 the farthest corner is about 834 from the centre, so a radius of
  // 1000 reaches beyond the edges.
  for (int i = 0; i < 20; ++i) {
    const float angle = float(i) * Pi / 10;
    pen.Poly(Wedge(x, y, 1000, angle + 0.08f, angle + 0.22f), Rgb(0xFFE9A0), {.Alpha = 0.12f, .Light = true});
  }
}

void Confetti(Pen& pen, Point size) {
  constexpr Color colors[] = {Rgb(0xFFC23A), Rgb(0xFF6A4A), Rgb(0x5FD0FF), Rgb(0xB98CFF), Rgb(0x7EE0A0), Paper};
  for (int i = 0; i < 46; ++i) {
    // Position, turn and size read Share at starts 60 apart. The 46 pieces therefore share no
    // draws, which would change with more than 60. The constant 9 as seed gives the same picture
    // each time.
    pen.Push(Share(9, i) * size.X, Share(9, 60 + i) * size.Y, Share(9, 120 + i) * 360, 0.8f + Share(9, 180 + i));
    pen.Box(-7, -4, 14, 8, 1.5f, colors[i % 6]);
    pen.Pop();
  }
}

// One of the two largest buttons of the home screen.
void GreatButton(Pen& pen, Point size, std::string_view icon, const Face& face) {
  const float w = size.X, h = size.Y;
  DrawFace(pen, size, face);
  // Keeps rays and mist 5 inside the face and off the lower edge. At a height of 138 and a lip of
  // 9 the face ends at 129 and the clip at 124.
  pen.Clip(5, 5, w - 10, h - 19, 17);
  // Nine steps of 0.7 radians make 6.3, almost exactly one full turn, so the rays meet without a
  // visible seam.
  for (int i = 0; i < 9; ++i) {
    const float angle = float(i) * 0.7f;
    pen.Poly(Wedge(w - 70, h * 0.44f, 420, angle, angle + 0.35f), White, {.Alpha = 0.13f});
  }
  DrawMistBand(pen, 10, h - 46, 170, 12, White, 0.2f);
  // Ends the clip, so the highlight and the icon are drawn free of it.
  pen.Pop();
  pen.Box(18, 5, w - 36, 4, 2, White, {.Alpha = 0.6f});
  DrawIcon(pen, icon, w - 58, h * 0.44f, 96);
}

// The button that draws cards: as high as two buttons, with room for the price.
void DrawButton(Pen& pen, Point size, const Face& face) {
  DrawFace(pen, size, face);
  pen.Box(18, 5, size.X - 36, 4, 2, White, {.Alpha = 0.75f});
}

void EventStrip(Pen& pen, Point size) {
  pen.Soft(4, 8, size.X - 8, size.Y - 2, 14, 12, Ink, 0.5f);
  pen.Box(0, 0, size.X, size.Y, 16, Across(Rgb(0x3A1F78), Rgb(0x7C3FB0), Rgb(0xD8558A)), {.Line = Ink, .Width = 2.5f});
  const float x = size.X, y = size.Y / 2;
  pen.Poly({{x - 32, y - 15}, {x - 16, y}, {x - 32, y + 15}}, White);
}

// The division is cut to a whole number: a width of 700 gives 8 lamps. The middle of the rope sags
// by 26 and a lamp reaches about 47 below it, which fits a height of 90.
void Lanterns(Pen& pen, Point size) { DrawLanterns(pen, {0, 0}, {size.X, 0}, int(size.X / 78), 26, 1.05f); }

// The background of the gacha: a crest in the sky of another world.
void GachaScene(Pen& pen, Point size) {
  // The light at 0.47 of the width stands almost behind the crest and the centre of the rays, both
  // at 0.48. These follow the landscape because they lie over it.
  DrawScene(pen, {Hour::Void, Place::Shrine, 15, 0.62f, 0.47f}, size.X, size.Y);
  pen.Push(size.X * 0.48f, 350, 10, 3.3f);
  Crest(pen, 197194, Rgb(0xFFE0F4), true, {.Alpha = 0.13f});
  pen.Pop();
  for (int i = 0; i < 18; ++i) {
    const float angle = float(i) * Pi / 9;
    pen.Poly(Wedge(size.X * 0.48f, 330, 1100, angle + 0.06f, angle + 0.2f), Rgb(0xFFE6F6),
             {.Alpha = 0.08f, .Light = true});
  }
  DrawLanterns(pen, {size.X * 0.2f, 96}, {size.X * 0.8f, 96}, 11, 24, 0.8f);
}

// The background of a result: light behind the winner on the left.
void ResultScene(Pen& pen, Point size) {
  DrawScene(pen, {Hour::Dusk, Place::Town, 33, 0.6f, 0.2f}, size.X, size.Y);
  // The veil dims the town before the glow and the rays are added, so they keep their full
  // strength.
  pen.Box(0, 0, size.X, size.Y, 0, Night0, {.Alpha = 0.28f});
  pen.Glow(270, 380, 520, Rgb(0xFFB84A), 0.7f);
  for (int i = 0; i < 20; ++i) {
    const float angle = float(i) * Pi / 10;
    pen.Poly(Wedge(270, 390, 1200, angle + 0.05f, angle + 0.19f), Rgb(0xFFE9A0), {.Alpha = 0.1f, .Light = true});
  }
  // The two ropes meet at 0.525 of the width and at the same height, so they look tied to one
  // point. Their outer ends lie outside the picture. At a width of 1334 the lamps are about 80 and
  // 82 apart, which hides the change of rope.
  DrawLanterns(pen, {-20, 20}, {size.X * 0.525f, 20}, 9, 24, 0.95f);
  DrawLanterns(pen, {size.X * 0.525f, 20}, {size.X + 26, 20}, 8, 24, 0.95f);
}

// Shared by several rows below. The lambdas read these paints when they draw, so the table can be
// constexpr although the paints are not.
const Paint Cream = Down(White, Rgb(0xF0E4CC)), Golden = Down(Rgb(0xFFF0A8), Rgb(0xFFB52E));
constexpr Color CreamLip = Rgb(0xB3A488), GoldenLip = Rgb(0xB4560C);

constexpr Sheet Sheets[] = {
    {"gacha/scene", {{1334, 750}}, GachaScene},
    {"result/scene", {{1334, 750}}, ResultScene},
    {"ui/lanterns", {{700, 90}, 70}, Lanterns},
    {"ui/rays", {{1334, 750}}, Rays},
    {"ui/confetti", {{1334, 750}}, Confetti},
    {"home/shade",
     {{1334, 96}},
     [](Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, 0, Down(Fade(Night0, 0.85f), Fade(Night0, 0))); }},
    {"ui/dim", {{32, 32}, 0, 8}, [](Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, 0, Fade(Night0, 0.62f)); }},
    {"ui/footer", {{1334, 114}}, Footer},
    {"ui/footer/button", {{198, 92}, 14}, [](Pen& pen, Point s) { DrawFace(pen, s, {Cream, CreamLip, 18, 6, 10}); }},
    {"ui/footer/gacha", {{236, 118}, 14}, [](Pen& pen, Point s) { DrawFace(pen, s, {Golden, GoldenLip, 18, 6, 10}); }},
    {"ui/button/side",
     {{88, 86}, 14},
     [](Pen& pen, Point s) {
       pen.Soft(2, 6, s.X - 4, s.Y - 4, 18, 8, Ink, 0.5f);
       pen.Box(0, 0, s.X, s.Y, 18, Down(Paper0, Rgb(0xEFE2C8)), {.Line = Ink, .Width = 2.5f});
     }},
    {"ui/button/campaign",
     {{186, 56}, 14},
     [](Pen& pen, Point s) { DrawFace(pen, s, {Down(Rgb(0xFF9AC0), Rgb(0xE0457F)), Rgb(0x8C1F52), 16, 5, 8}); }},
    {"ui/button/campaign/rest",
     {{186, 56}, 14},
     [](Pen& pen, Point s) { DrawFace(pen, s, {Down(Rgb(0x7A7FA8), Rgb(0x4E5480)), Rgb(0x262B4A), 16, 5, 8}); }},
    Fixed({"ui/button/menu",
           {{62, 56}, 2},
           [](Pen& pen, Point s) {
             pen.Box(0, 0, s.X, s.Y, 14, Night3, {.Line = Ink, .Width = 2.5f});
             pen.Box(0, 0, s.X, s.Y - 5, 14, Down(Rgb(0x5A78DC), Rgb(0x2F46A0)));
             DrawIcon(pen, "menu", s.X / 2, s.Y / 2, 50);
           }}),
    {"ui/button/quest",
     {{258, 138}, 28},
     [](Pen& pen, Point s) {
       // The values follow the order of Face: paint, lip colour, radius, lip height, blur and
       // outline.
       GreatButton(pen, s, "quest", {Down(Rgb(0x5FD0FF), Rgb(0x1F74D8)), Rgb(0x0C3A86), 22, 9, 18, 3});
     }},
    {"ui/button/battle",
     {{258, 138}, 28},
     [](Pen& pen, Point s) {
       GreatButton(pen, s, "battle", {Down(Rgb(0xFF9A6A), Rgb(0xE03A34)), Rgb(0x8C1626), 22, 9, 18, 3});
     }},
    {"ui/event", {{530, 66}, 18}, EventStrip},
    {"ui/draw/primary",
     {{330, 104}, 26},
     [](Pen& pen, Point s) {
       DrawButton(pen, s, {Down(Rgb(0xFFE88A), Rgb(0xFFC23A), Rgb(0xFFA526)), GoldenLip, 22, 9, 16, 3});
     }},
    {"ui/draw/secondary",
     {{220, 104}, 26},
     [](Pen& pen, Point s) { DrawButton(pen, s, {Down(White, Rgb(0xF0E6D2)), CreamLip, 22, 9, 16, 3}); }},
    {"ui/draw/selected",
     {{220, 104}, 26},
     [](Pen& pen, Point s) { DrawButton(pen, s, {Down(Rgb(0x4A68D0), Rgb(0x24357F)), Rgb(0x0D1540), 22, 9, 16, 3}); }},
};

}  // namespace

std::span<const Sheet> ScreenSheets() { return Sheets; }
