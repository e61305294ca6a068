/*
 * Builds each widget on a Pen from plain shapes, painted back to front, so the order of calls
 * within a function is the order of depth. Shadows and darker undersides come first, then the
 * body, then gloss, lines and marks that must stay visible. Nothing is kept between calls: size,
 * state and colours come in as arguments, and the fixed button colours come from a constant table.
 */
#include "game/art/widgets.h"

#include <algorithm>

#include "game/art/palette.h"
#include "game/art/scene.h"

using namespace Colors;

namespace {

constexpr Color White = Rgb(0xFFFFFF), MistLine = Rgb(0x8FA6E8);

struct ButtonLook {
  Paint Face;
  Color Lip;
};
// DrawButton uses the kind as an index here, so the rows must stay in the order of ButtonKind:
// Primary, Secondary, Danger, Selected. A new kind needs its row at the same position.
const ButtonLook Buttons[] = {
    {Down(Rgb(0xFFE88A), Rgb(0xFFC23A), Rgb(0xFFA526)), Rgb(0xB4560C)},
    {Down(White, Rgb(0xF0E6D2)), Rgb(0xB3A488)},
    {Down(Rgb(0xFF9A7A), Rgb(0xEE4A34), Rgb(0xD8322F)), Rgb(0x8C1626)},
    {Down(Rgb(0x4A68D0), Rgb(0x24357F)), Rgb(0x0D1540)},
};

}  // namespace

void DrawPaper(Pen& pen, float w, float h, float r) {
  // The shadow is inset by 4 at the sides and ends at h + 4, so it shows mainly below the sheet.
  pen.Soft(4, 8, w - 8, h - 4, r, 20, Ink, 0.5f);
  pen.Box(0, 0, w, h, r, Down(Paper0, Paper1));
  // The radius shrinks by the same 5 as the inset, which keeps the two outlines parallel in the
  // corners: 16 outside gives 11 inside.
  pen.Box(5, 5, w - 10, h - 10, r - 5, {}, {.Line = Paper2, .Width = 2});
}

void DrawDark(Pen& pen, float w, float h, float r, float alpha) {
  pen.Box(0, 0, w, h, r, Down(Night1, Night0), {.Alpha = alpha});
  pen.Box(0.75f, 0.75f, w - 1.5f, h - 1.5f, r, {}, {.Line = MistLine, .Width = 1.5f, .Alpha = 0.45f});
}

void DrawWindow(Pen& pen, float w, float h) {
  pen.Soft(0, 16, w, h, 24, 50, Rgb(0x05081C), 0.8f);
  // The golden rim reaches 5 beyond the window on every side, so the window needs more room than w
  // by h. Its radius is 20 + 5 for the same reason.
  pen.Box(-5, -5, w + 10, h + 10, 25, Down(Rgb(0xFFE9A0), Rgb(0xF0A030)), {.Line = Ink, .Width = 2.5f});
  pen.Box(0, 0, w, h, 20, Down(Paper0, Paper1));
  // The clip gives the head the window's round upper corners. The gradient below it is 90 high but
  // is cut off at 62, so its last shades never show.
  pen.Clip(0, 0, w, 62, 20);
  pen.Box(0, 0, w, 90, 0, Down(Night3, Night2));
  DrawMistBand(pen, w * 0.05f, 30, 190, 12, White, 0.1f);
  DrawMistBand(pen, w * 0.72f, 20, 210, 12, White, 0.1f);
  pen.Pop();
  // Fills the lower 20 of the head, from 42 to 62, with square corners, because the clip also
  // rounds the head at its bottom. This must come after Pop, or the clip would cut these corners
  // too.
  pen.Box(0, 42, w, 20, 0, Night2);
  pen.Box(0, 60, w, 4, 0, Across(Rgb(0xFFE9A0), Rgb(0xFF8A4A), Rgb(0xFFE9A0)));
  pen.Box(0, 64, w, 10, 0, Down(Fade(Ink, 0.16f), Fade(Ink, 0)));
}

