// The screen before a match: one half for each player, divided by lightning.
#include <algorithm>
#include <charconv>

#include "game/art/card.h"
#include "game/art/family.h"
#include "game/art/sheets.h"
#include "game/art/widgets.h"

namespace {

constexpr float Overlap = 64;
constexpr Color Cream = Rgb(0xFFF3C4), Lightning = Rgb(0xFFC23A), White = Rgb(0xFFFFFF);

// The line between the halves, from top to bottom, relative to the centre. For a height of 750.
constexpr Point Crack[] = {{37, 0}, {-39, 400}, {45, 372}, {-63, 750}};

std::vector<Point> CrackIn(Point size) {
  std::vector<Point> points;
  for (const Point& at : Crack) points.push_back({size.X / 2 + at.X, size.Y * at.Y / 750});
  return points;
}

// The background of a player's favourite card, as large as half the screen. Attribute 0: no opponent yet.
void Half(Pen& pen, int attribute, int id, float w, float h) {
  if (attribute == 0) {
    pen.Box(0, 0, w, h, 0, Down(Colors::Night1, Colors::Night2));
    pen.Glow((w - Overlap) / 2 - 33, h * 0.42f, 430, Rgb(0x7C9AF0), 0.7f);
    for (const auto& [x, y, length] : Rows<3>{{0.22f, 0.3f, 260}, {0.6f, 0.42f, 300}, {0.34f, 0.56f, 220}})
      DrawMistBand(pen, w * x, h * y, length, 16, White, 0.08f);
    return;
  }
  const AttributeTone& tone = ToneOf(attribute);
  pen.Box(0, 0, w, h, 0, Down(Mix(tone.Deep, tone.Ground, 0.55f), tone.Deep, tone.Main));
  DrawPattern(pen, attribute, w, h, id * 7, 1.1f);
  const float x = (w - Overlap) / 2 - 33;  // centre of the doll
  pen.Glow(x, h / 3, 470, tone.Light, 0.75f);
  pen.Push(x, h * 0.315f, float(Pick(id, 22, 60)), 2.7f);
  Crest(pen, id, Cream, true, {.Alpha = 0.34f});
  pen.Pop();
  DrawPetals(pen, id, w, h * 0.7f, 16, Cream);
}

// versus/10/1011/30/1071: attribute and character of both players.
void Versus(const Request& r) {
  const float w = r.Size.X, h = r.Size.Y;
  const std::vector<Point> crack = CrackIn(r.Size);
  const int attributes[] = {r.Address.Number(1), r.Address.Number(3)};
  for (const int side : {0, 1}) {
    std::vector<Point> shape = crack;
    const float edge = side ? w : 0;
    shape.insert(shape.begin(), {edge, 0});
    shape.push_back({edge, h});
    r.To.Push();
    r.To.To.Clip(shape);
    if (side) r.To.Push(w, 0, 0, -1, 1);
    Half(r.To, attributes[side], r.Address.Number(side ? 4 : 2), w / 2 + Overlap, h);
    // Makes two halves of the same colour distinguishable.
    if (side && attributes[0] == attributes[1]) r.To.Box(0, 0, w, h, 0, Fade(Ink, 0.25f));
    if (side) r.To.Pop();
    r.To.Pop();
    r.To.Pop();
  }
}

void Thunder(Pen& pen, Point s) {
  const std::vector<Point> crack = CrackIn(s);
  pen.Glow(s.X / 2, s.Y * 0.44f, s.X / 2, Rgb(0xFFE9A0), 0.7f, s.Y * 0.56f);
  for (const auto& [color, width] : {std::pair(Ink, 24.0f), {Lightning, 16.0f}, {Rgb(0xFFFBE8), 7.0f}})
    pen.Poly(crack, {}, {.Line = color, .Width = width, .Open = true});
}

void Letters(Pen& pen, Point s) {
  pen.Push(s.X / 2, s.Y / 2, 0, s.X / 310);
  pen.Poly(Star(11, 148, 92, 0.1f), Down(Rgb(0xFFFBE0), Lightning), {.Line = Ink, .Width = 5});
  pen.Poly(Star(11, 122, 78, 0.1f), Down(Rgb(0xFF8F5A), Rgb(0xD8322F)));
  pen.Push(0, 0, -6);
  pen.Text("VS", -4, 0, 128,
           {.Weight = 900,
            .Anchor = 'c',
            .Fill = Down(White, Rgb(0xFFF0A8), Lightning),
            .Line = Ink,
            .Width = 9,
            .Shadow = Rgb(0x5A0C22)});
  pen.Pop();
  pen.Pop();
}

// The background of the remaining time.
void Clock(Pen& pen, Point s) {
  const float w = s.X, h = s.Y, inset = w * 0.1f;
  pen.Poly({{2, 2}, {w - 2, 2}, {w - inset, h - 2}, {inset, h - 2}}, Down(Colors::Night2, Colors::Night0),
           {.Line = Rgb(0xFFE9A0), .Width = 4});
}

constexpr Family Families[] = {{"versus/", "", {{1334, 750}}, Versus}};

constexpr Sheet Sheets[] = {
    {"match/thunder", {{667, 750}}, Thunder},
    Fixed({"match/vs", {{310, 310}, 8}, Letters}),
    {"match/dusk",
     {{64, 370}},
     [](Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, 0, Down(Fade(Ink, 0), Fade(Ink, 0.69f))); }},
    {"match/clock", {{142, 130}, 4}, Clock},
};

}  // namespace

std::span<const Family> MatchingPictures() { return Families; }
std::span<const Sheet> MatchingSheets() { return Sheets; }
