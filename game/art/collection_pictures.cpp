// The exchange shops and the album of the collection.
#include "game/art/card.h"
#include "game/art/figure.h"
#include "game/art/scene.h"
#include "game/art/sheets.h"
#include "game/art/widgets.h"

using namespace Colors;

namespace {

constexpr Color White = Rgb(0xFFFFFF);

void Boards(Pen& pen, Point size) {
  pen.Box(0, 0, size.X, size.Y, 12, Down(Rgb(0x6A3B3A), Rgb(0x40202F)));
  pen.Clip(0, 0, size.X, size.Y, 12);
  for (float y = 46; y < size.Y; y += 46) pen.Box(0, y, size.X, 2, 0, Ink, {.Alpha = 0.22f});
  pen.Box(0, 0, size.X, 12, 0, Down(Fade(Ink, 0.44f), Fade(Ink, 0)));
  pen.Pop();
}

// ---- the exchange shops

// A shop's tab. The chosen one is joined to the sheet with its products.
void ShopOn(Pen& pen, Point size) {
  pen.Soft(0, 5, size.X - 10, size.Y - 2, 14, 12, Ink, 0.45f);
  pen.Box(0, 0, size.X, size.Y, 14, Paper0);
  pen.Box(size.X - 20, 0, 20, size.Y, 0, Paper0);
  pen.Box(0, 12, 6, size.Y - 24, 3, Red);
}
void ShopOff(Pen& pen, Point size) { pen.Box(0, 0, size.X - 18, size.Y, 14, Down(Night3, Night2)); }

void WarePaper(Pen& pen, Point size) {
  pen.Soft(0, 2, size.X, size.Y - 2, 16, 16, Ink, 0.4f);
  pen.Box(0, 0, size.X, size.Y, 16, Paper0);
}

void Booth(Pen& pen, Point size) {
  pen.Clip(0, 0, size.X, size.Y, 12);
  DrawScene(pen, {Hour::Void, Place::Shrine, 14, 0.62f, 0.62f}, size.X, size.Y);
  pen.Box(0, 0, size.X * 0.68f, size.Y, 0, Across(Fade(Night0, 0.88f), Fade(Night0, 0)));
  pen.Pop();
}

void Speech(Pen& pen, Point size) {
  const float w = size.X - 44, h = size.Y;
  const Stroke line{.Line = Ink, .Width = 2.5f};
  pen.Poly({{w - 14, h * 0.36f}, {size.X, h * 0.58f}, {w - 14, h * 0.76f}}, Paper0, line);
  pen.Box(0, 0, w, h, 20, Paper0, line);
  pen.Poly({{w - 16, h * 0.39f}, {w + 3, h * 0.47f}, {w + 3, h * 0.68f}, {w - 16, h * 0.74f}}, Paper0);
}

template <bool Great>
void Ware(Pen& pen, Point size) {
  const float w = size.X, h = size.Y, rim = Great ? 6 : 3;
  if (Great) pen.Glow(w / 2, h / 2, 290, Rgb(0xFFB84A), 0.5f, 170);
  pen.Soft(3, 7, w - 6, h - 2, 16, 12, Ink, 0.6f);
  pen.Box(0, 0, w, h, 16, Great ? Slanting(Rgb(0xFFF3B8), Rgb(0xF5B92E), Rgb(0xFFF3B8), Rgb(0xC87A16)) : Down(Paper2),
          {.Line = Ink, .Width = 2.5f});
  pen.Box(rim, rim, w - 2 * rim, h - 2 * rim, 12, Down(Paper0, Paper1));
  if (Great) return;
  pen.Clip(rim, rim, w - 2 * rim, 92, 12);
  pen.Box(rim, rim, w, 92, 0, Down(Rgb(0xDFE9FB), Rgb(0xB4CDF2)));
  DrawRays(pen, {w / 2, 50}, 200, 9, White, {.Alpha = 0.35f});
  pen.Pop();
}

void Taken(Pen& pen, Point size) {
  constexpr Color green = Rgb(0x18896A);
  pen.Push(size.X / 2, size.Y / 2, -7);
  pen.Box(-80, -25, 160, 50, 10, Paper, {.Line = green, .Width = 4});
  pen.Text("交換済み", 0, 0, 28, {.Weight = 900, .Anchor = 'c', .Fill = green});
  pen.Pop();
}

// ---- the album

// The card of a character that the player has not met yet.
void Unknown(Pen& pen, Point size) {
  pen.Push(0, 0, 0, size.X / 300);
  pen.Box(0, 0, 300, 400, 16, Slanting(Rgb(0xAAB4D8), Rgb(0x5A6AA8), Rgb(0xAAB4D8), Rgb(0x3A4880)),
          {.Line = Ink, .Width = 3});
  pen.Box(9, 9, 282, 382, 9, Down(Rgb(0x2C3F8C), Night1));
  pen.Push(150, 178, 0, 1.02f);
  Crest(pen, 7, Rgb(0x8FA6E8), true, {.Alpha = 0.28f});
  pen.Pop();
  pen.Text("？", 150, 180, 130, {.Weight = 900, .Anchor = 'c', .Fill = Rgb(0xCFDCFF), .Line = Night0, .Width = 8});
  pen.Box(40, 316, 220, 44, 22, Night0, {.Alpha = 0.6f});
  pen.Text("未取得", 150, 338, 30, {.Weight = 900, .Anchor = 'c', .Fill = Rgb(0xCFDCFF)});
  pen.Pop();
}

// A scene that the player has not seen yet.
void UnknownScene(Pen& pen, Point size) {
  pen.Clip(0, 0, size.X, size.Y, 12);
  pen.Box(0, 0, size.X, size.Y, 0, Down(Rgb(0x2C3F8C), Night1));
  pen.Push(size.X / 2, size.Y / 2, 0, size.Y / 400);
  Crest(pen, 7, Rgb(0x8FA6E8), true, {.Alpha = 0.28f});
  pen.Pop();
  pen.Text("？", size.X / 2, size.Y / 2, size.Y * 0.42f,
           {.Weight = 900, .Anchor = 'c', .Fill = Rgb(0xCFDCFF), .Line = Night0, .Width = 6});
  pen.Pop();
}

void Shown(Pen& pen, Point size) {
  pen.Soft(2, 4, size.X, size.Y - 4, 18, 14, Ink, 0.4f);
  pen.Clip(0, 0, size.X, size.Y, 18);
  DrawScene(pen, {Hour::Void, Place::Town, 12, 0.74f, 0.5f}, size.X, size.Y);
  pen.Push(size.X / 2, 262, 14, 2.3f);
  Crest(pen, 4, Rgb(0xFFF0C4), true, {.Alpha = 0.2f});
  pen.Pop();
  DrawRays(pen, {size.X / 2, 262}, 520, 16, Rgb(0xFFF0C4), {.Alpha = 0.09f});
  pen.Pop();
  pen.Box(0, 0, size.X, size.Y, 18, {}, {.Line = Ink, .Width = 2.5f});
}

void TitlePlate(Pen& pen, Point size) {
  pen.Soft(2, 4, size.X - 4, size.Y - 2, 12, 8, Ink, 0.5f);
  pen.Box(0, 0, size.X, size.Y, 12, Slanting(Rgb(0xFFF3B8), Rgb(0xF5B92E), Rgb(0xFFF3B8), Rgb(0xC87A16)),
          {.Line = Ink, .Width = 2.5f});
  pen.Box(5, 5, size.X - 10, size.Y - 10, 8, Down(Paper0, Paper1));
}
void EmptyPlate(Pen& pen, Point size) {
  pen.Box(0, 0, size.X, size.Y, 12, Down(Rgb(0x2C3F8C), Night1), {.Line = Ink, .Width = 2.5f});
  pen.Box(5, 5, size.X - 10, size.Y - 10, 8, {}, {.Line = Rgb(0x8FA6E8, 0.45f), .Width = 2});
}

constexpr Sheet Sheets[] = {
    {"album/boards", {{850, 480}}, Boards},
    {"album/unknown", {{184, 245}, 3}, Unknown},
    {"album/unknown/scene", {{264, 198}}, UnknownScene},
    {"album/shown", {{364, 594}, 18}, Shown},
    {"album/title", {{250, 66}, 10, 24}, TitlePlate},
    {"album/title/unknown", {{250, 66}, 4, 24}, EmptyPlate},
    {"exchange/shop/on", {{276, 78}, 16}, ShopOn},
    {"exchange/shop/off", {{276, 78}, 2}, ShopOff},
    {"exchange/sheet", {{930, 588}, 20, 40}, WarePaper},
    {"exchange/booth", {{914, 104}}, Booth},
    {"exchange/speech", {{252, 72}, 4}, Speech},
    {"exchange/ware", {{210, 212}, 18}, Ware<false>},
    {"exchange/ware/great", {{434, 212}, 90}, Ware<true>},
    {"exchange/off", {{210, 212}, 2}, [](Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, 16, Ink, {.Alpha = 0.64f}); }},
    {"exchange/note",
     {{190, 32}},
     [](Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, s.Y / 2, Night0, {.Alpha = 0.82f}); }},
    Fixed({"exchange/taken", {{176, 80}, 4}, Taken}),
};

}  // namespace

std::span<const Sheet> CollectionSheets() { return Sheets; }
