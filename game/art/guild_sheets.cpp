/*
 * Draws the pictures of the guild screens: backgrounds, the cloth for the name, chat bubbles,
 * cards and small labels. The table ties each address to its facts and to a function that gets a
 * pen and the size to fill. Variants that differ in colour or side are instances of one template.
 * Addresses are compared whole, so guild/words and guild/words/own need an entry each.
 */
#include "game/art/figure.h"
#include "game/art/scene.h"
#include "game/art/sheets.h"
#include "game/art/widgets.h"

namespace {

using namespace Colors;

// The point (x, y) lies on the pole, 40 units above its foot and 150 below its top, before
// scaling. The cloth hangs to the right of it.
void Flag(Pen& pen, float x, float y, float scale) {
  pen.Push(x, y, 0, scale);
  pen.Box(-3, -150, 7, 190, 3, Rgb(0x8A5A3A), {.Line = Ink, .Width = 2.5f});
  pen.Curve({{4, -146, true}, {46, -138}, {92, -148, true}, {92, -40, true}, {48, -32}, {4, -42, true}},
            Down(Rgb(0x9A7BFF), Rgb(0x4A2AA8)), {.Line = Ink, .Width = 3});
  // The crest sits in the middle of the cloth, which reaches from x = 4 to 92.
  pen.Push(48, -92, 0, 0.4f);
  Crest(pen, 1202, Rgb(0xFFE9A0));
  pen.Pop();
  pen.Pop();
}

// The background of a guild: its flag at dusk, under lanterns.
void Meeting(Pen& pen, Point s) {
  // The last Pop of this function ends the clip. Leaving earlier would keep the pen clipped for
  // whatever is drawn next.
  pen.Clip(0, 0, s.X, s.Y, 14);
  DrawScene(pen, {.At = Hour::Dusk, .Where = Place::Town, .Seed = 21, .Horizon = 0.6f, .Light = 0.5f}, s.X, s.Y);
  DrawLanterns(pen, {-10, 8}, {s.X + 10, 8}, 8, 12, s.X / 816);
  // This is 1 at the natural height of 186. The pole's foot is then at 176 + 40 * 0.86 = 210,
  // below the picture, so the clip cuts it off.
  const float scale = s.Y / 186;
  Flag(pen, s.X / 2 - 44 * scale, 176 * scale, 0.86f * scale);
  pen.Pop();
}

// The cloth with the guild's name. Its ends hang down on both sides.
void Name(Pen& pen, Point s) {
  const float w = s.X, h = s.Y, end = h * 0.62f;
  // One polygon serves both ends: the x scale of -1 mirrors it around the middle. At 320 x 50,
  // `end` is 31, so each end reaches 31 units past the cloth and is notched at 19.
  for (const float side : Numbers{1, -1}) {
    pen.Push(w / 2, 0, 0, side, 1);
    pen.Poly({{w / 2 - end, h * 0.28f},
              {w / 2 + end, h * 0.28f},
              {w / 2 + end * 0.62f, h * 0.74f},
              {w / 2 + end, h * 1.2f},
              {w / 2 - end, h * 1.2f}},
             Down(Rgb(0x284096), Rgb(0x1C2F78)), {.Line = Ink, .Width = 3});
    pen.Pop();
  }
  // Drawn after the ends to hide their inner halves, so that they seem to come from behind.
  pen.Box(0, 0, w, h, 4, Down(Rgb(0x6F88E6), Rgb(0x3450B4)), {.Line = Ink, .Width = 3});
  for (const float y : Numbers{6, h - 9}) pen.Box(8, y, w - 16, 2.5f, 1, Rgb(0xFFE9A0));
}

// A speech bubble with its tail at the upper left. The player's own has it at the right.
template <std::uint32_t Paper, bool IsOwn>
void Words(Pen& pen, Point s) {
  // The player's own bubble starts at the right edge and runs backwards, which brings the tail to
  // the right without a second set of points.
  pen.Push(IsOwn ? s.X : 0, 0, 0, IsOwn ? -1 : 1, 1);
  pen.Soft(3, 5, s.X - 6, s.Y - 3, 16, 6, Ink, 0.35f);
  pen.Poly({{2, 8}, {-11, 1}, {2, 19}}, Rgb(Paper), {.Line = Ink, .Width = 2});
  pen.Box(0, 0, s.X, s.Y, 16, Rgb(Paper), {.Line = Ink, .Width = 2});
  // A smaller tail without a line covers the box's border, so that tail and bubble look like one
  // shape.
  pen.Poly({{4, 8}, {-7, 3}, {4, 17}}, Rgb(Paper));
  pen.Pop();
}

// A call for help. It is red while it is open.
template <std::uint32_t Light, std::uint32_t Deep, std::uint32_t Edge>
void Call(Pen& pen, Point s) {
  constexpr float Head = 36;
  pen.Soft(4, 7, s.X - 8, s.Y - 6, 18, 8, Ink, 0.4f);
  pen.Box(0, 0, s.X, s.Y, 16, Rgb(0xFFFDF6), {.Line = Rgb(Edge), .Width = 4});
  // The coloured head has square corners. The clip rounds them to fit the card. The head stays 36
  // high whatever the card's height.
  pen.Clip(1, 1, s.X - 2, s.Y - 2, 15);
  pen.Box(0, 0, s.X, Head, 0, Across(Rgb(Light), Rgb(Deep)));
  pen.Pop();
}

void Helped(Pen& pen, Point s) {
  constexpr Color green = Rgb(0x1F8A5B);
  pen.Box(0, 0, s.X, s.Y, 10, Fade(Rgb(0xFFFDF6), 0.8f), {.Line = green, .Width = 3.5f});
}

constexpr Sheet Sheets[] = {
    {"guild/meeting", {{408, 186}}, Meeting},
    {"guild/name", {{320, 50}, 36}, Name},
    {"guild/note",
     {{64, 64}, 2, 16},
     [](Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, 14, Rgb(0xFFF4D2), {.Line = Rgb(0xF0C468), .Width = 2}); }},
    {"guild/label", {{92, 24}, 0, 12}, [](Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, 12, Rgb(0xD98A1F)); }},
    {"guild/words", {{96, 64}, 14, 20}, Words<0xFFFDF6, false>},
    {"guild/words/own", {{96, 64}, 14, 20}, Words<0xFFF0C4, true>},
    {"guild/call", {{664, 118}, 10}, Call<0xE0402F, 0xFF8A5C, 0xE0503A>},
    {"guild/call/over", {{664, 118}, 10}, Call<0x7C89AA, 0xB4BCD2, 0xC9BFA8>},
    {"guild/helped", {{128, 46}, 4}, Helped},
    {"guild/notice",
     {{64, 30}, 0, 14},
     [](Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, 14, Fade(Rgb(0x0B1230), 0.75f)); }},
    {"guild/underline", {{104, 2}}, [](Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, 1, Rgb(0xC0392F)); }},
    {"guild/street",  // the floor on which possible members stand
     {{804, 160}},
     [](Pen& pen, Point s) {
       // The clip starts 20 units above the picture, more than its radius of 14. The floor's upper
       // corners thus stay square and just the lower ones are rounded.
       pen.Clip(0, -20, s.X, s.Y + 20, 14);
       pen.Box(0, 0, s.X, s.Y, 0, Down(Rgb(0x8A4A35), Rgb(0x4A2030)));
       pen.Box(0, 0, s.X, 4, 0, Rgb(0xFFCE8A), {.Alpha = 0.6f});
       pen.Pop();
     }},
    {"guild/wall",  // the background of chat and lists
     {{850, 500}},
     [](Pen& pen, Point s) {
       pen.Box(0, 0, s.X, s.Y, 12, Down(Rgb(0x24346C), Rgb(0x111A42)));
       DrawMistBand(pen, s.X * 0.05f, s.Y * 0.24f, 320, 14, Rgb(0x8FA6E8), 0.1f);
       DrawMistBand(pen, s.X * 0.58f, s.Y * 0.66f, 340, 14, Rgb(0x8FA6E8), 0.1f);
     }},
};

}  // namespace

std::span<const Sheet> GuildSheets() { return Sheets; }