// (x, y) is the centre here. The dark disc lies 4 lower than the bright one and shows as its thick
// lower edge.
void DrawCloseMark(Pen& pen, float x, float y) {
  pen.Oval(x, y + 4, 27, 27, Rgb(0x7A1420), {.Line = Ink, .Width = 2.5f});
  pen.Oval(x, y, 27, 27, Down(Rgb(0xFF8F6A), Rgb(0xE0402F)), {.Line = Paper, .Width = 3});
  for (float turn : Numbers{45, -45}) {
    // Moves the origin to the centre of the mark, so that the bar, which spans -15 to 15, turns
    // around its own middle.
    pen.Push(x, y, turn);
    pen.Box(-15, -3.5f, 30, 7, 3.5f, White);
    pen.Pop();
  }
}

void DrawButton(Pen& pen, float w, float h, ButtonKind kind) {
  const ButtonLook& look = Buttons[int(kind)];
  const bool selected = kind == ButtonKind::Selected;
  // Both values shrink with low buttons: a height of 60 gives radius 14 and lip 6, a height of 30
  // gives 10 and 3.
  const float r = std::min(14.0f, h / 3), lip = std::min(6.0f, h * 0.1f);
  pen.Soft(3, 6, w - 6, h, r, 10, Ink, 0.45f);
  pen.Box(0, 0, w, h, r, look.Lip, {.Line = Ink, .Width = 2.5f});
  // The face is shorter than the box behind it by the lip, which leaves a darker strip visible at
  // the bottom.
  pen.Box(0, 0, w, h - lip, r, look.Face);
  pen.Box(r * 0.7f, 4, w - r * 1.4f, 3, 1.5f, White, {.Alpha = selected ? 0.3f : 0.75f});
  if (selected) pen.Box(4, 4, w - 8, h - lip - 8, r - 3, {}, {.Line = Gold, .Width = 2});
}

void DrawTab(Pen& pen, float w, float h, bool on) {
  if (!on) {
    pen.Box(0, 0, w, h, 12, Down(Night3, Night2));
    // Squares the lower corners, which the box above has rounded by 12.
    pen.Box(0, h - 14, w, 14, 0, Night2);
    return;
  }
  pen.Soft(0, -4, w, h - 8, 12, 7, Ink, 0.3f);  // visible on paper, too
  // An active tab rises 6 above its own upper edge, so the place above it must be free.
  pen.Box(0, -6, w, h + 6, 12, Paper0);
  pen.Box(0, h - 14, w, 16, 0, Paper0);  // covers the edge of the sheet, so that no line separates the two
  pen.Box(14, -1, w - 28, 5, 2.5f, Red);
}

void DrawBadge(Pen& pen, float w, float h) {
  pen.Box(0, 2, w, h, h / 2, Ink, {.Alpha = 0.35f});
  pen.Box(0, 0, w, h, h / 2, Down(Rgb(0xFF7A5A), Rgb(0xE02F2F)), {.Line = Paper, .Width = 3});
}

void DrawGaugeTrack(Pen& pen, float w, float h) { pen.Box(0, 0, w, h, h / 2, Ink, {.Line = Ink, .Width = 2}); }

void DrawGaugeFill(Pen& pen, float w, float h, Color light, Color dark) {
  // The fill is at least as wide as it is high, so that its round ends keep their shape: with h =
  // 20, a width of 3 is drawn as 20. Even a width of 0 leaves a full circle.
  pen.Box(0, 0, std::max(h, w), h, h / 2, Down(light, dark));
  pen.Box(h * 0.4f, h * 0.16f, std::max(0.0f, w - h * 0.8f), h * 0.2f, h * 0.1f, White, {.Alpha = 0.55f});
}

void DrawRow(Pen& pen, float w, float h, bool ready) {
  pen.Soft(3, 5, w - 6, h - 3, 14, 8, Ink, 0.25f);
  pen.Box(0, 0, w, h, 14, ready ? Across(Rgb(0xFFF0C4), White) : Paint(White),
          {.Line = ready ? Rgb(0xF0B03A) : Paper2, .Width = 2});
}

