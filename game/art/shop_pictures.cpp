// The shop's stall, its shelf and the products on it.
#include <algorithm>

#include "game/art/card.h"
#include "game/art/family.h"
#include "game/art/icons.h"
#include "game/art/scene.h"
#include "game/art/sheets.h"
#include "game/art/widgets.h"

using namespace Colors;

namespace {

constexpr Color White = Rgb(0xFFFFFF);
const Stroke Edge{.Line = Ink, .Width = 5};

// ---- the stall

void Stall(Pen& pen, Point size) {
  pen.Soft(2, 6, size.X - 4, size.Y - 8, 16, 12, Ink, 0.4f);
  pen.Clip(0, 0, size.X, size.Y, 16);
  DrawScene(pen, {Hour::Dusk, Place::Town, 33, 0.5f, 0.7f}, size.X, size.Y);
  pen.Pop();
}

// Paints up to ten gems over a shared glow, later ones on top. The scale acts on both offsets and
// sizes, so the heap keeps its shape: at 0.5 the second gem lies 15 left of and 4 below the first
// and is drawn at 100 * 0.8 * 0.5 * 0.9 = 36. A count of zero or less leaves the glow alone, and a
// count beyond the table stops at its end.
void Gems(Pen& pen, float x, float y, int count, float scale) {
  struct Lies {
    float X, Y, Size, Turn;
  };
  // A small count takes the first rows, so the big middle gem has to come first and the smaller
  // ones spread outwards and down from it.
  constexpr Lies heap[] = {{0, 0, 1, 0},        {-30, 8, 0.8f, -24},   {30, 8, 0.8f, 24},   {-14, 16, 0.72f, -8},
                           {16, 18, 0.72f, 12}, {-52, 20, 0.62f, -40}, {52, 20, 0.62f, 40}, {-38, 28, 0.56f, -16},
                           {38, 28, 0.56f, 18}, {0, 30, 0.6f, 4}};
  pen.Glow(x, y, 110 * scale, Rgb(0x9FE6FF), 0.7f, 80 * scale);
  for (int i = 0; i < std::min(count, int(std::size(heap))); ++i) {
    pen.Push(x + heap[i].X * scale, y + heap[i].Y * scale, heap[i].Turn, heap[i].Size * scale * 0.9f);
    DrawIcon(pen, "gem", 0, 0, 100);
    pen.Pop();
  }
}

// The counter in front of the shopkeeper.
void Counter(Pen& pen, Point size) {
  // At a height of 110 the board starts at y 40 and is 90 high, so it runs to 130 and the clip
  // cuts it at 110 with round lower corners. The clip begins at -20 to keep its upper round
  // corners off the board.
  const float w = size.X, top = size.Y - 70;
  pen.Push();
  pen.Clip(0, -20, w, size.Y + 20, 16);
  pen.Box(-6, top, w + 12, 90, 0, Down(Rgb(0xB5794A), Rgb(0x6E4230)), {.Line = Ink, .Width = 3});
  pen.Box(-6, top, w + 12, 12, 0, Rgb(0xD9A06A));
  pen.Box(-6, top + 40, w + 12, 2, 0, Ink, {.Alpha = 0.3f});
  pen.Pop();
  DrawIcon(pen, "gift", 45, top - 18, 52);
  Gems(pen, w - 61, top - 18, 5, 0.5f);
  pen.Pop();
}

// Striped cloth over the stall, and the frame around it.
void Awning(Pen& pen, Point size) {
  constexpr int stripes = 6;
  // The number of stripes is fixed and their width follows the picture: 256 / 6 is about 42.7.
  // Each hangs to 56 in the middle and to about 37 at its sides, with a rounded tip because that
  // one knot is not sharp.
  const float w = size.X, one = w / stripes, h = 56;
  pen.Box(0, 0, w, size.Y, 16, {}, {.Line = Ink, .Width = 2.5f});
  pen.Box(0, 8, w, h, 0, Ink, {.Alpha = 0.3f});
  for (int i = 0; i < stripes; ++i) {
    const float x = float(i) * one;
    pen.Curve({{x, 2, true}, {x + one, 2, true}, {x + one, h * 0.66f, true}, {x + one / 2, h}, {x, h * 0.66f, true}},
              i % 2 ? Down(White, Rgb(0xF0E0C4)) : Down(Rgb(0xFF8F6A), Rgb(0xD8322F)), {.Line = Ink, .Width = 2.5f});
  }
  pen.Box(-4, -6, w + 8, 13, 5, Down(Rgb(0xB5794A), Rgb(0x6E4230)), {.Line = Ink, .Width = 2.5f});
}

void Note(Pen& pen, Point size) {
  pen.Soft(2, 4, size.X - 4, size.Y - 2, 12, 10, Ink, 0.5f);
  pen.Box(0, 0, size.X, size.Y, 12, Paper0, {.Line = Ink, .Width = 2.5f});
  pen.Box(5, 5, size.X - 10, size.Y - 10, 8, {}, {.Line = Paper2, .Width = 2});
}

// ---- the shelf

// A mask from the shop's collection of lent faces.
void Mask(Pen& pen, float x, float y, int number) {
  // The number picks colour, tilt and mood separately, by its remainders of 4, 2 and 3. Number 5
  // gives the second colour with gold ears, a tilt of 7 and neither laugh nor yawn, which means a
  // drooping mouth. It must not be negative, since a negative remainder would index before the
  // table.
  constexpr Color faces[] = {Rgb(0xFFFAF0), Rgb(0xFFD9C0), Rgb(0xE9F5E4), Rgb(0xF0E4FF)};
  const bool isLaughing = number % 3 == 0, isYawning = number % 3 == 1;
  pen.Push(x, y, number % 2 ? 7 : -6);
  pen.Poly({{0, -52}, {0, -96}}, {}, {.Line = Rgb(0xC9A050), .Width = 3, .Open = true});
  for (const float side : Numbers{-1, 1})
    pen.Poly({{side * 34, -26}, {side * 40, -58}, {side * 12, -44}},
             number % 4 == 1 ? Rgb(0xFFC23A) : faces[number % 4], Edge);
  pen.Curve({{-42, -14}, {0, -48}, {42, -14}, {30, 34}, {0, 50}, {-30, 34}}, faces[number % 4], Edge);
  for (const float side : Numbers{-1, 1}) {
    const float eye = side * 17;
    // y grows downwards: a middle at -13 makes an arched laughing eye, a middle at 0 a lid that
    // sags by 4.
    pen.Poly({{eye - 9, -4}, {eye, isLaughing ? -13.0f : 0}, {eye + 9, -4}}, {},
             {.Line = Ink, .Width = 5, .Open = true});
    pen.Oval(side * 25, 12, 7, 5, Rgb(0xFF8A7A, 0.7f));
  }
  if (isYawning)
    pen.Oval(0, 24, 8, 12, Rgb(0x8C1626), {.Line = Ink, .Width = 4});
  else
    pen.Curve({{-13, isLaughing ? 16.0f : 27, true}, {0, isLaughing ? 31.0f : 15}, {13, isLaughing ? 16.0f : 27, true}},
              {}, {.Line = Ink, .Width = 5, .Open = true});
  pen.Pop();
}

// Seven masks share six gaps, so the first and last hang 72 from the sides; at a width of 914 they
// are about 128 apart. The dark gradient is painted over them from 45% of the height and starts
// fully clear, so no edge shows where it begins.
void Shelf(Pen& pen, Point size) {
  pen.Box(0, 0, size.X, size.Y, 12, Down(Rgb(0x6A3B3A), Rgb(0x40202F)));
  pen.Clip(0, 0, size.X, size.Y, 12);
  for (float y = 46; y < size.Y; y += 46) pen.Box(0, y, size.X, 2, 0, Ink, {.Alpha = 0.22f});
  // Masks are visible where no products stand in front of them.
  for (int i = 0; i < 7; ++i)
    Mask(pen, 72 + float(i) * (size.X - 144) / 6, size.Y * 0.75f + (i % 2 ? 12.0f : -8.0f), i);
  constexpr Color dark = Rgb(0x40202F);
  pen.Box(0, size.Y * 0.45f, size.X, size.Y * 0.55f, 0, Down(Fade(dark, 0), Fade(dark, 0.66f), Fade(dark, 0.66f)));
  pen.Box(0, 0, size.X, 12, 0, Down(Fade(Ink, 0.44f), Fade(Ink, 0)));
  pen.Pop();
}

// A template, because a Sheet keeps a plain function pointer with no room for an extra argument;
// each value of Special becomes a function of its own in the table.
template <bool Special>
void Ticket(Pen& pen, Point size) {
  const float w = size.X, h = size.Y, rim = Special ? 7 : 4;
  if (Special) pen.Glow(w / 2, h / 2, w * 0.62f, Rgb(0xFFB84A), 0.55f, h * 0.8f);
  pen.Soft(3, 7, w - 6, h - 2, 16, 12, Ink, 0.6f);
  pen.Box(0, 0, w, h, 16,
          Special ? Slanting(Rgb(0xFFF3B8), Rgb(0xF5B92E), Rgb(0xFFF3B8), Rgb(0xC87A16)) : Down(White, Paper2),
          {.Line = Ink, .Width = 2.5f});
  // The paper covers the inside of the frame just painted, so its gradient stays visible as a rim
  // of 7 or 4.
  pen.Box(rim, rim, w - 2 * rim, h - 2 * rim, 12, Paper0);
}

void SpecialStar(Pen& pen, Point size) {
  pen.Push(size.X / 2, size.Y / 2, -12);
  pen.Poly(Star(12, 54, 46), Down(Rgb(0xFF8F5A), Rgb(0xD8322F)), {.Line = Paper, .Width = 4});
  pen.Text("おすすめ", 0, 0, 21, {.Weight = 900, .Anchor = 'c', .Shadow = Rgb(0x7A1420)});
  pen.Pop();
}

void SoldOut(Pen& pen, Point size) {
  // The sign ignores the size except for its middle, so the entry in the table has to fit it: with
  // its line it is 180 by 60, and turned by 7 degrees it needs about 186 by 82 of the 196 by 84.
  pen.Push(size.X / 2, size.Y / 2, -7);
  pen.Box(-88, -28, 176, 56, 10, Paper, {.Line = Red, .Width = 4});
  pen.Text("売り切れ", 0, 0, 32, {.Weight = 900, .Anchor = 'c', .Fill = Red});
  pen.Pop();
}

void Question(Pen& pen, Point size) {
  const float r = size.X / 2;
  pen.Oval(r, r + 2, r - 2, r - 2, Rgb(0xB3A488), {.Line = Ink, .Width = 2.5f});
  pen.Oval(r, r - 1, r - 2, r - 2, Down(White, Rgb(0xF0E4CC)));
  pen.Text("？", r, r - 1, r * 1.1f, {.Weight = 900, .Anchor = 'c', .Fill = Night2});
}

// ---- containers for packs; each in a box of 100 x 100 around the origin

void Pouch(Pen& pen) {
  pen.Curve({{-16, -22, true}, {16, -22, true}, {42, 8}, {38, 38}, {0, 44}, {-38, 38}, {-42, 8}},
            Down(Rgb(0xFF9AC0), Rgb(0xD83A7A)), Edge);
  pen.Curve({{-18, -22, true}, {-26, -42}, {0, -34}, {26, -42}, {18, -22, true}}, Rgb(0xFFC4DA), Edge);
  pen.Box(-20, -26, 40, 10, 5, Gold, {.Line = Ink, .Width = 4});
  pen.Poly(Star(5, 17, 7, 0, {0, 14}), Rgb(0xFFF3C4));
}

void Bundle(Pen& pen) {
  pen.Curve({{-40, -2, true}, {40, -2, true}, {44, 30}, {30, 42}, {-30, 42}, {-44, 30}},
            Down(Rgb(0x5FC490), Rgb(0x18896A)), Edge);
  pen.Curve({{0, -4, true}, {-34, -14}, {-38, -40, true}, {-12, -34}}, Rgb(0x8FE0B4), Edge);
  pen.Curve({{0, -4, true}, {34, -14}, {38, -40, true}, {12, -34}}, Rgb(0x8FE0B4), Edge);
  pen.Oval(0, -6, 11, 10, Rgb(0x2FAE6A), Edge);
  for (const float x : Numbers{-22, 0, 22}) pen.Oval(x, 20, 6, 6, Rgb(0xEAFFF2, 0.8f));
}

void Boxes(Pen& pen) {
  // From the bottom up, each box is 24 high and ends where the one before begins. The lid then
  // covers the top edge at -30.
  for (const float y : Numbers{18, -6, -30}) {
    pen.Box(-40, y, 80, 24, 4, Down(Rgb(0x3A2038), Rgb(0x1F1226)), Edge);
    pen.Box(-36, y + 4, 72, 3, 1, Rgb(0xE0402F));
  }
  pen.Box(-44, -42, 88, 13, 5, Down(Rgb(0xE0402F), Rgb(0x8C1626)), Edge);
  pen.Poly(Star(8, 11, 6, 0, {0, 6}), Gold);
}

void Measure(Pen& pen) {
  pen.Poly({{-36, -18}, {36, -18}, {44, -4}, {-44, -4}}, Rgb(0x8A5A34), Edge);
  pen.Box(-44, -4, 88, 46, 3, Down(Rgb(0xF5D6A0), Rgb(0xD9A06A)), Edge);
  pen.Box(-40, 16, 80, 2, 0, Rgb(0x8A5A34, 0.5f));
  pen.Text("祝", 0, 20, 32, {.Weight = 900, .Anchor = 'c', .Fill = Red});
}

void Tub(Pen& pen) {
  for (const float x : Numbers{-38, 26}) pen.Box(x, -40, 12, 40, 5, Rgb(0xD9A06A), Edge);
  pen.Box(-38, -40, 76, 11, 5, Rgb(0xB5794A), Edge);
  pen.Curve({{-40, -8, true}, {40, -8, true}, {34, 42, true}, {-34, 42, true}}, Down(Rgb(0xF5D6A0), Rgb(0xC98A50)),
            Edge);
  for (const float y : Numbers{4, 28}) pen.Box(-37, y, 74, 6, 2, Rgb(0x6E4230));
}

void Crate(Pen& pen) {
  pen.Box(-42, -20, 84, 62, 4, Down(Rgb(0xD9A06A), Rgb(0x9A6236)), Edge);
  pen.Box(-46, -34, 92, 18, 4, Down(Rgb(0xE8B880), Rgb(0xB5794A)), Edge);
  for (const float x : Numbers{-16, 12}) pen.Box(x, -14, 4, 52, 0, Rgb(0x6E4230, 0.5f));
  pen.Poly(Star(8, 20, 7, 0, {0, 12}), Rgb(0xFFE27A), {.Line = Ink, .Width = 3});
}

void Barrel(Pen& pen) {
  pen.Curve({{-30, -38, true}, {30, -38, true}, {42, 0}, {30, 42, true}, {-30, 42, true}, {-42, 0}},
            Down(Rgb(0xFFF3D6), Rgb(0xE0C08A)), Edge);
  for (const float y : Numbers{-26, 24}) pen.Box(-37, y, 74, 9, 4, Rgb(0xC9A050), {.Line = Ink, .Width = 3});
  pen.Text("鬼", 0, 5, 34, {.Weight = 900, .Anchor = 'c', .Fill = Red});
}

void Chest(Pen& pen) {
  pen.Box(-46, -12, 92, 52, 5, Down(Rgb(0xB5453A), Rgb(0x7A1F2A)), Edge);
  pen.Box(-50, -32, 100, 24, 6, Down(Rgb(0xE0604A), Rgb(0xA8322F)), Edge);
  // x is the left edge: -44 and 32 with a width of 12 put the straps at equal distances from the
  // middle.
  for (const float x : Numbers{-44, 32}) pen.Box(x, -30, 12, 68, 2, Gold, {.Line = Ink, .Width = 3});
  pen.Oval(0, 4, 13, 13, Gold, Edge);
  pen.Box(-3, 0, 6, 12, 2, Ink);
}

void Ship(Pen& pen) {
  pen.Box(-3, -46, 6, 60, 2, Rgb(0x8A5A34), {.Line = Ink, .Width = 3});
  pen.Curve({{-30, -40, true}, {30, -40, true}, {36, -18}, {30, 6, true}, {-30, 6, true}, {-24, -18}},
            Down(White, Rgb(0xF5E0C0)), Edge);
  pen.Text("宝", 3, -17, 32, {.Weight = 900, .Anchor = 'c', .Fill = Red});
  // The hull comes after mast and sail and hides the foot of the one and the lower edge of the
  // other.
  pen.Curve({{-48, 2, true}, {-34, 16}, {34, 16}, {48, 2, true}, {40, 36}, {24, 42}, {-24, 42}, {-40, 36}},
            Down(Rgb(0xE8B880), Rgb(0x9A6236)), Edge);
  pen.Box(-36, 24, 72, 5, 2, Red);
}

// A container's name in the address, its background and its drawing. The drawing gets no size,
// since Ware scales the pen before the call.
struct Vessel {
  std::string_view Name;
  Color Top, Bottom;  // background colours
  void (*Draw)(Pen&);
};
// Ware searches by name, so the order of the rows is free. A name without a row is drawn as gems.
const Vessel Vessels[] = {
    {"pouch", Rgb(0x9C3F8C), Rgb(0xFF9AB0), Pouch},     {"bundle", Rgb(0x1F6A5A), Rgb(0x9FE0A8), Bundle},
    {"boxes", Rgb(0xA8471F), Rgb(0xFFC26A), Boxes},     {"tub", Rgb(0x1F6FA8), Rgb(0xA9F1FF), Tub},
    {"crate", Rgb(0x4A2F8C), Rgb(0xFF9A7A), Crate},     {"barrel", Rgb(0x8C1F3A), Rgb(0xFFB08A), Barrel},
    {"measure", Rgb(0x2C4AA8), Rgb(0xC9A8FF), Measure}, {"chest", Rgb(0x2C6AA8), Rgb(0xFFE2A8), Chest},
    {"ship", Rgb(0x1F4A8C), Rgb(0xFF9AB0), Ship}};

// ware/gems/7, or a container with its content: ware/pouch/7001. Large ones are special offers.
void Ware(const Request& r) {
  // Positions and sizes are measured in k, which is 1 at the natural height of 112. A height above
  // 160 counts as large and gives gems another background and a heap that is smaller in
  // proportion.
  const float w = r.Size.X, h = r.Size.Y, k = h / 112;
  const bool isLarge = h > 160;
  const auto vessel = std::ranges::find(Vessels, r.Address.At(1), &Vessel::Name);
  const bool isPacked = vessel != std::end(Vessels);
  r.To.Clip(0, 0, w, h, 11);
  r.To.Box(0, 0, w, h, 0,
           isPacked  ? Down(vessel->Top, vessel->Bottom)
           : isLarge ? Down(Rgb(0x6A2F9C), Rgb(0xE0457F))
                     : Down(Rgb(0x2C4AA8), Rgb(0x6FB8FF)));
  DrawRays(r.To, {w / 2, h / 2}, 340 * std::max(k, 1.0f), 10, White, {.Alpha = 0.13f});
  r.To.Pop();
  // Address parts count from 0, and part 1 is the kind. For ware/pouch/7001 the item is part 2;
  // for gems part 2 is the count and the item moves to part 3, so ware/gems/7/7001 is seven gems
  // with item 7001. An item of 0 means none.
  const int item = r.Address.Number(isPacked ? 2 : 3);
  if (isPacked) {
    r.To.Glow(w / 2, h / 2, 80 * k, Rgb(0xFFF3C4), 0.55f);
    // The item is painted before the container, which stands a little to the left and overlaps it.
    if (item > 0) DrawItem(r.To, item, w / 2 + 38 * k, h / 2 - 8 * k, 60 * k);
    r.To.Push(w / 2 - 8 * k, h / 2 + 2 * k, 0, 0.92f * k);
    vessel->Draw(r.To);
    r.To.Pop();
    return;
  }
  const int count = std::max(r.Address.Number(2), 1);
  const float size = isLarge ? 0.7f * k : 0.9f * k;
  // The heap grows downwards from its first gem, so it is raised to stay near the middle: by 9
  // above five gems, by 5 above one, not at all for a single gem.
  Gems(r.To, w / 2, h / 2 - (count > 5 ? 9 : count > 1 ? 5 : 0) * k, count, size);
  if (item == 0) return;
  r.To.Push(w / 2 + 50 * k / 2, h / 2 + 34 * k, -10);
  DrawItem(r.To, item, 0, 0, 58 * k);
  r.To.Pop();
}

constexpr Sheet Sheets[] = {
    {"shop/stall", {{256, 400}, 20}, Stall},
    {"shop/counter", {{256, 110}, 8}, Counter},
    {"shop/awning", {{256, 400}, 10}, Awning},
    {"shop/note", {{224, 64}, 14}, Note},
    {"shop/shelf", {{914, 516}}, Shelf},
    {"shop/product", {{282, 244}, 18}, Ticket<false>},
    {"shop/product/special", {{590, 244}, 60}, Ticket<true>},
    Fixed({"shop/special", {{116, 116}, 4}, SpecialStar}),
    Fixed({"shop/sold", {{196, 84}, 4}, SoldOut}),
    Fixed({"shop/question", {{42, 42}, 3}, Question}),
    {"shop/off",  // lies over a product that is sold out
     {{282, 244}, 2},
     [](Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, 16, Ink, {.Alpha = 0.66f}); }},
    {"shop/again", {{258, 48}}, [](Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, 14, Night0); }},
};

// One function serves the whole prefix, because these pictures vary by kind, count and item.
constexpr Family Families[] = {{"ware/", "", {{274, 112}}, Ware}};

}  // namespace

// The tables live as long as the program, so these spans stay valid for the caller.
std::span<const Sheet> ShopSheets() { return Sheets; }
std::span<const Family> ShopPictures() { return Families; }
