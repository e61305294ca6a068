/*
 * Paints the pieces from which menus, lists and dialogs are put together, and offers them as a
 * table of named sheets. A painter gets just a pen and a size, so variants of one look, such as a
 * colour or an on/off state, are template arguments. Within a painter the order of calls matters:
 * shadows and rims go first and faces cover them, leaving only the edges in view. Painters share
 * no state, and those that move the pen's origin restore it with Pop before they return.
 */
#include "game/art/sheets.h"

#include <algorithm>
#include <cmath>

#include "game/art/card.h"
#include "game/art/icons.h"
#include "game/art/scene.h"
#include "game/art/widgets.h"

using namespace Colors;

namespace {

constexpr Color White = Rgb(0xFFFFFF);

// Each kind becomes a function of its own, with the same signature as the other painters in the
// table.
template <ButtonKind Kind>
void ButtonSheet(Pen& pen, Point size) {
  DrawButton(pen, size.X, size.Y, Kind);
}

// The colours travel as plain hex integers and become colours only here, through Rgb.
template <std::uint32_t Light, std::uint32_t Dark>
void Fill(Pen& pen, Point size) {
  DrawGaugeFill(pen, size.X, size.Y, Rgb(Light), Rgb(Dark));
}

template <int State>
void Lamp(Pen& pen, Point size) {
  // The radius follows the width alone: 12 for a sheet 30 wide. The extra height doesn't change
  // the lamp, which stays in the middle.
  DrawLamp(pen, size.X / 2, size.Y / 2, size.X * 0.4f, State);
}

// The paper that wipes over the screen during a change of screens.
void Curtain(Pen& pen, Point size) {
  pen.Soft(0, 0, size.X, size.Y, 0, 40, Ink, 0.6f);
  pen.Box(0, 0, size.X, size.Y, 0, Down(Night2, Night0));
  // The bands start at heights of 60, 210, 360, 510 and 660, which fits a sheet 750 high. Only
  // their horizontal place depends on the size.
  for (int i = 0; i < 5; ++i)
    DrawMistBand(pen, Share(7, i) * size.X - 200, 60 + float(i) * 150, 420, 18, Rgb(0x8FA6E8), 0.12f);
  pen.Push(size.X / 2, size.Y / 2 - 40, 0, 2.1f);
  Crest(pen, 1000, Rgb(0xFFE9A0), true, {.Alpha = 0.12f});
  pen.Pop();
  // The gold strips on both sides come last, because the mist bands can reach the edges and would
  // otherwise lie over them.
  for (float x : Numbers{0, size.X - 8}) pen.Box(x, 0, 8, size.Y, 0, Down(Rgb(0xFFE9A0), Rgb(0xF0A030)));
}

void Speech(Pen& pen, Point size) {
  // The shadow is 4 units narrower on each side but reaches 6 below the bubble, so it shows mostly
  // underneath.
  pen.Soft(4, 12, size.X - 8, size.Y - 6, 22, 14, Ink, 0.4f);
  pen.Box(0, 0, size.X, size.Y, 22, Paper0, {.Line = Ink, .Width = 2.5f});
}

void HeaderBar(Pen& pen, Point size) {
  // The bar is slightly transparent and grows more so towards its lower edge, from 0.96 to 0.75.
  pen.Box(0, 0, size.X, size.Y, 0, Down(Fade(Night0, 0.96f), Fade(Night0, 0.88f), Fade(Night1, 0.75f)));
  // The line fades out to the right and hangs 1 unit below the bar's own height.
  pen.Box(0, size.Y - 2, size.X, 3, 0, Across(Gold, Rgb(0xFF8A4A), Fade(Gold, 0)));
}

// Extends a window's head behind its tabs, so that the selected tab joins the window's paper.
void Tabs(Pen& pen, Point size) { pen.Box(-28, -14, size.X + 56, size.Y + 14, 0, Down(Night2, Night1)); }

void BackButton(Pen& pen, Point size) {
  pen.Box(0, 0, size.X, size.Y, 14, Rgb(0x7A1420), {.Line = Ink, .Width = 2.5f});
  // The face is 5 units shorter than the dark base, which shows below it as the button's
  // thickness.
  pen.Box(0, 0, size.X, size.Y - 5, 14, Down(Rgb(0xFF8F6A), Rgb(0xE0402F)));
  // Raised by 3 to sit in the middle of the face, not of the whole button: 24 for a height of 54,
  // where the face ends at 49.
  DrawIcon(pen, "back", size.X / 2, size.Y / 2 - 3, 40);
}

// Lies over the upper edge of a window. Its ends hang down on both sides.
void Ribbon(Pen& pen, Point size) {
  const float w = size.X, h = size.Y, middle = w / 2;
  // One tail is described for the right side, and a horizontal scale of -1 mirrors it to the left.
  // This works because the origin is at the middle of the ribbon.
  for (const float side : Numbers{1, -1}) {
    pen.Push(middle, 0, 0, side, 1);
    // The tail begins 50 units inside the ribbon's end and reaches 72 beyond it, with a notch at
    // 42. At a width of 640 that is 270 to 392 from the middle.
    pen.Poly({{middle - 50, 22}, {middle + 72, 32}, {middle + 42, 62}, {middle + 72, 94}, {middle - 50, 90}},
             Down(Rgb(0xC42A2A), Rgb(0x8C1626)), {.Line = Ink, .Width = 3});
    pen.Pop();
  }
  // The band must follow the tails, as it hides their inner ends. At a height of 78 they still
  // hang out 12 to 16 units below it.
  pen.Box(0, 0, w, h, 0, Down(Rgb(0xFF8F6A), Rgb(0xE0402F)), {.Line = Ink, .Width = 3});
  // Both gold lines keep 7 units from their edge: the upper covers 7 to 10, the lower h - 10 to h
  // - 7.
  for (const float y : Numbers{7, h - 10}) pen.Box(8, y, w - 16, 3, 0, Rgb(0xFFE9A0));
}

// A window without a head, for rewards.
void Reward(Pen& pen, Point size) {
  pen.Soft(0, 16, size.X, size.Y, 24, 50, Rgb(0x05081C), 0.8f);
  // The gold frame lies 5 units outside the given size, and its radius is larger by the same 5, so
  // its width stays even around the corners.
  pen.Box(-5, -5, size.X + 10, size.Y + 10, 25, Down(Rgb(0xFFE9A0), Rgb(0xF0A030)), {.Line = Ink, .Width = 2.5f});
  pen.Box(0, 0, size.X, size.Y, 20, Down(Paper0, Paper1));
}

void Chosen(Pen& pen, Point size) {
  // Both strokes follow the same path. The white one is 3 units wider, so 1.5 of it remains
  // visible on either side of the orange and sets it off from dark and light pictures alike.
  pen.Box(-3, -3, size.X + 6, size.Y + 6, 17, {}, {.Line = White, .Width = 7});
  pen.Box(-3, -3, size.X + 6, size.Y + 6, 17, {}, {.Line = Rgb(0xFF8A1F), .Width = 4});
}

void New(Pen& pen, Point size) {
  pen.Push(size.X / 2, size.Y / 2, -8);
  // The plate has fixed measures around the origin; the size only places its centre. A larger
  // sheet would therefore not give a larger mark.
  pen.Box(-25, -10, 50, 21, 10, Down(Rgb(0xFF7A5A), Rgb(0xE02F2F)), {.Line = Paper, .Width = 2});
  pen.Text("NEW", 0, 0, 14, {.Weight = 900, .Anchor = 'c'});
  pen.Pop();
}

// Text is left out of the plate, so one sheet serves for different labels of the same colour.
template <std::uint32_t Color>
void Tag(Pen& pen, Point size) {
  pen.Box(0, 0, size.X, size.Y, 6, Rgb(Color), {.Line = Paper, .Width = 1.5f});
}

template <bool Lit>
void LimitStar(Pen& pen, Point size) {
  pen.Push(size.X / 2, size.Y / 2 + 1);
  // Both branches of the conditional need a common type, so the single colour is wrapped in Paint
  // to match the gradient.
  pen.Poly(Star(5, 15, 7), Lit ? Down(Rgb(0xFFE27A), Rgb(0xF5A52A)) : Paint(Rgb(0xE2D6C0)),
           {.Line = Lit ? Rgb(0x8A4A10) : Rgb(0xB9AA8C), .Width = 2.5f});
  pen.Pop();
}

// Turn is in degrees. The triangle points right, and 180 turns it to the left; the round disc
// looks the same either way.
template <int Turn>
void Arrow(Pen& pen, Point size) {
  pen.Push(size.X / 2, size.Y / 2, Turn);
  pen.Oval(0, 0, 25, 25, Night0, {.Line = Rgb(0xFFE9A0), .Width = 2.5f, .Alpha = 0.85f});
  // The triangle reaches from -6 to 9, further to the front than to the back, because its weight
  // lies near its base.
  pen.Poly({{-6, -12}, {9, 0}, {-6, 12}}, Rgb(0xFFE9A0));
  pen.Pop();
}

template <bool On>
void Dot(Pen& pen, Point size) {
  // The active dot differs in size, colour and opacity. Both states share a centre, so dots in a
  // row stay in place when the active one changes.
  pen.Oval(size.X / 2, size.Y / 2, On ? 7 : 5, On ? 7 : 5, On ? Gold : White,
           {.Line = Ink, .Width = 1.5f, .Alpha = On ? 1 : 0.55f});
}

template <bool IsTraining>
void Stamp(Pen& pen, Point size) {
  constexpr Color red = Rgb(0xE0402F);
  pen.Push(size.X / 2, size.Y / 2, -10);
  // Only a ring without a fill, so the picture below shows through the stamp.
  pen.Oval(0, 0, 24, 24, {}, {.Line = red, .Width = 3.5f});
  // The paper rim keeps the word readable on any picture.
  pen.Text(IsTraining ? "完了" : "達成", 0, 0, 17,
           {.Weight = 900, .Anchor = 'c', .Fill = red, .Line = Paper0, .Width = 2.5f});
  pen.Pop();
}

// The colour is a six-digit hex number without alpha, unlike the one that Plain takes.
template <std::uint32_t Color>
void Bubble(Pen& pen, Point size) {
  pen.Soft(3, 5, size.X - 6, size.Y - 3, 18, 8, Ink, 0.3f);
  pen.Box(0, 0, size.X, size.Y, 18, Rgb(Color), {.Line = Paper2, .Width = 2});
}

// Its upper edge lies on the lower edge of the speech bubble.
void SpeechTail(Pen& pen, Point) {
  // The coordinates are fixed and the size is ignored. The upper corners lie above the sheet's
  // top, at -8 and -4, so the tail has to be drawn over the bubble to cover its lower outline.
  pen.Poly({{30, -8}, {4, 30}, {70, -4}}, Paper0, {.Line = Ink, .Width = 2.5f});
  // A second triangle without a line covers the first one's upper outline, so paper runs from
  // bubble to tail and ink stays on the two lower sides.
  pen.Poly({{29, -9}, {9, 24}, {74, -9}}, Paper0);
}

void LevelUp(Pen& pen, Point size) {
  pen.Box(0, 0, size.X, size.Y, size.Y / 2, Down(Rgb(0xFF9A6A), Rgb(0xE0402F)), {.Line = Paper, .Width = 2});
  // The word may take up the width less 5 units on each side: 84 of 94.
  pen.Text("LEVEL UP", size.X / 2, size.Y * 0.48f, 15, {.Weight = 900, .Anchor = 'c', .Max = size.X - 10});
}

// Rgba needs all eight digits, with alpha in the last two. A six-digit value would be read
// shifted: its last two digits would become the alpha and its red would be 0.
template <std::uint32_t Rgba, int Radius>
void Plain(Pen& pen, Point size) {
  // The shifts bind tighter than the &, so each part is moved down first and then cut to 8 bits.
  // 0x1A143394 gives 26, 20, 51 and an alpha of 148, about 0.58. The first part needs no mask,
  // because the type is unsigned and has 32 bits.
  pen.Box(0, 0, size.X, size.Y, Radius, Color{Rgba >> 24, Rgba >> 16 & 255, Rgba >> 8 & 255, Rgba & 255});
}

// Its three corners come from the size alone, so the mark fills the sheet's width and height with
// the tip at the middle of the lower edge.
template <std::uint32_t Hex>
void DownMark(Pen& pen, Point size) {
  pen.Poly({{0, 0}, {size.X, 0}, {size.X / 2, size.Y}}, Rgb(Hex));
}

// Short painters are written in place as lambdas. They capture nothing, and everything that varies
// must come from the pen, the size or a constant. Sheets of one family, such as a gauge's track
// and its fills, or the on and off states of a switch, repeat the same size so that one can
// replace or cover the other without moving.
constexpr Sheet Sheets[] = {
    {"ui/paper", {{96, 96}, 26, 28}, [](Pen& pen, Point s) { DrawPaper(pen, s.X, s.Y); }},
    {"ui/dark", {{64, 64}, 1, 20}, [](Pen& pen, Point s) { DrawDark(pen, s.X, s.Y); }},
    {"ui/window", {{560, 400}, 64}, [](Pen& pen, Point s) { DrawWindow(pen, s.X, s.Y); }},
    Fixed({"ui/close", {{54, 54}, 6}, [](Pen& pen, Point s) { DrawCloseMark(pen, s.X / 2, s.Y / 2); }}),
    {"ui/button/primary", {{280, 66}, 14}, ButtonSheet<ButtonKind::Primary>},
    {"ui/button/secondary", {{280, 66}, 14}, ButtonSheet<ButtonKind::Secondary>},
    {"ui/button/danger", {{280, 66}, 14}, ButtonSheet<ButtonKind::Danger>},
    {"ui/button/selected", {{280, 66}, 14}, ButtonSheet<ButtonKind::Selected>},
    Fixed({"ui/button/back", {{92, 54}, 2}, BackButton}),
    {"ui/tab/on", {{190, 48}, 7}, [](Pen& pen, Point s) { DrawTab(pen, s.X, s.Y, true); }},
    {"ui/tab/off", {{190, 48}, 1}, [](Pen& pen, Point s) { DrawTab(pen, s.X, s.Y, false); }},
    {"ui/tabs", {{120, 48}, 30, 20}, Tabs},
    // The tabs of a card's details, on their dark panel.
    {"ui/sheet/panel", {{64, 52}, 0, 14}, Plain<0x111A40FF, 12>},
    {"ui/sheet/on",
     {{142, 46}, 1},
     [](Pen& pen, Point s) {
       pen.Box(0, 0, s.X, s.Y, 12, Rgb(0x111A40));
       // Squares off the lower corners, which the box above has rounded by 12. The tab then joins
       // the panel below without a gap, as both have the colour 0x111A40.
       pen.Box(0, s.Y - 14, s.X, 14, 0, Rgb(0x111A40));
       // The gold bar marks the selected tab. It must come last to lie on the dark face.
       pen.Box(14, 4, s.X - 28, 4, 2, Rgb(0xFFC23A));
     }},
    {"ui/sheet/off",
     {{142, 46}, 1},
     [](Pen& pen, Point s) {
       // Ends 5 units above the sheet's lower edge, at 41 of 46, so an unselected tab stays apart
       // from the panel that the selected one joins.
       pen.Box(1, 1, s.X - 2, s.Y - 6, 12, Rgb(0xFFF3D0), {.Line = Rgb(0xF0B03A), .Width = 2});
     }},
    Fixed({"ui/slot",  // an empty slot for a card
           {{90, 90}, 2},
           [](Pen& pen, Point s) {
             // The box is inset by 1, half the width of its line, so a line centred on the edge
             // stays within the given size.
             pen.Box(1, 1, s.X - 2, s.Y - 2, 12, Rgb(0xE9DFCA), {.Line = Rgb(0xD8CBB0), .Width = 2});
             pen.Oval(s.X / 2, s.Y / 2, 29, 29, {}, {.Line = Rgb(0xD8CBB0), .Width = 2});
             // The star's outer radius of 23 keeps it inside the ring of 29. Both have fixed
             // sizes, and only their centre follows the sheet.
             pen.Poly(Star(6, 23, 7, 0, {s.X / 2, s.Y / 2}), Rgb(0xD8CBB0));
           }}),
    {"ui/badge", {{60, 30}, 4, 15}, [](Pen& pen, Point s) { DrawBadge(pen, s.X, s.Y); }},
    {"ui/gauge/track", {{96, 32}, 2, 16}, [](Pen& pen, Point s) { DrawGaugeTrack(pen, s.X, s.Y); }},
    {"ui/gauge/hp", {{96, 32}, 0, 16}, Fill<0xA8FFB0, 0x22B060>},
    {"ui/gauge/low", {{96, 32}, 0, 16}, Fill<0xFF9A7A, 0xE02F2F>},
    {"ui/gauge/exp", {{96, 32}, 0, 16}, Fill<0xFFD86A, 0xF08A1D>},
    {"ui/gauge/blue", {{96, 32}, 0, 16}, Fill<0xA9E6FF, 0x2C8FE0>},
    {"ui/gauge/trail", {{96, 32}, 0, 16}, [](Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, s.Y / 2, Rgb(0xFFF3C4)); }},
    {"ui/row", {{96, 96}, 12, 24}, [](Pen& pen, Point s) { DrawRow(pen, s.X, s.Y, false); }},
    {"ui/row/ready", {{780, 96}, 12}, [](Pen& pen, Point s) { DrawRow(pen, s.X, s.Y, true); }},
    {"ui/frame", {{96, 96}, 2}, [](Pen& pen, Point s) { DrawItemFrame(pen, s.X, false); }},
    {"ui/frame/gold", {{96, 96}, 2}, [](Pen& pen, Point s) { DrawItemFrame(pen, s.X, true); }},
    Fixed({"ui/toggle/on", {{76, 38}, 2}, [](Pen& pen, Point) { DrawToggle(pen, true); }}),
    Fixed({"ui/toggle/off", {{76, 38}, 2}, [](Pen& pen, Point) { DrawToggle(pen, false); }}),
    {"ui/choice/on", {{170, 46}, 2}, [](Pen& pen, Point s) { DrawChoice(pen, s.X, s.Y, true); }},
    {"ui/choice/off", {{170, 46}, 2}, [](Pen& pen, Point s) { DrawChoice(pen, s.X, s.Y, false); }},
    Fixed({"ui/dropdown", {{18, 12}, 2}, DownMark<0x2C3474>}),
    Fixed({"ui/dropdown/chosen", {{18, 12}, 2}, DownMark<0xFFE9A0>}),
    {"ui/caret", {{3, 32}}, Plain<0xF0962AFF, 0>},
    {"ui/field", {{96, 54}, 2, 18}, [](Pen& pen, Point s) { DrawField(pen, s.X, s.Y); }},
    {"ui/notice", {{368, 60}, 24}, [](Pen& pen, Point s) { DrawNotice(pen, s.X, s.Y); }},
    {"ui/pill", {{96, 40}, 1, 20}, [](Pen& pen, Point s) { DrawPill(pen, s.X, s.Y); }},
    Fixed({"ui/plus", {{34, 34}, 2}, [](Pen& pen, Point s) { DrawPlus(pen, s.X / 2, s.Y / 2, s.X / 2 - 1); }}),
    Fixed({"ui/lamp/ready", {{30, 34}, 22}, Lamp<2>}),
    Fixed({"ui/lamp/use", {{30, 34}, 22}, Lamp<1>}),
    Fixed({"ui/lamp/spent", {{30, 34}, 2}, Lamp<0>}),
    {"ui/scrollbar",
     {{8, 32}, 1, 4},
     [](Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, s.X / 2, Gold, {.Line = Fade(Ink, 0.6f), .Width = 1}); }},
    Fixed({"ui/slider/knob",
           {{44, 44}, 8},
           [](Pen& pen, Point s) {
             // The shadow lies lower than the knob and comes first, so the knob seems to rest
             // above the track.
             pen.Soft(4, 6, s.X - 8, s.Y - 6, s.X / 2, 8, Ink, 0.4f);
             // The radius is 3 less than half the size, 19 for 44, which leaves room for the
             // outline.
             pen.Oval(s.X / 2, s.Y / 2, s.X / 2 - 3, s.Y / 2 - 3, Down(White, Rgb(0xE9DFCA)),
                      {.Line = Ink, .Width = 2.5f});
           }}),
    {"ui/curtain", {{1334, 750}, 20}, Curtain},
    {"ui/speech", {{96, 96}, 16, 30}, Speech},
    {"ui/header", {{1334, 74}, 1}, HeaderBar},
    {"ui/reward", {{820, 400}, 64}, Reward},
    {"ui/ribbon", {{640, 78}, 76}, Ribbon},
    {"ui/box",
     {{64, 54}, 2, 14},
     [](Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, 12, White, {.Line = Paper2, .Width = 2}); }},
    {"ui/line", {{8, 2}}, Plain<0xE4D6BAFF, 0>},
    {"ui/night", {{64, 52}, 0, 14}, [](Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, 12, Across(Night2, Night3)); }},
    {"ui/chosen", {{64, 64}, 8, 20}, Chosen},
    {"ui/shade", {{64, 64}, 0, 16}, Plain<0x1A143394, 14>},
    Fixed({"ui/new", {{54, 28}, 4}, New}),
    {"ui/tag", {{48, 24}, 2, 8}, Tag<0xEE4A34>},
    {"ui/tag/green", {{48, 24}, 2, 8}, Tag<0x18896A>},
    {"ui/tag/grade/1", {{48, 24}, 2, 8}, Tag<0x2F9A6A>},  // a quest's difficulty
    {"ui/tag/grade/2", {{48, 24}, 2, 8}, Tag<0x2C7FD0>},
    {"ui/tag/grade/3", {{48, 24}, 2, 8}, Tag<0xC4452F>},
    {"ui/tag/grade/4", {{48, 24}, 2, 8}, Tag<0x8A3AC0>},
    {"ui/tag/grade/5", {{48, 24}, 2, 8}, Tag<0x4A1030>},
    {"ui/fade",  // the end of a list that runs below buttons
     {{64, 74}},
     [](Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, 0, Down(Fade(Night0, 0), Fade(Night0, 0.88f))); }},
    {"ui/tag/skill",
     {{64, 34}, 2, 17},
     [](Pen& pen, Point s) {
       // Half the height as the radius gives fully rounded ends at any height.
       pen.Box(0, 0, s.X, s.Y, s.Y / 2, Rgb(0xE9EFFF), {.Line = Rgb(0x9FB2EA), .Width = 1.5f});
     }},
    {"ui/veil", {{32, 32}, 0, 4}, Plain<0x0B123073, 0>},  // darkens a landscape behind a list
    {"ui/chip", {{64, 34}, 0, 17}, Plain<0xFFFFFFFF, 17>},
    Fixed({"ui/levelup", {{94, 25}, 2}, LevelUp}),
    Fixed({"ui/star/on", {{34, 34}, 2}, LimitStar<true>}),
    Fixed({"ui/star/off", {{34, 34}, 2}, LimitStar<false>}),
    Fixed({"ui/arrow/right", {{54, 54}, 2}, Arrow<0>}),
    Fixed({"ui/arrow/left", {{54, 54}, 2}, Arrow<180>}),
    Fixed({"ui/dot/on", {{18, 18}}, Dot<true>}),
    Fixed({"ui/dot/off", {{18, 18}}, Dot<false>}),
    Fixed({"ui/stamp", {{52, 52}, 4}, Stamp<false>}),
    Fixed({"ui/stamp/training", {{52, 52}, 4}, Stamp<true>}),
    {"ui/chat/other", {{64, 48}, 12, 20}, Bubble<0xFFFDF6>},
    Fixed({"ui/speech/tail", {{80, 32}, 12}, SpeechTail}),
    Fixed({"ui/check",
           {{48, 48}, 2},
           [](Pen& pen, Point s) {
             // The points of the tick are given around the origin and shrunk to 0.8: its extent of
             // 51 by 44 becomes about 41 by 35 and fits a sheet of 48 with its outline.
             pen.Push(s.X / 2, s.Y / 2, 0, 0.8f);
             pen.Poly({{-24, 2}, {-14, -8}, {-4, 4}, {18, -20}, {27, -11}, {-4, 24}}, Rgb(0x2FAE6A),
                      {.Line = Ink, .Width = 4});
             pen.Pop();
           }}),
};

}  // namespace

// The table lives as long as the program, so callers may keep the span and the entries it refers
// to.
std::span<const Sheet> WidgetSheets() { return Sheets; }
