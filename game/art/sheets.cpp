/*
 * Keeps a table of interface parts and title pictures, each with an address, its measures and the
 * function that draws it. FindSheet looks a row up by its exact address and hands out a pointer
 * into the table, through which a caller can reach the drawing function. The functions share the
 * signature of pen and size, so variants of one part become template instances or small lambdas
 * that pass a fixed choice to a helper. DrawLogo serves a row of the table and can also be called
 * directly, for the whole word or a single letter.
 */
#include "game/art/sheets.h"

#include <algorithm>
#include <cmath>

#include "game/art/card.h"
#include "game/art/icons.h"
#include "game/art/scene.h"
#include "game/art/title.h"
#include "game/art/widgets.h"

using namespace Colors;

namespace {

constexpr Color White = Rgb(0xFFFFFF);

// The table has room for a function of pen and size alone, so the kind is a template argument and
// each kind becomes a function of its own.
template <ButtonKind Kind>
void ButtonSheet(Pen& pen, Point size) {
  DrawButton(pen, size.X, size.Y, Kind);
}

template <std::uint32_t Light, std::uint32_t Dark>
void Fill(Pen& pen, Point size) {
  DrawGaugeFill(pen, size.X, size.Y, Rgb(Light), Rgb(Dark));
}

// The rows below use state 2 for ready, 1 for use and 0 for spent.
template <int State>
void Lamp(Pen& pen, Point size) {
  DrawLamp(pen, size.X / 2, size.Y / 2, size.X * 0.4f, State);
}

// The paper that wipes over the screen when it changes.
void Curtain(Pen& pen, Point size) {
  pen.Soft(0, 0, size.X, size.Y, 0, 40, Ink, 0.6f);
  pen.Box(0, 0, size.X, size.Y, 0, Down(Night2, Night0));
  for (int i = 0; i < 5; ++i)
    DrawMistBand(pen, Share(7, i) * size.X - 200, 60 + float(i) * 150, 420, 18, Rgb(0x8FA6E8), 0.12f);
  pen.Push(size.X / 2, size.Y / 2 - 40, 0, 2.1f);
  Crest(pen, 1000, Rgb(0xFFE9A0), true, {.Alpha = 0.12f});
  pen.Pop();
  // Drawn last, over the mist bands that may reach the sides. The strips take 8 units at the left
  // and right edges.
  for (float x : Numbers{0, size.X - 8}) pen.Box(x, 0, 8, size.Y, 0, Down(Rgb(0xFFE9A0), Rgb(0xF0A030)));
}

void Speech(Pen& pen, Point size) {
  pen.Soft(4, 12, size.X - 8, size.Y - 6, 22, 14, Ink, 0.4f);
  pen.Box(0, 0, size.X, size.Y, 22, Paper0, {.Line = Ink, .Width = 2.5f});
}

void HeaderBar(Pen& pen, Point size) {
  pen.Box(0, 0, size.X, size.Y, 0, Down(Fade(Night0, 0.96f), Fade(Night0, 0.88f), Fade(Night1, 0.75f)));
  // Lies across the lower edge: at a height of 74 it runs from 72 to 75. It fades out towards the
  // right.
  pen.Box(0, size.Y - 2, size.X, 3, 0, Across(Gold, Rgb(0xFF8A4A), Fade(Gold, 0)));
}

void BackButton(Pen& pen, Point size) {
  pen.Box(0, 0, size.X, size.Y, 14, Rgb(0x7A1420), {.Line = Ink, .Width = 2.5f});
  // Is 5 shorter than the dark box under it, which stays visible as a lower edge. The icon moves
  // up by 3 to sit in the middle of this face.
  pen.Box(0, 0, size.X, size.Y - 5, 14, Down(Rgb(0xFF8F6A), Rgb(0xE0402F)));
  DrawIcon(pen, "back", size.X / 2, size.Y / 2 - 3, 40);
}

void Ribbon(Pen& pen, Point size) {
  const float w = size.X, h = size.Y;
  pen.Soft(20, 10, w - 40, h, 8, 14, Ink, 0.5f);
  // Draws one tail to the right of the centre, then the same tail mirrored by a scale of -1. At a
  // width of 640 a tail begins 250 from the centre and the middle piece ends at 284, so the middle
  // piece, drawn later, hides the inner ends.
  for (float side : Numbers{-1, 1}) {
    pen.Push(w / 2, 0, 0, side, 1);
    pen.Poly({{w / 2 - 70, 14}, {w / 2, 14}, {w / 2 - 22, h / 2 + 12}, {w / 2, h + 10}, {w / 2 - 70, h + 10}},
             Rgb(0xA8202A), {.Line = Ink, .Width = 2.5f});
    pen.Pop();
  }
  pen.Box(36, 0, w - 72, h, 10, Down(Rgb(0xFF8F6A), Rgb(0xD8322F)), {.Line = Ink, .Width = 3});
  pen.Box(44, 6, w - 88, h - 12, 7, {}, {.Line = Rgb(0xFFE9A0), .Width = 2});
}

// The great button of the title.
void StartButton(Pen& pen, Point size) {
  const float w = size.X, h = size.Y;
  pen.Glow(w / 2, h / 2, w * 0.83f, Rgb(0xFFB84A), 0.5f, h * 1.15f);
  pen.Soft(5, 12, w - 10, h - 8, 44, 20, Ink, 0.6f);
  pen.Box(0, 0, w, h, 48, Rgb(0xB4560C), {.Line = Ink, .Width = 4});
  pen.Box(0, 0, w, h - 9, 44, Down(Rgb(0xFFF0A8), Rgb(0xFFC23A), Rgb(0xFF9A26)));
  pen.Box(33, 7, w - 66, 5, 2.5f, White, {.Alpha = 0.8f});
  // The line keeps 9 units to the face on all sides: the face ends at h - 9 and the line at h -
  // 18.
  pen.Box(9, 9, w - 18, h - 27, 35, {}, {.Line = Rgb(0xFFF6D0), .Width = 2.5f, .Alpha = 0.8f});
}

void Subtitle(Pen& pen, Point size) {
  pen.Box(0, 0, size.X, size.Y, size.Y / 2, Down(Rgb(0xFF8F6A), Rgb(0xD8322F)), {.Line = Ink, .Width = 3.5f});
  // The radius shrinks by the same 6 as the inset, so both outlines run parallel round the ends.
  pen.Box(6, 6, size.X - 12, size.Y - 12, size.Y / 2 - 6, {}, {.Line = Rgb(0xFFE9A0), .Width = 2});
}

// Ignores the size, since the title's functions are given none. The order puts the people in front
// of the landscape and lights, and the shade over everything.
void TitleScene(Pen& pen, Point) {
  DrawTitleLandscape(pen);
  DrawTitleLights(pen);
  for (const TitlePerson& one : TitlePeople()) DrawTitlePerson(pen, one);
  DrawTitleShade(pen);
}

// The notice before the opening: paper, a lantern on each side.
void Attention(Pen& pen, Point size) {
  pen.Box(0, 0, size.X, size.Y, 0, Down(Night1, Night0));
  DrawMistBand(pen, 90, 120, 420, 18, Rgb(0x8FA6E8), 0.12f);
  DrawMistBand(pen, 860, 600, 420, 18, Rgb(0x8FA6E8), 0.12f);
  DrawLanterns(pen, {-20, 30}, {size.X + 20, 30}, 15, 26, 1);
}

// The addresses must differ, because FindSheet stops at the first match. The order of the rows has
// no other meaning.
constexpr Sheet Sheets[] = {
    {"ui/paper", {{96, 96}, 26, 28}, [](Pen& pen, Point s) { DrawPaper(pen, s.X, s.Y); }},
    {"ui/dark", {{64, 64}, 1, 20}, [](Pen& pen, Point s) { DrawDark(pen, s.X, s.Y); }},
    {"ui/window", {{560, 400}, 64}, [](Pen& pen, Point s) { DrawWindow(pen, s.X, s.Y); }},
    {"ui/close", {{54, 54}, 6}, [](Pen& pen, Point s) { DrawCloseMark(pen, s.X / 2, s.Y / 2); }},
    {"ui/button/primary", {{280, 66}, 14}, ButtonSheet<ButtonKind::Primary>},
    {"ui/button/secondary", {{280, 66}, 14}, ButtonSheet<ButtonKind::Secondary>},
    {"ui/button/danger", {{280, 66}, 14}, ButtonSheet<ButtonKind::Danger>},
    {"ui/button/selected", {{280, 66}, 14}, ButtonSheet<ButtonKind::Selected>},
    {"ui/button/back", {{92, 54}, 2}, BackButton},
    {"ui/button/start", {{360, 96}, 60}, StartButton},
    {"ui/tab/on", {{190, 48}, 7}, [](Pen& pen, Point s) { DrawTab(pen, s.X, s.Y, true); }},
    {"ui/tab/off", {{190, 48}, 1}, [](Pen& pen, Point s) { DrawTab(pen, s.X, s.Y, false); }},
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
    {"ui/toggle/on", {{76, 38}, 2}, [](Pen& pen, Point) { DrawToggle(pen, true); }},
    {"ui/toggle/off", {{76, 38}, 2}, [](Pen& pen, Point) { DrawToggle(pen, false); }},
    {"ui/choice/on", {{170, 46}, 2}, [](Pen& pen, Point s) { DrawChoice(pen, s.X, s.Y, true); }},
    {"ui/choice/off", {{170, 46}, 2}, [](Pen& pen, Point s) { DrawChoice(pen, s.X, s.Y, false); }},
    {"ui/field", {{96, 54}, 2, 18}, [](Pen& pen, Point s) { DrawField(pen, s.X, s.Y); }},
    {"ui/notice", {{368, 60}, 24}, [](Pen& pen, Point s) { DrawNotice(pen, s.X, s.Y); }},
    {"ui/pill", {{96, 40}, 1, 20}, [](Pen& pen, Point s) { DrawPill(pen, s.X, s.Y); }},
    {"ui/plus", {{34, 34}, 2}, [](Pen& pen, Point s) { DrawPlus(pen, s.X / 2, s.Y / 2, s.X / 2 - 1); }},
    {"ui/lamp/ready", {{30, 34}, 22}, Lamp<2>},
    {"ui/lamp/use", {{30, 34}, 22}, Lamp<1>},
    {"ui/lamp/spent", {{30, 34}, 2}, Lamp<0>},
    {"ui/scrollbar",
     {{8, 32}, 1, 4},
     [](Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, s.X / 2, Gold, {.Line = Fade(Ink, 0.6f), .Width = 1}); }},
    {"ui/slider/knob",
     {{44, 44}, 8},
     [](Pen& pen, Point s) {
       pen.Soft(4, 6, s.X - 8, s.Y - 6, s.X / 2, 8, Ink, 0.4f);
       pen.Oval(s.X / 2, s.Y / 2, s.X / 2 - 3, s.Y / 2 - 3, Down(White, Rgb(0xE9DFCA)), {.Line = Ink, .Width = 2.5f});
     }},
    {"ui/curtain", {{1334, 750}, 20}, Curtain},
    {"ui/speech", {{96, 96}, 16, 30}, Speech},
    {"ui/header", {{1334, 74}, 1}, HeaderBar},
    {"ui/ribbon", {{640, 78}, 20}, Ribbon},
    {"ui/subtitle", {{400, 46}, 2}, Subtitle},
    {"ui/check",
     {{48, 48}, 2},
     [](Pen& pen, Point s) {
       // The mark is about 51 wide in its own units; the scale of s.X / 60 makes that 41 on a
       // sheet of 48.
       pen.Push(s.X / 2, s.Y / 2, 0, s.X / 60);
       pen.Poly({{-24, 2}, {-14, -8}, {-4, 4}, {18, -20}, {27, -11}, {-4, 24}}, Rgb(0x2FAE6A),
                {.Line = Ink, .Width = 4});
       pen.Pop();
     }},
    {"title/scene", {{1334, 750}}, TitleScene},
    {"title/attention", {{1334, 750}}, Attention},
    {"title/logo",
     {{760, 260}, 8},
     [](Pen& pen, Point s) {
       pen.Push(s.X / 2, s.Y / 2 + 4);
       DrawLogo(pen, "星影奇譚");
       pen.Pop();
     }},
};

