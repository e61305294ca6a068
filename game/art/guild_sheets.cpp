#include "game/art/figure.h"
#include "game/art/scene.h"
#include "game/art/sheets.h"
#include "game/art/widgets.h"

namespace {

using namespace Colors;

void Flag(Pen& pen, float x, float y, float scale) {
  pen.Push(x, y, 0, scale);
  pen.Box(-3, -150, 7, 190, 3, Rgb(0x8A5A3A), {.Line = Ink, .Width = 2.5f});
  pen.Curve({{4, -146, true}, {46, -138}, {92, -148, true}, {92, -40, true}, {48, -32}, {4, -42, true}},
            Down(Rgb(0x9A7BFF), Rgb(0x4A2AA8)), {.Line = Ink, .Width = 3});
  pen.Push(48, -92, 0, 0.4f);
  Crest(pen, 1202, Rgb(0xFFE9A0));
  pen.Pop();
  pen.Pop();
}

// Where a guild meets: its flag at dusk, under lanterns.
void Meeting(Pen& pen, Point s) {
  pen.Clip(0, 0, s.X, s.Y, 14);
  DrawScene(pen, {.At = Hour::Dusk, .Where = Place::Town, .Seed = 21, .Horizon = 0.6f, .Light = 0.5f}, s.X, s.Y);
  DrawLanterns(pen, {-10, 8}, {s.X + 10, 8}, 8, 12, s.X / 816);
  const float scale = s.Y / 186;
  Flag(pen, s.X / 2 - 44 * scale, 176 * scale, 0.86f * scale);
  pen.Pop();
}

// Cloth with the guild's name; its ends hang out at both sides.
void Name(Pen& pen, Point s) {
  const float w = s.X, h = s.Y, end = h * 0.62f;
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
  pen.Box(0, 0, w, h, 4, Down(Rgb(0x6F88E6), Rgb(0x3450B4)), {.Line = Ink, .Width = 3});
  for (const float y : Numbers{6, h - 9}) pen.Box(8, y, w - 16, 2.5f, 1, Rgb(0xFFE9A0));
}

constexpr Sheet Sheets[] = {
    {"guild/meeting", {{408, 186}}, Meeting},
    {"guild/name", {{320, 50}, 36}, Name},
    {"guild/note",
     {{64, 64}, 2, 16},
     [](Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, 14, Rgb(0xFFF4D2), {.Line = Rgb(0xF0C468), .Width = 2}); }},
    {"guild/label", {{92, 24}, 0, 12}, [](Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, 12, Rgb(0xD98A1F)); }},
    {"guild/underline", {{104, 2}}, [](Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, 1, Rgb(0xC0392F)); }},
    {"guild/street",  // on which strangers stand who do not know each other yet
     {{804, 160}},
     [](Pen& pen, Point s) {
       pen.Clip(0, -20, s.X, s.Y + 20, 14);
       pen.Box(0, 0, s.X, s.Y, 0, Down(Rgb(0x8A4A35), Rgb(0x4A2030)));
       pen.Box(0, 0, s.X, 4, 0, Rgb(0xFFCE8A), {.Alpha = 0.6f});
       pen.Pop();
     }},
    {"guild/wall",  // behind what is said, and behind lists
     {{850, 500}},
     [](Pen& pen, Point s) {
       pen.Box(0, 0, s.X, s.Y, 12, Down(Rgb(0x24346C), Rgb(0x111A42)));
       DrawMistBand(pen, s.X * 0.05f, s.Y * 0.24f, 320, 14, Rgb(0x8FA6E8), 0.1f);
       DrawMistBand(pen, s.X * 0.58f, s.Y * 0.66f, 340, 14, Rgb(0x8FA6E8), 0.1f);
     }},
};

}  // namespace

std::span<const Sheet> GuildSheets() { return Sheets; }
