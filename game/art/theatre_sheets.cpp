// The paper theatre in which the story is told: curtains, floorboards, lamps, and the scroll for the text.
#include "game/art/card.h"
#include "game/art/palette.h"
#include "game/art/scene.h"
#include "game/art/sheets.h"
#include "game/art/widgets.h"

using namespace Colors;

namespace {

// The scalloped edge above the stage, with its gold hem.
void Valance(Pen& pen, Point size) {
  // The scallops share the width plus 8 units of overhang on each side: for 1334, s is 1350 / 15 =
  // 90, running from -8 to 1342. An odd count gives both ends the same colour, since i & 1 is 0
  // for i = 0 and for i = 14.
  constexpr int count = 15;
  const float s = (size.X + 16) / count, h = 66, k = 1.3f, y = -12;
  for (int i = 0; i < count; ++i) {
    const float x = -8 + s * float(i);
    const auto shape = [&](float lower) {
      return Outline{{x, y + lower, true},
                     {x + s, y + lower, true},
                     {x + s, y + h * 0.55f + lower, true},
                     {x + s / 2, y + h + lower},
                     {x, y + h * 0.55f + lower, true}};
    };
    // The shadow is the same shape 5.2 units lower. It has to come before the scallop, which
    // covers all but the strip below its hem.
    pen.Curve(shape(4 * k), Ink, {.Alpha = 0.35f});
    pen.Curve(shape(0), Down(Rgb(0x8C1626), i & 1 ? Rgb(0xE0402F) : Rgb(0xF0603F)),
              {.Line = Rgb(0xFFD98A), .Width = 2.5f * k});
  }
  // The gold rail and its ink line come last, so they run unbroken over the seams between the
  // scallops.
  pen.Box(0, 0, size.X, 9, 0, Down(Rgb(0xFFE9A0), Rgb(0xC87A16)));
  pen.Box(0, 9, size.X, 2, 0, Ink);
}

// Perspective comes from the seams alone: each starts at an even step on the upper edge and ends
// 1.25 times as far from the middle on the lower one.
void Boards(Pen& pen, Point size) {
  const float w = size.X, h = size.Y;
  pen.Box(0, 0, w, h, 0, Down(Rgb(0xC07A52), Rgb(0x7A3A38), Rgb(0x4A2034)));
  for (int i = 1; i < 20; ++i) {
    // For w = 1334 the first seam goes from a = 66.7 to b = -83.4, off the left side, while the
    // tenth stays upright at 667. Nineteen seams make twenty boards.
    const float a = w * float(i) / 20, b = w / 2 + (a - w / 2) * 1.25f;
    pen.Poly({{a, 0}, {a + 1.5f, 0}, {b + 2, h}, {b, h}}, Ink, {.Alpha = 0.3f});
  }
  pen.Box(0, 0, w, 3, 0, Rgb(0xFFD9A0));
  // Dims boards and seams together but starts below the bright front edge, which therefore keeps
  // its full colour.
  pen.Box(0, 3, w, h, 0, Ink, {.Alpha = 0.3f});
}

// The scroll, held by two rods.
void Scroll(Pen& pen, Point size) {
  // The paper is inset by 16 at the sides and 22 above and below, so that the rods stand out
  // beyond it. A sheet of 1094 by 230 leaves 1062 by 186 for the paper.
  const float x = 16, y = 22, w = size.X - 32, h = size.Y - 44;
  pen.Soft(x, y + 14, w, h, 10, 34, Ink, 0.8f);
  pen.Box(x, y, w, h, 4, Down(Rgb(0xFFFDF6), Rgb(0xFBF1DA), Rgb(0xEFDFBD)), {.Line = Ink, .Width = 3});
  pen.Box(x + 34, y + 9, w - 68, h - 18, 6, {}, {.Line = Paper2, .Width = 2.5f});
  // The rods are 28 wide and hide the paper's ends, which lie at 16, so they must follow the
  // paper. The red sleeve is 12 shorter than the gold core at each end, which leaves the gold
  // showing as knobs.
  for (const float q : Numbers{0, size.X - 28}) {
    pen.Box(q + 4, 0, 20, size.Y, 8, Across(Rgb(0xFFE27A), Rgb(0xC87A16)), {.Line = Ink, .Width = 2.5f});
    pen.Box(q, 12, 28, size.Y - 24, 10, Across(Rgb(0xFF8A5A), Rgb(0xC42A2A), Rgb(0x7A1420)), {.Line = Ink, .Width = 3});
  }
  pen.Push(x + w - 120, y + 96, 0, 0.74f);
  Crest(pen, 18, Rgb(0xE0402F), true, {.Alpha = 0.09f});
  pen.Pop();
}

// The speaker's name on a ribbon, in the attribute's colour.
template <int Attribute>
void Ribbon(Pen& pen, Point size) {
  // The attribute is a template argument because the table's painters receive only a pen and a
  // size.
  const AttributeTone& tone = ToneOf(Attribute);
  const float w = size.X, h = size.Y;
  pen.Poly({{4, 6}, {w + 2, 6}, {w - 20, h + 6}, {4, h + 6}}, Ink, {.Alpha = 0.35f});
  pen.Poly({{0, 0}, {w, 0}, {w - 22, h}, {0, h}}, Across(tone.Deep, tone.Main), {.Line = Paper, .Width = 3.5f});
  DrawAttributeBadge(pen, Attribute, 30, h / 2, 17);
}

// The sign that the text is complete and a tap continues.
void Mark(Pen& pen, Point size) {
  pen.Poly({{0, 0}, {size.X, 0}, {size.X / 2, size.Y}}, Down(Rgb(0xFFE27A), Rgb(0xF0902A)),
           {.Line = Ink, .Width = 2.5f});
}

// The cord on which the lamps hang.
void Cord(Pen& pen, Point size) {
  // Two equal arcs side by side; the second begins where the first ends, at half the width and a
  // height of 4.
  for (const float from : Numbers{0, size.X / 2}) {
    std::vector<Point> rope;
    for (int i = 0; i <= 16; ++i) {
      const float t = float(i) / 16;
      // The term 4 * t * (1 - t) is 0 at both ends and 1 in the middle, so the cord sags from 4
      // down to 34 at t = 0.5.
      rope.push_back({from + size.X / 2 * t, 4 + 30 * 4 * t * (1 - t)});
    }
    pen.Poly(rope, {}, {.Line = Ink, .Width = 2.4f, .Open = true});
  }
}

// In the sheet names, the digit stands for Pale and the last word for Lit: "stage/lamp/1/off" is
// Lamp<true, false>.
template <bool Pale, bool Lit>
void Lamp(Pen& pen, Point size) {
  pen.Push(size.X / 2, 4);
  DrawLantern(pen, 1.05f, Pale, Lit);
  pen.Pop();
}

// The number in a name and the template argument beside it are written separately, and nothing
// compares them. A new attribute needs both to agree.
constexpr Sheet Sheets[] = {
    {"stage/curtain", {{150, 750}, 14}, DrawCurtain},
    {"stage/valance", {{1334, 70}}, Valance},
    {"stage/boards", {{1334, 46}, 2}, Boards},
    Fixed({"stage/scroll", {{1094, 230}, 40}, Scroll}),
    {"stage/name/10", {{362, 52}, 8}, Ribbon<10>},
    {"stage/name/20", {{362, 52}, 8}, Ribbon<20>},
    {"stage/name/30", {{362, 52}, 8}, Ribbon<30>},
    {"stage/name/40", {{362, 52}, 8}, Ribbon<40>},
    {"stage/name/50", {{362, 52}, 8}, Ribbon<50>},
    {"stage/name/60", {{362, 52}, 8}, Ribbon<60>},
    {"stage/name/70", {{362, 52}, 8}, Ribbon<70>},
    {"stage/cord", {{1180, 44}}, Cord},
    {"stage/mark", {{32, 22}, 4}, Mark},
    {"stage/lamp/0/on", {{60, 76}, 40}, Lamp<false, true>},
    {"stage/lamp/1/on", {{60, 76}, 40}, Lamp<true, true>},
    {"stage/lamp/0/off", {{60, 76}, 40}, Lamp<false, false>},
    {"stage/lamp/1/off", {{60, 76}, 40}, Lamp<true, false>},
};

}  // namespace

// The span points into a table with static lifetime, so it stays valid and the caller frees
// nothing.
std::span<const Sheet> TheatreSheets() { return Sheets; }
