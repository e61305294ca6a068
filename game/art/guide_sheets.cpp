// The guide's overlay on every screen: dark corners around an opening, a pointing hand, and the speech bubble.
#include "game/art/palette.h"
#include "game/art/sheets.h"
#include "game/art/widgets.h"

using namespace Colors;

namespace {

// Shared by guide/dusk and the corners of guide/opening, so that both darken the screen equally.
constexpr Color Dusk = Rgb(0x0B1230, 0.74f);

// Darkens the corners around a rounded opening.
void Opening(Pen& pen, Point size) {
  // Ring rounds its inner boxes by the same 22, so that it follows this edge. Change them
  // together.
  constexpr float radius = 22;
  const float w = size.X, h = size.Y;
  // The order is top right, top left, bottom left, bottom right. `corners` must keep it, and so
  // must the angle below, which moves on a quarter turn per corner.
  const Point middles[] = {{w - radius, radius}, {radius, radius}, {radius, h - radius}, {w - radius, h - radius}};
  const Point corners[] = {{w, 0}, {0, 0}, {0, h}, {w, h}};
  for (int corner = 0; corner < 4; ++corner) {
    std::vector<Point> outline{corners[corner]};
    for (int i = 0; i <= 10; ++i) {
      // Corner 0 turns from 0 to -90 degrees, from (w, 22) to (w - 22, 0). Together with the
      // corner point this encloses just the area outside the arc.
      const float turn = -Pi / 2 * (float(corner) + float(i) / 10);
      outline.push_back({middles[corner].X + radius * std::cos(turn), middles[corner].Y + radius * std::sin(turn)});
    }
    pen.Poly(outline, Dusk);
  }
}

void Ring(Pen& pen, Point size) {
  const float w = size.X, h = size.Y;
  // The radius grows with the distance, 22 + 30 = 52 for the outer line, which keeps the lines
  // parallel around the corners.
  for (const auto& [out, alpha] : {std::pair{30.0f, 0.18f}, {17.0f, 0.34f}})
    pen.Box(-out, -out, w + 2 * out, h + 2 * out, 22 + out, {}, {.Line = Gold, .Width = 4, .Alpha = alpha});
  // The ink is wider than the yellow drawn over it and remains as a rim on both sides.
  pen.Box(0, 0, w, h, 22, {}, {.Line = Ink, .Width = 9});
  pen.Box(0, 0, w, h, 22, {}, {.Line = Rgb(0xFFE27A), .Width = 5});
}

// A paper hand. The tip of its finger is at (150, 187).
void Hand(Pen& pen, Point) {
  // The hand is defined upright with its fingertip near (0, 0). Push therefore places the tip
  // exactly and turns the rest around it.
  const Outline sleeve{{-26, 128, true}, {-30, 168, true}, {30, 168, true}, {26, 128, true}};
  const Outline palm{{-30, 74}, {-44, 66}, {-48, 82}, {-38, 108}, {-26, 130},
                     {24, 132}, {36, 110}, {38, 84},  {30, 72},   {0, 66}};
  const Outline finger{{-13, 80, true}, {-13, 14}, {-8, 2}, {0, -1}, {8, 2}, {13, 14}, {13, 80, true}};
  // Draws the three pieces in one colour with a thick line, so that they merge into a single
  // silhouette. It serves for the shadow and then for the paper border.
  const auto all = [&](const Paint& fill, float width) {
    for (const Outline* piece : {&sleeve, &palm, &finger}) pen.Curve(*piece, fill, {.Line = fill, .Width = width});
  };
  pen.Push(150, 187, 152, 1, 1, 0.3f);  // a shadow on all sides, as the hand is turned and mirrored
  all(Ink, 27);
  pen.Pop();
  pen.Push(150, 187, 152);
  all(Paper, 20);
  pen.Curve(sleeve, Down(Rgb(0xFF8A5A), Rgb(0xC42A2A)), {.Line = Ink, .Width = 6});
  pen.Curve(palm, Down(Rgb(0xFFFFFF), Rgb(0xF3DCC0)), {.Line = Ink, .Width = 6});
  pen.Curve(finger, Down(Rgb(0xFFFFFF), Rgb(0xF8E8D2)), {.Line = Ink, .Width = 6});
  // Covers the ink line at the finger's lower end (y = 80), so that finger and palm look like one
  // piece.
  pen.Box(-11, 70, 22, 16, 0, Rgb(0xFBEEDD));
  for (const float x : Numbers{14, 26})
    pen.Poly({{x, 78}, {x, 100}}, {}, {.Line = Ink, .Width = 3.5f, .Alpha = 0.8f, .Open = true});
  pen.Box(-29, 144, 58, 9, 0, Gold);
  pen.Oval(0, 132, 6, 6, Down(Rgb(0xFFE9A8), Rgb(0xC98A2A)), {.Line = Ink, .Width = 2.2f});
  pen.Pop();
}

// Side: where the navigator stands; 0: she is not shown.
template <int Side>
void Speech(Pen& pen, Point size) {
  const float w = size.X, h = size.Y;
  // The tail is given for the left side. On the right x becomes w - x: at a width of 770, -62
  // turns into 832.
  const auto tail = [&](std::vector<Point> points) {
    if (Side > 0)
      for (Point& point : points) point.X = w - point.X;
    return points;
  };
  pen.Soft(6, 16, w - 12, h - 4, 22, 34, Ink, 0.8f);
  // The outlined tail comes before the box, which hides its base. The smaller tail without a line
  // comes after it and covers the box's border where the two meet.
  if (Side != 0) pen.Poly(tail({{10, 104}, {-62, 156}, {10, 154}}), Paper0, {.Line = Ink, .Width = 5});
  pen.Box(0, 0, w, h, 22, Down(Rgb(0xFFFDF6), Rgb(0xF8EEDB)), {.Line = Ink, .Width = 3.5f});
  if (Side != 0) pen.Poly(tail({{12, 107}, {-54, 152.5f}, {12, 151}}), Rgb(0xFCF6E9));
  pen.Box(9, 9, w - 18, h - 18, 15, {}, {.Line = Paper2, .Width = 2});
}

void Name(Pen& pen, Point size) {
  const float w = size.X, h = size.Y;
  pen.Poly({{0, 0}, {w, 0}, {w - 16, h}, {0, h}}, Across(Rgb(0xA81226), Rgb(0xF0503C)), {.Line = Paper, .Width = 3.5f});
}

// Hand ignores the size it is given, so it is the one entry wrapped in Fixed. The others stretch
// with their size.
constexpr Sheet Sheets[] = {
    {"guide/dusk", {{32, 32}, 0, 4}, [](Pen& pen, Point s) { pen.Box(0, 0, s.X + 1, s.Y + 1, 0, Dusk); }},
    {"guide/opening", {{64, 64}, 0, 24}, Opening},
    {"guide/ring", {{96, 96}, 36, 30}, Ring},
    Fixed({"guide/hand", {{190, 215}, 12}, Hand}),
    {"guide/speech/left", {{770, 218}, 70}, Speech<-1>},
    {"guide/speech/right", {{770, 218}, 70}, Speech<1>},
    {"guide/speech/none", {{770, 218}, 70}, Speech<0>},
    {"guide/name", {{262, 48}, 4}, Name},
};

}  // namespace

std::span<const Sheet> GuideSheets() { return Sheets; }