// Splits UTF-8 into one string per code point. A byte of the form 10xxxxxx continues a character,
// and other bytes start a new one, so the three bytes E6 98 9F end up in one entry. An empty text
// gives an empty list.
std::vector<std::string> Characters(std::string_view text) {
  std::vector<std::string> all;
  for (const char c : text) {
    if ((std::uint8_t(c) & 0xC0) != 0x80) all.emplace_back();
    // Drops continuation bytes that come before the first character, where there is no entry to
    // add them to.
    if (!all.empty()) all.back() += c;
  }
  return all;
}

}  // namespace

const Sheet* FindSheet(std::string_view address) {
  const auto found = std::ranges::find(Sheets, address, &Sheet::Address);
  // The pointer stays valid, as the table lives as long as the program. An unknown address gives
  // null, which the caller has to expect.
  return found == std::end(Sheets) ? nullptr : &*found;
}

// Sets each letter on a gold tile with its own colours, turn and height. The tile is 164 wide in
// its own units and scaled by size / 164, so size is its width. Tones, turns and drops repeat
// after six letters.
void DrawLogo(Pen& pen, std::string_view text, float size, std::optional<std::size_t> only) {
  constexpr int attributes[] = {10, 30, 50, 40, 20, 70};
  constexpr float turns[] = {-9, -3, 4, 10, -6, 6}, drops[] = {0, -16, -16, 0, -8, -8};
  const std::vector<std::string> letters = Characters(text);
  for (std::size_t i = 0; i < letters.size(); ++i) {
    // Skips the other letters but still counts them, so a single letter lands where it stands in
    // the whole word. An index beyond the end draws nothing.
    if (only && i != *only) continue;
    const AttributeTone& tone = ToneOf(attributes[i % 6]);
    // Centres the row on the origin: four letters get -1.5, -0.5, 0.5 and 1.5.
    const float column = float(i) - float(letters.size() - 1) / 2;
    pen.Push(column * size * 1.05f, drops[i % 6] * size / 164, turns[i % 6], size / 164);
    pen.Soft(-80, -82, 160, 190, 20, 30, Ink, 0.7f);
    pen.Box(-82, -98, 164, 196, 18, Slanting(Rgb(0xFFF3B8), Rgb(0xF5B92E), Rgb(0xFFF3B8), Rgb(0xC87A16)),
            {.Line = Ink, .Width = 4});
    // Leaves a gold rim of 9 round the coloured field, as 164 - 18 is 146 and 196 - 18 is 178.
    pen.Clip(-73, -89, 146, 178, 11);
    // Moves the origin to the corner of the field, from which the pattern gets its width and
    // height. The two Pops below undo this and then the clip.
    pen.Push(-73, -89);
    pen.Box(0, 0, 146, 178, 0, Down(tone.Main, tone.Deep));
    DrawPattern(pen, tone.Attribute, 146, 178, 9);
    pen.Pop();
    pen.Pop();
    // Comes after the clip has ended, so the letter's outline and shadow may reach over the rim.
    pen.Text(letters[i], 0, -2, 138,
             {.Weight = 900,
              .Anchor = 'c',
              .Fill = Down(White, Rgb(0xFFEEC0)),
              .Line = Ink,
              .Width = 7,
              .Shadow = Ink,
              .Drop = 7});
    pen.Pop();
  }
}
