/*
 * Paints backgrounds and ornaments: a floor band, a shadow, a speech bubble, coloured panels with
 * rays and a large faint crest. Each function gets its size from the caller and keeps no state
 * between calls. The table ties each to an address and a natural size, and SocialSheets hands that
 * table out.
 */
#include "game/art/card.h"
#include "game/art/figure.h"
#include "game/art/scene.h"
#include "game/art/sheets.h"
#include "game/art/widgets.h"

namespace {

// The floor on which friends stand.
void Street(Pen& pen, Point s) {
  pen.Box(0, 2, s.X, s.Y - 2, 0, Down(Rgb(0x8A4A35), Rgb(0x4A2030)));
  pen.Box(0, 0, s.X, 4, 0, Rgb(0xFFCE8A), {.Alpha = 0.6f});
}

// The speech bubble of the card beside it.
void CardsWords(Pen& pen, Point s) {
  const float x = 40, w = s.X - x;
  pen.Soft(x + 4, 12, w - 8, s.Y - 6, 22, 14, Ink, 0.4f);
  pen.Box(x, 0, w, s.Y, 22, Rgb(0xFFFDF6), {.Line = Ink, .Width = 2.5f});
  pen.Poly({{x + 3, 32}, {0, 50}, {x + 3, 58}}, Rgb(0xFFFDF6), {.Line = Ink, .Width = 2.5f, .Open = true});
  // This strip hides the bubble's left line between y 31 and 59, where the tail opens into it.
  pen.Box(x + 1, 31, 6, 28, 0, Rgb(0xFFFDF6));
}

// The two colours are template arguments because a Sheet holds a plain function pointer, which
// cannot carry them.
template <std::uint32_t Light, std::uint32_t Deep>
void League(Pen& pen, Point s) {
  pen.Soft(3, 6, s.X - 6, s.Y - 6, 18, 10, Ink, 0.4f);
  pen.Box(0, 0, s.X, s.Y, 18, Slanting(Rgb(Light), Rgb(Deep)), {.Line = Ink, .Width = 2.5f});
  pen.Clip(1, 1, s.X - 2, s.Y - 2, 17);
  DrawRays(pen, {84, 70}, 420, 14, Rgb(0xFFFFFF), {.Alpha = 0.1f});
  DrawMistBand(pen, 170, 126, 190, 13, Rgb(0xFFFFFF), 0.14f);
  pen.Pop();
}

void TurningCrest(Pen& pen, Point s) {
  pen.Push(s.X / 2, s.Y / 2, 10, s.X / 240);
  Crest(pen, 1, Rgb(0xCFEAFF), true, {.Alpha = 0.16f});
  pen.Pop();
}

constexpr Sheet Sheets[] = {
    {"friend/street", {{1334, 64}}, Street},
    Fixed(
        {"friend/shadow", {{88, 14}}, [](Pen& pen, Point s) { pen.Oval(s.X / 2, s.Y / 2, 44, 7, Fade(Ink, 0.45f)); }}),
    {"profile/speech", {{872, 76}, 24}, CardsWords},
    {"profile/league/a", {{390, 156}, 14}, League<0x3F86E0, 0x16307C>},
    {"profile/league/s", {{390, 156}, 14}, League<0xF2674A, 0x7D1433>},
    Fixed({"profile/crest", {{720, 720}}, TurningCrest}),
};

}  // namespace

std::span<const Sheet> SocialSheets() { return Sheets; }
