/*
 * Turns an icon name into a small drawing at a chosen place, size and tint. DrawIcon looks the
 * name up in one table, scales the pen and calls the function found there, while IsIcon makes the
 * same lookup without drawing. The icon functions share one signature so that they fit the table,
 * and those that leave the colour parameter unnamed ignore the tint. Shapes are painted from back
 * to front, so the order of calls inside an icon decides what covers what. An icon that turns or
 * moves the pen restores it before it ends.
 */
#include "game/art/icons.h"

#include <algorithm>
#include <tuple>

#include "game/art/card.h"

// All icons are drawn in a box of 100 x 100 around the origin.
namespace {

// The common outline. Parts that need a thinner or differently coloured line give their own
// Stroke.
const Stroke Edge{.Line = Ink, .Width = 5};

void Quest(Pen& pen, std::optional<Color>) {
  pen.Box(-30, -30, 60, 62, 4, Down(Rgb(0xFFFAF0), Rgb(0xF0DCB4)), Edge);
  // The paper runs from -30 to 32. The rollers cover -34 to -20 and 26 to 40, so they must follow
  // it to hide both ends.
  for (float y : Numbers{-34, 26}) pen.Box(-38, y, 76, 14, 7, Down(Rgb(0xFF9A5A), Rgb(0xD8432F)), Edge);
  pen.Poly({{-16, 14}, {-4, -10}, {4, 0}, {12, -14}, {20, 14}}, Rgb(0x3F7FD0));
  pen.Oval(-10, -10, 5, 5, Rgb(0xF2A52A));
}

void Battle(Pen& pen, std::optional<Color>) {
  // One upright sword, drawn twice with opposite turns of 45 degrees. The second lies over the
  // first where they cross.
  for (float m : Numbers{-1, 1}) {
    pen.Push(0, 0, 45 * m);
    pen.Poly({{-7, 16}, {-7, -34}, {0, -48}, {7, -34}, {7, 16}}, Across(Rgb(0xFFFFFF), Rgb(0xA9BEDE)), Edge);
    pen.Box(-18, 14, 36, 9, 4, Rgb(0xFFC23A), Edge);
    pen.Box(-5, 22, 10, 20, 4, Rgb(0xD8432F), Edge);
    pen.Pop();
  }
}

void Grow(Pen& pen, std::optional<Color>) {
  pen.Curve({{-4, 42, true}, {-5, 0}, {-2, -12}, {5, -12}, {6, 0}, {6, 42, true}}, Rgb(0x2FAE6A), Edge);
  pen.Curve({{0, -2, true}, {-18, 2}, {-42, -18}, {-44, -38, true}, {-16, -34}, {0, -16}},
            Down(Rgb(0xC9F7A8), Rgb(0x3CBF6E)), Edge);
  pen.Curve({{2, 4, true}, {16, 4}, {40, -12}, {44, -30, true}, {18, -26}, {4, -8}}, Down(Rgb(0xC9F7A8), Rgb(0x3CBF6E)),
            Edge);
  // Drawn last to cover the foot of the stem, which ends at 42, inside the bar's 30 to 44.
  pen.Box(-32, 30, 64, 14, 7, Rgb(0xB5794A), Edge);
}

void Gacha(Pen& pen, std::optional<Color>) {
  // The upright card is listed last so that it lies on top of the two tilted ones. All turn about
  // a point at y = 44, below the cards, which spreads them like a fan.
  for (const auto& [r, c] : std::vector<std::pair<float, Paint>>{{-22, Down(Rgb(0x8FD0FF), Rgb(0x2C6FD0))},
                                                                 {22, Down(Rgb(0xC9A8FF), Rgb(0x6A44C8))},
                                                                 {0, Down(Rgb(0xFFB08A), Rgb(0xE0402F))}}) {
    pen.Push(0, 44, r);
    pen.Box(-24, -86, 48, 68, 7, c, Edge);
    pen.Box(-18, -80, 36, 56, 4, {}, {.Line = Rgb(0xFFFAF0), .Width = 3});
    pen.Pop();
  }
  // The upright card spans -42 to 26 once its pivot is added, so -8 is its middle.
  pen.Poly(Star(5, 17, 8, 0, {0, -8}), Rgb(0xFFD34D), {.Line = Ink, .Width = 4});
}

void Shop(Pen& pen, std::optional<Color>) {
  pen.Box(-32, -8, 64, 46, 4, Rgb(0xFFFAF0), Edge);
  pen.Box(-9, 8, 18, 30, 2, Rgb(0x3F7FD0), {.Line = Ink, .Width = 4});
  // Four strips of 20 fill the awning from -40 to 40. Even ones are red and odd ones cream. The
  // counter is a float because it goes straight into the coordinates.
  for (float i = 0; i < 4; ++i)
    pen.Curve({{-40 + i * 20, -36, true},
               {-20 + i * 20, -36, true},
               {-20 + i * 20, -10},
               {-30 + i * 20, 0},
               {-40 + i * 20, -10}},
              int(i) & 1 ? Rgb(0xFFFAF0) : Rgb(0xEE4A34), {.Line = Ink, .Width = 4});
}

void Trade(Pen& pen, std::optional<Color>) {
  // The second arrow is the first after a half turn, so its tip moves from (42, -16) to (-42, 16).
  // The sign only chooses the turn and the colours.
  for (float m : Numbers{1, -1}) {
    pen.Push(0, 0, m < 0 ? 180.0f : 0.0f);
    pen.Poly({{-38, -8}, {-38, -24}, {10, -24}, {10, -40}, {42, -16}, {10, 6}, {10, -8}},
             m > 0 ? Across(Rgb(0xFFE27A), Rgb(0xF5A52A)) : Across(Rgb(0x8FE0FF), Rgb(0x2C8FE0)), Edge);
    pen.Pop();
  }
}

// With a colour it gets a cover.
void Book(Pen& pen, std::optional<Color> tint) {
  // The cover goes under the pages and reaches 50 to each side against their 42, which leaves a
  // rim of 8.
  if (tint)
    pen.Curve({{0, -22, true},
               {24, -40},
               {50, -36, true},
               {50, 36, true},
               {24, 32},
               {0, 44, true},
               {-24, 32},
               {-50, 36, true},
               {-50, -36, true},
               {-24, -40}},
              Down(Mix(*tint, Rgb(0xFFFFFF), 0.3f), *tint), Edge);
  pen.Curve({{0, -24, true}, {-20, -36}, {-42, -30, true}, {-42, 28, true}, {-20, 24}, {0, 36, true}},
            Down(Rgb(0xFFFDF6), Rgb(0xE9D8B8)), Edge);
  pen.Curve({{0, -24, true}, {20, -36}, {42, -30, true}, {42, 28, true}, {20, 24}, {0, 36, true}},
            Down(Rgb(0xFFFFFF), Rgb(0xF3E6CC)), Edge);
  // The star takes the tint as well, so cover and star match. Without a tint it is red and there
  // is no cover.
  pen.Poly(Star(5, 13, 6, 0, {21, -2}), tint.value_or(Rgb(0xEE4A34)));
  for (float y : Numbers{-14, -2, 10}) pen.Box(-33, y, 22, 4, 2, Rgb(0xB8A98A));
}

void Dress(Pen& pen, std::optional<Color>) {
  // The right half mirrors the left, as (40, -18) does (-40, -18), so a change on one side needs
  // its twin on the other.
  pen.Curve({{-14, -36, true},
             {-40, -18},
             {-30, 2, true},
             {-22, -4, true},
             {-24, 38, true},
             {24, 38, true},
             {22, -4, true},
             {30, 2, true},
             {40, -18},
             {14, -36, true},
             {0, -22}},
            Down(Rgb(0xB98CFF), Rgb(0x6A44C8)), Edge);
  pen.Box(-24, 6, 48, 10, 0, Rgb(0xFFC23A), {.Line = Ink, .Width = 4});
}

void News(Pen& pen, std::optional<Color>) {
  pen.Poly({{-40, -8}, {-14, -14}, {30, -38}, {30, 34}, {-14, 12}, {-40, 8}}, Down(Rgb(0xFF9A7A), Rgb(0xE23B32)), Edge);
  // The bar covers 24 to 37 and hides the wide end of the horn at 30, so it has to come after the
  // horn.
  pen.Box(24, -40, 13, 78, 6, Rgb(0xFFFAF0), Edge);
  pen.Poly({{-26, 12}, {-12, 12}, {-6, 38}, {-20, 38}}, Rgb(0xFFC23A), Edge);
}

void Mission(Pen& pen, std::optional<Color>) {
  pen.Box(-32, -34, 64, 74, 8, Down(Rgb(0xFFFDF6), Rgb(0xECDCBC)), Edge);
  // The board starts at -34 and this clip ends at -28, so it grips the upper edge.
  pen.Box(-16, -44, 32, 16, 6, Rgb(0xFFC23A), Edge);
  pen.Poly({{-18, 2}, {-8, -6}, {0, 4}, {18, -18}, {26, -9}, {0, 24}}, Rgb(0x2FAE6A), {.Line = Ink, .Width = 4});
}

void Gift(Pen& pen, std::optional<Color>) {
  pen.Box(-34, -8, 68, 48, 5, Down(Rgb(0x6FB8FF), Rgb(0x2C6FD0)), Edge);
  pen.Box(-40, -20, 80, 18, 5, Down(Rgb(0x8FD0FF), Rgb(0x3F86E0)), Edge);
  // The ribbon runs from the top of the lid at -20 to the foot of the box at 40. If either changes
  // height, the ribbon has to follow.
  pen.Box(-8, -20, 16, 60, 0, Rgb(0xFFC23A), {.Line = Ink, .Width = 4});
  pen.Curve({{0, -20, true}, {-30, -28}, {-26, -46}, {-10, -42}}, Rgb(0xFFC23A), {.Line = Ink, .Width = 4});
  pen.Curve({{0, -20, true}, {30, -28}, {26, -46}, {10, -42}}, Rgb(0xFFC23A), {.Line = Ink, .Width = 4});
}

void Friend(Pen& pen, std::optional<Color>) {
  // The farther figure comes first, so the nearer one overlaps it. Each pair of numbers shifts a
  // whole figure: the nearer head, 16 above its y of 4, is centred at (-14, -12).
  for (const auto& [x, y, c] : std::vector<std::tuple<float, float, Paint>>{
           {16, -4, Down(Rgb(0x8FD0FF), Rgb(0x2C8FE0))}, {-14, 4, Down(Rgb(0xFFB98A), Rgb(0xEE6A34))}}) {
    pen.Curve({{x - 26, y + 36, true}, {x - 22, y + 10}, {x, y + 2}, {x + 22, y + 10}, {x + 26, y + 36, true}}, c,
              Edge);
    pen.Oval(x, y - 16, 17, 18, Rgb(0xFFE6D2), Edge);
  }
}

void Guild(Pen& pen, std::optional<Color>) {
  pen.Box(-33, -44, 7, 90, 3, Rgb(0xB5794A), {.Line = Ink, .Width = 4});
  // The cloth starts at -26, exactly the right side of the pole (-33 plus 7), so the two must move
  // together.
  pen.Curve({{-26, -38, true}, {4, -30}, {38, -38, true}, {28, -12, true}, {38, 14, true}, {4, 20}, {-26, 12, true}},
            Down(Rgb(0x9A7BFF), Rgb(0x5A35C0)), Edge);
  pen.Poly(Star(6, 15, 7, 0, {3, -9}), Rgb(0xFFE27A));
}

void Calendar(Pen& pen, std::optional<Color>) {
  pen.Box(-36, -32, 72, 70, 8, Rgb(0xFFFDF6), Edge);
  // The strip repeats the page's left, top and width, so a change to the page has to be made here
  // too.
  pen.Box(-36, -32, 72, 22, 6, Rgb(0xEE4A34), Edge);
  pen.Poly(Star(5, 20, 9, 0, {0, 15}), Rgb(0xFFC23A), {.Line = Ink, .Width = 4});
  for (float x : Numbers{-18, 12}) pen.Box(x, -42, 7, 18, 3, Rgb(0xFFFAF0), {.Line = Ink, .Width = 4});
}

void Camp(Pen& pen, std::optional<Color>) {
  pen.Poly({{-42, -28}, {42, -28}, {30, 0}, {42, 28}, {-42, 28}, {-30, 0}}, Down(Rgb(0xFF8AB8), Rgb(0xD83A7A)), Edge);
  pen.Text("UP", 0, 0, 32, {.Weight = 900, .Anchor = 'c'});
}

void Gem(Pen& pen, std::optional<Color> tint) {
  constexpr Color white = Rgb(0xFFFFFF);
  // With a tint, all the coloured faces are derived from it, so one value recolours the whole gem.
  // Without one, three fixed colours are used.
  const Color clear = tint ? Mix(*tint, white, 0.75f) : Rgb(0xC9F6FF), deep = tint.value_or(Rgb(0x4AA6F0)),
              shade = tint ? Mix(*tint, Rgb(0x8A7BFF), 0.35f) : Rgb(0x8A7BFF);
  pen.Poly({{0, -44}, {30, -14}, {0, 44}}, Down(clear, deep));
  pen.Poly({{0, -44}, {-30, -14}, {0, 44}}, Down(white, shade));
  pen.Poly({{0, -44}, {12, -12}, {0, 44}, {-12, -12}}, white, {.Alpha = 0.55f});
  // The halves have no outline, which would leave a line down the middle. The outline comes after
  // the pale strip, so that the strip does not wash it out.
  pen.Poly({{0, -44}, {30, -14}, {0, 44}, {-30, -14}}, {}, Edge);
  DrawSparkle(pen, 20, -32, 14);
}

void Gold(Pen& pen, std::optional<Color>) {
  // This disc sits 4 lower than the face above it, and the part left showing reads as the coin's
  // thickness. Face, ring and square all centre on y = -1.
  pen.Oval(0, 3, 38, 38, Rgb(0xA8600C), Edge);
  pen.Oval(0, -1, 38, 38, Down(Rgb(0xFFF0A8), Rgb(0xF5A52A)), Edge);
  pen.Oval(0, -1, 27, 27, {}, {.Line = Rgb(0xC9781A), .Width = 4});
  pen.Box(-8, -9, 16, 16, 2, Rgb(0xC9781A));
}

void Medal(Pen& pen, std::optional<Color> tint) {
  pen.Poly({{-20, -44}, {-2, -10}, {-22, -4}, {-34, -40}}, Rgb(0x2C8FE0), Edge);
  pen.Poly({{20, -44}, {2, -10}, {22, -4}, {34, -40}}, Rgb(0xEE4A34), Edge);
  // The disc follows the ribbons to cover their lower ends.
  pen.Oval(0, 14, 27, 27, tint ? Down(Mix(*tint, Rgb(0xFFFFFF), 0.55f), *tint) : Down(Rgb(0xFFF0A8), Rgb(0xF5A52A)),
           Edge);
  pen.Poly(Star(5, 15, 7, 0, {0, 14}), Rgb(0xFFFAF0));
}

void Ticket(Pen& pen, std::optional<Color> tint) {
  const Paint fill = tint ? Down(Mix(*tint, Rgb(0xFFFFFF), 0.75f), *tint) : Down(Rgb(0xFFE9A8), Rgb(0xFFAE4A));
  // The points at (36, 0) and (-36, 0) cut a notch 8 deep into each short side.
  pen.Poly({{-44, -24}, {44, -24}, {44, -8}, {36, 0}, {44, 8}, {44, 24}, {-44, 24}, {-44, 8}, {-36, 0}, {-44, -8}},
           fill, Edge);
  pen.Box(-25, -14, 50, 28, 4, {}, {.Line = tint ? Mix(*tint, Ink, 0.5f) : Rgb(0xA8500C), .Width = 3.5f});
  pen.Poly(Star(5, 11, 5), Rgb(0xD8432F));
}

void Stone(Pen& pen, std::optional<Color> tint) {
  const Paint fill = tint ? Down(Mix(*tint, Rgb(0xFFFFFF), 0.65f), *tint) : Down(Rgb(0xA8F5D0), Rgb(0x18A873));
  pen.Poly({{-36, 6}, {-18, -32}, {20, -34}, {38, 4}, {16, 36}, {-18, 34}}, fill, Edge);
  // The highlight reuses three corners of the stone, (-36, 6), (20, -34) and (-18, -32), and has
  // to change with them.
  pen.Poly({{-36, 6}, {-4, 0}, {20, -34}, {-18, -32}}, Rgb(0xFFFFFF), {.Alpha = 0.35f});
}

void Rice(Pen& pen, std::optional<Color>) {
  pen.Curve({{0, -40}, {22, -20}, {40, 22}, {28, 36}, {-28, 36}, {-40, 22}, {-22, -20}},
            Down(Rgb(0xFFFFFF), Rgb(0xE9E2D6)), Edge);
  pen.Box(-16, 8, 32, 30, 3, Down(Rgb(0x3A5A48), Rgb(0x1F3A30)), Edge);
}

void Ember(Pen& pen, std::optional<Color>) {
  pen.Curve({{4, -44, true}, {20, -18}, {34, 10}, {20, 38}, {-20, 38}, {-34, 12}, {-22, -8}, {-8, -16}},
            Down(Rgb(0xFFC23A), Rgb(0xE8402A)), Edge);
  pen.Curve({{2, -8, true}, {14, 12}, {10, 30}, {-10, 30}, {-14, 14}}, Down(Rgb(0xFFFBE0), Rgb(0xFFD86A)));
}

void Dango(Pen& pen, std::optional<Color>) {
  // The turn applies to stick and balls alike, so the balls need only a y along the stick. Their
  // centres are 25 apart and each is 30 high, so neighbours overlap by 5.
  pen.Push(0, 0, 35);
  pen.Box(-4, -46, 8, 92, 3, Rgb(0xE0B070), Edge);
  for (float y : Numbers{-26, -1, 24}) pen.Oval(0, y, 17, 15, Down(Rgb(0xFF8A6A), Rgb(0xC8281E)), Edge);
  pen.Pop();
}

void Cracker(Pen& pen, std::optional<Color>) {
  pen.Oval(0, 0, 40, 38, Down(Rgb(0xF0BC6A), Rgb(0xB06A22)), Edge);
  pen.Poly({{-9, -16}, {9, -16}, {18, 0}, {9, 16}, {-9, 16}, {-18, 0}}, Rgb(0xFFDF9A),
           {.Line = Rgb(0x7A4212), .Width = 3});
  // These are upper left corners, not centres. A mark 6 wide at -16 and one at 10 have their
  // middles at -13 and 13, which is even about the centre.
  for (const auto& [x, y] : Rows<2>{{-16, -26}, {10, -26}, {-32, -2}, {26, -2}, {-16, 22}, {10, 22}})
    pen.Box(x, y, 6, 4, 2, Rgb(0x7A4212));
}

// A stamp, for limit breaks.
void Seal(Pen& pen, std::optional<Color> tint) {
  // The default goes through the same mixing as a tint, while Ticket and Stone keep separate fixed
  // colours for the untinted case.
  const Color color = tint.value_or(Rgb(0xD8432F));
  pen.Box(-36, -36, 72, 72, 10, Down(Mix(color, Rgb(0xFFFFFF), 0.35f), color), Edge);
  pen.Box(-27, -27, 54, 54, 5, {}, {.Line = Rgb(0xFFFFFF), .Width = 4});
  pen.Poly({{0, -18}, {18, 2}, {7, 2}, {7, 18}, {-7, 18}, {-7, 2}, {-18, 2}}, Rgb(0xFFFFFF));
}

void Hourglass(Pen& pen, std::optional<Color>) {
  pen.Curve({{-24, -32, true},
             {24, -32, true},
             {20, -14},
             {5, 0},
             {20, 14},
             {24, 32, true},
             {-24, 32, true},
             {-20, 14},
             {-5, 0},
             {-20, -14}},
            Down(Rgb(0xEAFAFF), Rgb(0xA9DCF5)), Edge);
  // The sand is a single shape that narrows through the neck, so both halves stay joined.
  pen.Curve({{-15, -16, true}, {15, -16, true}, {2, -2}, {0, 16}, {18, 28, true}, {-18, 28, true}, {-2, 14}, {-2, -2}},
            Rgb(0xFFC23A));
  // The caps reach from -42 to -30 and from 30 to 42, hiding the ends of the glass at -32 and 32.
  for (const float y : Numbers{-42, 30}) pen.Box(-32, y, 64, 12, 5, Down(Rgb(0xB5794A), Rgb(0x6E4230)), Edge);
}

void Back(Pen& pen, std::optional<Color>) {
  // The line has the colour of the fill, so it only makes the arrow about 2.5 units larger on each
  // side. With no ink around it, the icon needs a darker ground.
  pen.Poly({{-30, 0}, {4, -32}, {4, -13}, {30, -13}, {30, 13}, {4, 13}, {4, 32}}, Rgb(0xFFFAF0),
           {.Line = Rgb(0xFFFAF0), .Width = 5});
}

void Menu(Pen& pen, std::optional<Color>) {
  for (float y : Numbers{-22, -5, 12}) pen.Box(-28, y, 56, 10, 5, Rgb(0xFFFAF0));
}

void Gear(Pen& pen, std::optional<Color>) {
  pen.Poly(Star(8, 42, 32, 0.2f), Rgb(0xFFFAF0), {.Line = Rgb(0xFFFAF0), .Width = 6});
  // The hub is painted, not cut out, so it stays dark blue on a ground of any colour.
  pen.Oval(0, 0, 14, 14, Rgb(0x243474));
}

void Filter(Pen& pen, std::optional<Color> tint) {
  const Color c = tint.value_or(Rgb(0x2A2450));
  pen.Poly({{-32, -28}, {32, -28}, {9, 4}, {9, 32}, {-9, 22}, {-9, 4}}, c, {.Line = c, .Width = 5});
}

void Sort(Pen& pen, std::optional<Color> tint) {
  const Color c = tint.value_or(Rgb(0x2A2450));
  pen.Poly({{-16, -32}, {0, -8}, {-32, -8}}, c);
  // The shaft starts at -12, inside the arrowhead that ends at -8. The overlap of 4 prevents a
  // seam, since neither part has an outline. The other arrow does the same from the opposite side.
  pen.Box(-20, -12, 8, 42, 0, c);
  pen.Poly({{16, 32}, {0, 8}, {32, 8}}, c);
  pen.Box(12, -30, 8, 42, 0, c);
}

void Lock(Pen& pen, std::optional<Color>) {
  // The same arch twice: ink at 15, then metal at 7, which leaves 4 of ink on either side.
  pen.Curve({{-18, -6}, {-18, -26}, {0, -38}, {18, -26}, {18, -6}}, {}, {.Line = Ink, .Width = 15, .Open = true});
  pen.Curve({{-18, -4}, {-18, -26}, {0, -38}, {18, -26}, {18, -4}}, {},
            {.Line = Rgb(0xDFE6F2), .Width = 7, .Open = true});
  // Drawn after the arch to hide its open ends at -6 and -4, just below the top of the body at -8.
  pen.Box(-28, -8, 56, 42, 8, Down(Rgb(0xFFE27A), Rgb(0xF0962A)), Edge);
  pen.Oval(0, 10, 6, 8, Ink);
}

void Sword(Pen& pen, std::optional<Color> tint) {
  const Color c = tint.value_or(Rgb(0xFFFFFF));
  // Everything here is one colour without outlines, so small gaps separate the parts: the blade
  // ends at 16, the guard covers 18 to 27 and the grip starts at 28.
  pen.Push(0, 0, 45);
  pen.Poly({{-8, 16}, {-8, -34}, {0, -48}, {8, -34}, {8, 16}}, c);
  pen.Box(-20, 18, 40, 9, 4, c);
  pen.Box(-5, 28, 10, 18, 4, c);
  pen.Pop();
}

void Shield(Pen& pen, std::optional<Color> tint) {
  const Color c = tint.value_or(Rgb(0xFFFFFF));
  pen.Curve(
      {{0, -42, true}, {18, -32}, {36, -30, true}, {32, 10}, {0, 42, true}, {-32, 10}, {-36, -30, true}, {-18, -32}},
      c);
}

void Check(Pen& pen, std::optional<Color> tint) {
  pen.Poly({{-38, 2}, {-24, -12}, {-10, 4}, {24, -32}, {38, -18}, {-10, 32}}, tint.value_or(Rgb(0x3FBF6A)), Edge);
}

// LastHeart draws this too, so a change of shape must still suit its bar.
void Heart(Pen& pen, std::optional<Color> tint) {
  pen.Curve({{0, 34, true}, {-34, 2}, {-34, -24}, {-16, -32}, {0, -16, true}, {16, -32}, {34, -24}, {34, 2}},
            tint.value_or(Rgb(0xFF5A7A)), Edge);
}

// A heart crossed out: a battle that cannot be continued.
void LastHeart(Pen& pen, std::optional<Color> tint) {
  // The tint reaches only the heart. The bar stays white and has to come second to cross it.
  Heart(pen, tint);
  pen.Poly({{-42, 26}, {34, -42}, {44, -32}, {-32, 38}}, Rgb(0xFFFFFF), Edge);
}

void Note(Pen& pen, std::optional<Color> tint) {
  const Color color = tint.value_or(Rgb(0x7A44B0));
  pen.Poly({{-16, -36}, {34, -44}, {34, 20}, {24, 20}, {24, -22}, {-6, -17}, {-6, 30}, {-16, 30}}, color, Edge);
  // The heads come after the stems and cover their feet. Each centre is 3 left of its stem's left
  // side: -19 for -16 and 21 for 24.
  for (const auto& [x, y] : Rows<2>{{-19, 30}, {21, 20}})
    pen.Oval(x, y, 15, 11, Down(Mix(color, Rgb(0xFFFFFF), 0.5f), color), Edge);
}

void Scroll(Pen& pen, std::optional<Color>) {
  pen.Box(-34, -24, 68, 48, 3, Down(Rgb(0xFFFAF0), Rgb(0xF0DCB4)), Edge);
  for (float x : Numbers{-42, 30}) pen.Box(x, -34, 12, 68, 6, Across(Rgb(0xFF9A5A), Rgb(0xD8432F)), Edge);
  // Only the line at 10 passes the test, so the last line is 24 long and the others 40, like the
  // end of a paragraph.
  for (float y : Numbers{-12, -1, 10}) pen.Box(-20, y, y > 0 ? 24 : 40, 4, 2, Rgb(0xB8A98A));
}

void Hill(Pen& pen, std::optional<Color>) {
  pen.Box(-40, -32, 80, 64, 8, Down(Rgb(0x5A78DC), Rgb(0xFFB98A)), Edge);
  pen.Oval(14, -8, 10, 10, Rgb(0xFFF6CF));
  // The ridge stops at 37 and 29, 3 short of the frame's 40 and 32, so the outline stays visible.
  pen.Poly({{-37, 29}, {-37, 12}, {-16, -8}, {4, 12}, {16, 2}, {37, 20}, {37, 29}}, Rgb(0x3A2F66));
}

// Hair comes last because its fringe lies over the face. The unnamed namespace keeps this function
// apart from the Doll used for the home pictures.
void Doll(Pen& pen, std::optional<Color>) {
  pen.Curve({{-30, 40, true}, {-22, 8}, {0, 2}, {22, 8}, {30, 40, true}}, Down(Rgb(0xFF9AC0), Rgb(0xD83A7A)), Edge);
  pen.Oval(0, -16, 24, 24, Down(Rgb(0xFFE6D2), Rgb(0xF2B7A0)), Edge);
  pen.Curve({{-25, -10, true}, {-24, -36}, {0, -46}, {24, -36}, {25, -10, true}, {10, -22}, {0, -16, true}, {-10, -22}},
            Rgb(0x6A4FA0), Edge);
}

void Pencil(Pen& pen, std::optional<Color>) {
  // The pencil is laid out upright with its tip at (0, 42), and the turn tilts all the parts
  // together.
  pen.Push(0, 0, 45);
  pen.Box(-10, -42, 20, 60, 3, Across(Rgb(0xFFE27A), Rgb(0xF5A52A)), Edge);
  pen.Poly({{-10, 18}, {10, 18}, {0, 42}}, Rgb(0xFFFAF0), Edge);
  pen.Box(-10, -42, 20, 13, 3, Rgb(0xEE4A34), Edge);
  pen.Pop();
}

void Sos(Pen& pen, std::optional<Color>) {
  pen.Poly(Star(10, 44, 33), Down(Rgb(0xFF9A7A), Rgb(0xE02F2F)), Edge);
  pen.Box(-6, -24, 12, 30, 5, Rgb(0xFFFFFF));
  pen.Oval(0, 18, 7, 7, Rgb(0xFFFFFF));
}

void Send(Pen& pen, std::optional<Color>) {
  pen.Poly({{-40, -34}, {44, 0}, {-40, 34}, {-26, 4}, {8, 0}, {-26, -4}}, Down(Rgb(0x8FD0FF), Rgb(0x2C6FD0)), Edge);
}

// A plain function pointer is enough because the icons keep no state, and it lets the table be
// constexpr.
struct NamedIcon {
  std::string_view Name;
  void (*Draw)(Pen&, std::optional<Color>);
};
// An icon can be reached only through its row here. The name may differ from the function, as
// "pen" does for Pencil. The search takes the first match, so a repeated name would never reach
// its second row.
constexpr NamedIcon Icons[] = {
    {"quest", Quest},         {"battle", Battle},     {"grow", Grow},       {"gacha", Gacha},
    {"shop", Shop},           {"trade", Trade},       {"book", Book},       {"dress", Dress},
    {"news", News},           {"mission", Mission},   {"gift", Gift},       {"friend", Friend},
    {"guild", Guild},         {"calendar", Calendar}, {"camp", Camp},       {"gem", Gem},
    {"gold", Gold},           {"medal", Medal},       {"ticket", Ticket},   {"stone", Stone},
    {"back", Back},           {"menu", Menu},         {"gear", Gear},       {"filter", Filter},
    {"sort", Sort},           {"lock", Lock},         {"sword", Sword},     {"shield", Shield},
    {"heart", Heart},         {"check", Check},       {"note", Note},       {"scroll", Scroll},
    {"hill", Hill},           {"doll", Doll},         {"rice", Rice},       {"hourglass", Hourglass},
    {"lastheart", LastHeart}, {"pen", Pencil},        {"sos", Sos},         {"send", Send},
    {"ember", Ember},         {"dango", Dango},       {"cracker", Cracker}, {"seal", Seal}};

// Compares whole names exactly, so case matters. The result points into the constant table, and
// null means that no row matches.
const NamedIcon* Find(std::string_view name) {
  const auto found = std::ranges::find(Icons, name, &NamedIcon::Name);
  return found == std::end(Icons) ? nullptr : &*found;
}

}  // namespace

bool IsIcon(std::string_view name) { return Find(name); }

// The point (x, y) becomes the centre of the icon, and size is the side of its box: at size 50 the
// scale is 0.5, so a point at 40 lands 20 from the centre.
void DrawIcon(Pen& pen, std::string_view name, float x, float y, float size, std::optional<Color> tint) {
  const NamedIcon* icon = Find(name);
  // An unknown name draws nothing. Leaving before the Push keeps the pen's levels balanced.
  if (!icon) return;
  pen.Push(x, y, 0, size / 100);
  icon->Draw(pen, tint);
  pen.Pop();
}
