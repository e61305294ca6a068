/*
 * Turns the title's picture, logo and controls into named sheets. The scene is composed from the
 * layers in title.h without a time, so it is the still version, while the other painters work
 * directly from the size they are given. The table at the end ties names, sizes and painters
 * together, and its accessor is the only thing visible outside.
 */
#include <algorithm>

#include "game/art/logo.h"
#include "game/art/scene.h"
#include "game/art/sheets.h"
#include "game/art/title.h"
#include "game/art/widgets.h"

using namespace Colors;

namespace {

constexpr Color White = Rgb(0xFFFFFF);

// The title's start button.
void StartButton(Pen& pen, Point size) {
  const float w = size.X, h = size.Y;
  pen.Glow(w / 2, h / 2, w * 0.83f, Rgb(0xFFB84A), 0.5f, h * 1.15f);
  pen.Soft(5, 12, w - 10, h - 8, 44, 20, Ink, 0.6f);
  // The dark base is 9 units taller than the bright face over it, which leaves a lip below that
  // gives the button its thickness.
  pen.Box(0, 0, w, h, 48, Rgb(0xB4560C), {.Line = Ink, .Width = 4});
  pen.Box(0, 0, w, h - 9, 44, Down(Rgb(0xFFF0A8), Rgb(0xFFC23A), Rgb(0xFF9A26)));
  pen.Box(33, 7, w - 66, 5, 2.5f, White, {.Alpha = 0.8f});
  // The inner rim keeps 9 units from the face on all sides: at a height of 96 the face ends at 87
  // and the rim at 78.
  pen.Box(9, 9, w - 18, h - 27, 35, {}, {.Line = Rgb(0xFFF6D0), .Width = 2.5f, .Alpha = 0.8f});
}

void Subtitle(Pen& pen, Point size) {
  pen.Box(0, 0, size.X, size.Y, size.Y / 2, Down(Rgb(0xFF8F6A), Rgb(0xD8322F)), {.Line = Ink, .Width = 3.5f});
  // The radius shrinks by the same 6 units as the inset, so the rounded ends stay parallel: 23
  // outside and 17 inside for a height of 46.
  pen.Box(6, 6, size.X - 12, size.Y - 12, size.Y / 2 - 6, {}, {.Line = Rgb(0xFFE9A0), .Width = 2});
}

void TitleScene(Pen& pen, Point size) {
  // The larger ratio makes the picture cover the sheet without distortion. What doesn't fit is cut
  // equally left and right, or at the top only, since the lower edge is pinned: 1600 by 750 gives
  // a scale of about 1.2 and moves the top up by about 150.
  const float scale = std::max(size.X / 1334, size.Y / 750);
  pen.Push(size.X / 2 - 667 * scale, size.Y - 750 * scale, 0, scale, scale);
  DrawTitleLandscape(pen);
  DrawTitleLights(pen);
  for (const TitlePerson& one : TitlePeople()) DrawTitlePerson(pen, one);
  // Comes after the people, so it darkens their lower parts too.
  DrawTitleShade(pen);
  pen.Pop();
}

// The notice before the opening: paper, with a lantern on each side.
void Attention(Pen& pen, Point size) {
  pen.Box(0, 0, size.X, size.Y, 0, Down(Night1, Night0));
  DrawMistBand(pen, 90, 120, 420, 18, Rgb(0x8FA6E8), 0.12f);
  DrawMistBand(pen, 860, 600, 420, 18, Rgb(0x8FA6E8), 0.12f);
  // The row starts and ends 20 units outside the sheet, so that neither end of it shows.
  DrawLanterns(pen, {-20, 30}, {size.X + 20, 30}, 15, 26, 1);
}

void TitleLogo(Pen& pen, Point size) {
  pen.Push(size.X / 2, size.Y / 2 + 4);
  DrawLogo(pen, "星影奇譚");
  pen.Pop();
}

// The logo's first card.
void WindowIcon(Pen& pen, Point size) {
  pen.Push(size.X / 2, size.Y / 2);
  // The size follows the sheet's height, about 92 for 128, whereas the title's logo uses
  // DrawLogo's default.
  DrawLogo(pen, "星", size.Y * 0.72f);
  pen.Pop();
}

constexpr Sheet Sheets[] = {
    {"ui/button/start", {{360, 96}, 60}, StartButton}, {"ui/subtitle", {{400, 46}, 3}, Subtitle},
    {"title/scene", {{1334, 750}}, TitleScene},        {"title/attention", {{1334, 750}}, Attention},
    {"title/logo", {{760, 260}, 8}, TitleLogo},        {"ui/window/icon", {{128, 128}}, WindowIcon},
};

}  // namespace

std::span<const Sheet> TitleSheets() { return Sheets; }