void DrawItemFrame(Pen& pen, float w, bool gold) {
  // Border and corners grow with the frame: at w = 100 the border is 5 wide, with radius 12
  // outside and 9 inside.
  pen.Box(0, 0, w, w, w * 0.12f, Metal(Paint::Diagonal, gold ? 300 : 210), {.Line = Ink, .Width = 2});
  pen.Box(w * 0.05f, w * 0.05f, w * 0.9f, w * 0.9f, w * 0.09f,
          gold ? Slanting(Rgb(0xFFF3CF), Rgb(0xFFC978)) : Slanting(Rgb(0xF2F7FF), Rgb(0xB4CDF2)));
}

void DrawToggle(Pen& pen, bool on) {
  pen.Box(0, 0, 76, 38, 19, on ? Down(Rgb(0x2FBF74), Rgb(0x1F9A5A)) : Paint(Rgb(0xB9AC96)),
          {.Line = Ink, .Width = 2.5f});
  // The knob's centre is 19 from either end (57 = 76 - 19), and its radius of 16 leaves a margin
  // of 3.
  pen.Oval(on ? 57 : 19, 19, 16, 16, Down(White, Rgb(0xE9DFCA)), {.Line = Ink, .Width = 2});
}

void DrawChoice(Pen& pen, float w, float h, bool on) {
  pen.Box(0, 0, w, h, 12, on ? Down(Rgb(0x4A68D0), Rgb(0x24357F)) : Paint(White),
          {.Line = on ? Gold : Paper2, .Width = 2.5f});
  pen.Oval(26, h / 2, 10, 10, on ? Gold : Rgb(0xECE2CD), {.Line = on ? Paper : Rgb(0xB9AA8C), .Width = 2.5f});
}

void DrawField(Pen& pen, float w, float h) {
  pen.Box(0, 0, w, h, 12, White, {.Line = MistLine, .Width = 2.5f});
  pen.Box(4, 4, w - 8, 6, 3, Paper2, {.Alpha = 0.5f});
}

void DrawNotice(Pen& pen, float w, float h) {
  pen.Soft(0, 8, w, h, h / 2, 18, Ink, 0.7f);
  pen.Box(0, 0, w, h, h / 2, Across(Night2, Night3), {.Line = Rgb(0xFFE9A0), .Width = 3});
}

void DrawPill(Pen& pen, float w, float h) {
  // Body and outline are two boxes because they differ in alpha.
  pen.Box(0, 0, w, h, h / 2, Night0, {.Alpha = 0.82f});
  pen.Box(0, 0, w, h, h / 2, {}, {.Line = MistLine, .Width = 1.5f, .Alpha = 0.5f});
}

void DrawPlus(Pen& pen, float x, float y, float r) {
  constexpr Color mark = Rgb(0x5B2500);
  pen.Oval(x, y, r, r, Down(Rgb(0xFFE27A), Rgb(0xF5A52A)), {.Line = Ink, .Width = 2});
  pen.Box(x - r * 0.48f, y - 2, r * 0.95f, 4, 1, mark);
  pen.Box(x - 2, y - r * 0.48f, 4, r * 0.95f, 1, mark);
}

void DrawLamp(Pen& pen, float x, float y, float r, int state, float glow) {
  // The glow comes first, so that it lies behind the lamp.
  if (state) pen.Glow(x, y, r * glow, Rgb(0xFF9A3C), state == 2 ? 0.8f : 0.35f);
  // Indexed by the state, which must be 0, 1 or 2.
  const Paint fills[] = {Down(Rgb(0x46558F), Rgb(0x26326A)), Down(Rgb(0x9FE6FF), Rgb(0x2C8FE0)),
                         Down(Rgb(0xFFF6CF), Rgb(0xFF9A3A))};
  pen.Oval(x, y, r, r * 1.06f, fills[state], {.Line = Ink, .Width = 2});
  // At 0.4 r from the middle the lamp is still about 0.93 r wide to each side, so ribs of 0.86 r
  // end inside it.
  for (float q : Numbers{-0.4f, 0, 0.4f})
    pen.Box(x - r * 0.86f, y + q * r - 0.6f, r * 1.72f, 1.2f, 0, Ink, {.Alpha = 0.25f});
  pen.Box(x - r * 0.5f, y - r * 1.26f, r, r * 0.34f, 1.5f, Ink);
  pen.Box(x - r * 0.5f, y + r * 0.94f, r, r * 0.34f, 1.5f, Ink);
}
