// The badges of the leagues, with a light for each rank: made by people in the A league, from the sky in the S league.
#include <algorithm>

#include "game/art/card.h"
#include "game/art/family.h"
#include "game/art/sheets.h"
#include "game/art/widgets.h"

namespace {

const Paint Warm = Down(Rgb(0xFFFBE0), Rgb(0xFFC23A)), Flame = Down(Rgb(0xFFF0A8), Rgb(0xFF7A2A));
const Stroke Line{.Line = Ink, .Width = 4}, Thin{.Line = Ink, .Width = 3};

void Fire(Pen& pen, float scale) {
  pen.Push(0, 0, 0, scale);
  pen.Curve(
      {{0, -32, true}, {8, -12}, {18, -18, true}, {24, 4}, {14, 22}, {-14, 22}, {-24, 2}, {-14, -16, true}, {-8, -8}},
      Flame, Line);
  pen.Curve({{0, -6, true}, {9, 8}, {0, 18}, {-9, 8}}, Rgb(0xFFFBE0));
  pen.Pop();
}

// A flame on glowing coals.
void Embers(Pen& pen) {
  pen.Push(0, -10);
  Fire(pen, 0.62f);
  pen.Pop();
  for (const float x : Numbers{-15, 0, 15}) pen.Oval(x, 17, 10, 8, Down(Rgb(0xFF8A3A), Rgb(0x7A2A1A)), Thin);
}

void Bean(Pen& pen) {
  pen.Glow(0, -6, 40, Rgb(0xFFB84A), 0.8f);
  pen.Curve({{0, -28, true}, {9, -8}, {0, 2}, {-9, -8}}, Flame, Thin);
  pen.Curve({{-24, 6, true}, {24, 6, true}, {15, 22}, {-15, 22}}, Down(Rgb(0xE9C28A), Rgb(0x9A5A2A)), Line);
}

void PaperLamp(Pen& pen) {
  pen.Box(-11, -25, 22, 7, 2, Ink);
  pen.Box(-11, 18, 22, 7, 2, Ink);
  pen.Oval(0, 0, 24, 21, Down(Rgb(0xFFF6CF), Rgb(0xFF9A3A)), Line);
  for (const float y : Numbers{-9, 0, 9}) pen.Box(-22, y - 1, 44, 2, 0, Ink, {.Alpha = 0.3f});
}

// A floor lamp.
void Andon(Pen& pen) {
  pen.Box(-19, -26, 38, 42, 3, Down(Rgb(0xFFF6CF), Rgb(0xFFB04A)), Line);
  pen.Box(-2, -26, 4, 42, 0, Ink, {.Alpha = 0.35f});
  pen.Box(-19, -8, 38, 4, 0, Ink, {.Alpha = 0.35f});
  for (const float x : Numbers{-17, 11}) pen.Box(x, 14, 6, 12, 1, Rgb(0x7A3A2A), Thin);
}

void TallLamp(Pen& pen) {
  pen.Box(-3, -32, 6, 60, 2, Rgb(0x9A5A2A), Thin);
  pen.Box(-15, -24, 30, 34, 11, Down(Rgb(0xFFF6CF), Rgb(0xFF8A3A)), Line);
  pen.Box(-10, -27, 20, 6, 2, Ink);
  pen.Box(-10, 7, 20, 6, 2, Ink);
}

void Torch(Pen& pen) {
  pen.Poly({{-7, 4}, {7, 4}, {4, 28}, {-4, 28}}, Down(Rgb(0xC98A4A), Rgb(0x6A3A1A)), Line);
  pen.Push(0, -9);
  Fire(pen, 0.72f);
  pen.Pop();
}

void Bonfire(Pen& pen) { Fire(pen, 1); }

void Firework(Pen& pen) {
  for (int i = 0; i < 8; ++i) {
    pen.Push(0, -2, float(i) * 45);
    pen.Curve({{0, -10, true}, {6, -24}, {0, -30}, {-6, -24}}, i & 1 ? Rgb(0xFFFFFF) : Rgb(0xFFD34D), Thin);
    pen.Pop();
  }
  pen.Oval(0, -2, 7, 7, Rgb(0xFFFBE0), Thin);
}

void ShootingStar(Pen& pen) {
  pen.Poly({{-30, 26}, {2, -18}, {14, -4}}, Slanting(Rgb(0xFFE9A0), Fade(Rgb(0xFFFFFF), 0)));
  pen.Poly(Star(5, 20, 9, 0.2f, {9, -9}), Warm, Line);
}

// The first star at dusk, above the last light.
void EveningStar(Pen& pen) {
  pen.Box(-30, 12, 60, 5, 2, Rgb(0xFFB08A));
  pen.Box(-22, 20, 44, 4, 2, Rgb(0xFF8A6A));
  pen.Poly(Star(4, 26, 8, 0, {0, -8}), Warm, Line);
}

void Comet(Pen& pen) {
  for (const float turn : Numbers{-14, 0, 14}) {
    pen.Push(12, -12, turn);
    pen.Poly({{-44, 38}, {-4, -6}, {6, 4}}, Slanting(Rgb(0xFFE9A0), Fade(Rgb(0xFFFFFF), 0)));
    pen.Pop();
  }
  pen.Oval(12, -12, 14, 14, Warm, Line);
}

void MorningStar(Pen& pen) {
  pen.Poly(Star(8, 26, 11, 0, {0, -2}), Down(Rgb(0xFFFBE0), Rgb(0xFFB52E)), Line);
  pen.Oval(0, -2, 7, 7, Rgb(0xFFFFFF));
}

void MilkyWay(Pen& pen) {
  pen.Curve({{-30, 14}, {-12, 2}, {4, 6}, {30, -24}, {32, -8}, {10, 20}, {-10, 16}, {-28, 26}},
            Down(Rgb(0xFFFFFF), Rgb(0xFFD9A0)), Line);
  for (const Point at : {Point{-20, -16}, Point{-4, -22}, Point{20, 20}}) pen.Poly(Star(4, 9, 3, 0, at), Warm, Thin);
}

void FullMoon(Pen& pen) {
  pen.Oval(0, -2, 26, 26, Warm, Line);
  for (const auto& [x, y, r] : Rows<3>{{-9, -9, 6}, {9, 4, 5}, {-4, 11, 3.5f}})
    pen.Oval(x, y, r, r, Rgb(0xE9A23A), {.Alpha = 0.7f});
}

void StarShadow(Pen& pen) {
  pen.Curve({{10, -28, true}, {-18, -20}, {-24, 4}, {-8, 24}, {20, 18, true}, {0, 10}, {-6, -8}}, Warm, Line);
  pen.Poly(Star(5, 14, 6, 0, {13, -4}), Rgb(0xFFFFFF), Thin);
}

void Dawn(Pen& pen) {
  for (int i = 0; i < 7; ++i) {
    pen.Push(0, 14, float(i) * 30 - 90);
    pen.Poly({{-4, -26}, {4, -26}, {0, -42}}, Rgb(0xFFD34D), Thin);
    pen.Pop();
  }
  pen.Clip(-32, -40, 64, 54);
  pen.Oval(0, 14, 20, 20, Warm, Line);
  pen.Pop();
  pen.Box(-30, 13, 60, 6, 3, Rgb(0xFFF6CF), Thin);
}

constexpr struct {
  std::string_view Rank;
  void (*Draw)(Pen&);
} Lights[] = {{"火種", Embers},       {"豆灯", Bean},        {"提灯", PaperLamp},  {"行灯", Andon},
              {"高張", TallLamp},     {"松明", Torch},       {"篝火", Bonfire},    {"花火", Firework},
              {"流星", ShootingStar}, {"宵星", EveningStar}, {"ほうき星", Comet},  {"明星", MorningStar},
              {"天の川", MilkyWay},   {"満月", FullMoon},    {"星影", StarShadow}, {"暁", Dawn}};

Outline Shield(float k) {
  return {{-38 * k, -44 * k, true}, {0, -50 * k},      {38 * k, -44 * k, true},
          {39 * k, 4 * k},          {0, 46 * k, true}, {-39 * k, 4 * k}};
}

// league/grade/A/提灯/2: the badge of a rank, with two of four stars lit.
void Grade(const Request& r) {
  const bool isS = r.Address.At(2) == "S";
  const int lit = r.Address.LastNumber();
  Pen& pen = r.To;
  pen.Push(r.Size.X / 2, r.Size.Y / 2, 0, r.Size.X / 100);
  pen.Curve(Map(Shield(1.12f), [](Knot knot) { return knot.Y += 5, knot; }), Ink, {.Alpha = 0.4f});
  pen.Curve(Shield(1.12f), Slanting(Rgb(0xFFF3B8), Rgb(0xF5B92E), Rgb(0xFFF3B8), Rgb(0xA8600C)), Line);
  pen.Curve(Shield(0.94f), isS ? Down(Rgb(0xFF8F6A), Rgb(0xA3142B)) : Down(Rgb(0x6FB8FF), Rgb(0x1C3F9C)),
            {.Line = Ink, .Width = 2.5f});
  pen.Glow(0, 0, 44, Rgb(0xFFE9A0), 0.7f);
  const auto light = std::ranges::find(Lights, r.Address.At(3), [](const auto& one) { return one.Rank; });
  if (light != std::end(Lights)) light->Draw(pen);
  pen.Box(-47, 36, 94, 25, 12.5f, isS ? Rgb(0x6E0F26) : Rgb(0x13296E), Thin);
  for (int i = 0; i < 4; ++i) {
    const Paint dark = isS ? Rgb(0xA8394A) : Rgb(0x3A55A8);
    pen.Poly(Star(5, 11, 5, 0, {-31.5f + float(i) * 21, 49}), i < lit ? Down(Rgb(0xFFF0A8), Rgb(0xFFB52E)) : dark,
             {.Line = Ink, .Width = i < lit ? 2.0f : 1.0f});
  }
  pen.Box(-14, -62, 28, 24, 8, isS ? Rgb(0xD8322F) : Rgb(0x2C6FD0), Thin);
  pen.Text(r.Address.At(2), 0, -50, 20, {.Weight = 900, .Anchor = 'c'});
  pen.Pop();
}

constexpr Family Families[] = {{"league/grade/", "", {{104, 132}, 4}, Grade}};

// ---- backgrounds of screens

void Sky(Pen& pen, Point s, float horizon, float night) {
  DrawScene(pen, {Hour::Void, Place::Shrine, 14, horizon, 0.2f}, s.X, s.Y);
  pen.Box(0, 0, s.X, s.Y, 0, Colors::Night0, {.Alpha = night});
}

void LeagueScene(Pen& pen, Point s) {
  Sky(pen, s, 0.5f, 0.22f);
  const Point shield{(s.X - 1334) / 2 + 190, s.Y - 514};
  pen.Glow(shield.X + 10, shield.Y + 14, 430, Rgb(0xFFD0F0), 0.5f);
  DrawRays(pen, shield, 620, 18, Rgb(0xFFF0C4), {.Alpha = 0.08f, .Light = true});
  DrawLanterns(pen, {-20, 84}, {s.X * 0.45f, 84}, 8, 16, 0.8f);
}

void Stage(Pen& pen, Point s) {
  pen.Box(0, s.Y * 0.69f, s.X, s.Y * 0.31f, 0, Down(Fade(Ink, 0), Fade(Ink, 0.63f)));
  DrawLanterns(pen, {-20, 18}, {s.X - 474, 18}, 11, 22, 0.9f);
}

void WonScene(Pen& pen, Point s) {
  Sky(pen, s, 0.62f, 0.3f);
  const Point light{(s.X - 474) / 2, 330};
  pen.Glow(light.X, light.Y, 640, Rgb(0xFFB84A), 0.75f);
  DrawRays(pen, light, 1200, 20, Rgb(0xFFE9A0), {.Alpha = 0.13f, .Light = true});
  Stage(pen, s);
}

void LostScene(Pen& pen, Point s) {
  Sky(pen, s, 0.62f, 0.52f);
  pen.Glow((s.X - 474) / 2, 330, 520, Rgb(0x6FB8FF), 0.4f);
  Stage(pen, s);
}

// The sea of the lantern boats' race.
void SeaScene(Pen& pen, Point s) {
  DrawScene(pen, {Hour::Night, Place::Cliffs, 31, 0.52f, 0.24f}, s.X, s.Y);
  pen.Box(0, 0, s.X, s.Y, 0, Colors::Night0, {.Alpha = 0.2f});
  pen.Glow(s.X * 0.24f, 250, 420, Rgb(0xFFC86A), 0.45f);
  DrawLanterns(pen, {-20, 84}, {s.X * 0.45f, 84}, 8, 16, 0.8f);
}

// The ribbon for a lost rank.
void BlueRibbon(Pen& pen, Point s) {
  constexpr Color light = Rgb(0x7FA6E8), main = Rgb(0x3A55A8), deep = Rgb(0x13296E);
  const float w = s.X - 88, h = s.Y * 0.78f, e = h * 0.62f, x = s.X / 2;
  for (const float m : Numbers{1, -1}) {
    pen.Poly({{x + (w / 2 - e) * m, h * 0.28f},
              {x + (w / 2 + e) * m, h * 0.28f},
              {x + (w / 2 + e * 0.62f) * m, h * 0.74f},
              {x + (w / 2 + e) * m, h * 1.2f},
              {x + (w / 2 - e) * m, h * 1.2f}},
             Down(Mix(main, deep, 0.5f), deep), Thin);
  }
  pen.Box(x - w / 2, 0, w, h, 4, Down(light, main), Thin);
  pen.Box(x - w / 2 + 8, 6, w - 16, 2.5f, 1, Rgb(0xFFE9A0));
  pen.Box(x - w / 2 + 8, h - 9, w - 16, 2.5f, 1, Rgb(0xFFE9A0));
}

void GainPill(Pen& pen, Point s) {
  pen.Box(0, 0, s.X, s.Y, s.Y / 2, Down(Rgb(0xFF8F6A), Rgb(0xE0402F)), {.Line = Paper, .Width = 3});
}
void LossPill(Pen& pen, Point s) {
  pen.Box(0, 0, s.X, s.Y, s.Y / 2, Down(Rgb(0x7FA6E8), Rgb(0x3A55A8)), {.Line = Paper, .Width = 3});
}
void ClosePill(Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, s.Y / 2, Colors::Red, {.Line = Paper, .Width = 2.5f}); }

// The background of a price on a gold button.
void CostPill(Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, s.Y / 2, Rgb(0x5B2500), {.Alpha = 0.22f}); }

void NextBox(Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, 14, Rgb(0xECE7F6)); }

void Arrows(Pen& pen, Point s) {
  for (int i = 0; i < 3; ++i) {
    const float x = 4 + float(i) * 22;
    pen.Poly({{x, 2}, {x + 18, s.Y / 2}, {x, s.Y - 2}}, Rgb(0xFFF6CF),
             {.Line = Ink, .Width = 2.5f, .Alpha = 0.5f + float(i) * 0.25f});
  }
}

// The button that leads into a league, in the league's colour.
template <std::uint32_t Light, std::uint32_t Deep>
void Gate(Pen& pen, Point s) {
  pen.Soft(4, 10, s.X - 8, s.Y - 8, 20, 14, Ink, 0.5f);
  pen.Box(0, 0, s.X, s.Y - 4, 20, Down(Rgb(0xFFE9A0), Rgb(0xF0A030)), {.Line = Ink, .Width = 2.5f});
  pen.Box(5, 5, s.X - 10, s.Y - 14, 16, Slanting(Rgb(Light), Rgb(Deep)), {.Line = Ink, .Width = 2});
  pen.Clip(6, 6, s.X - 12, s.Y - 16, 15);
  DrawRays(pen, {s.X * 0.5f, s.Y * 0.4f}, s.X, 16, Rgb(0xFFFFFF), {.Alpha = 0.08f, .Light = true});
  DrawMistBand(pen, s.X * 0.55f, s.Y - 46, s.X * 0.5f, 13, Rgb(0xFFFFFF), 0.14f);
  pen.Pop();
}

constexpr Sheet Sheets[] = {
    {"league/scene", {{1334, 750}}, LeagueScene},
    {"league/won", {{1334, 750}}, WonScene},
    {"league/lost", {{1334, 750}}, LostScene},
    {"league/sea", {{1334, 750}}, SeaScene},
    {"league/ribbon", {{468, 90}, 4}, BlueRibbon},
    {"league/gain", {{184, 62}, 4}, GainPill},
    {"league/loss", {{184, 62}, 4}, LossPill},
    {"league/close", {{182, 38}, 4, 19}, ClosePill},
    {"league/cost", {{84, 36}, 0, 18}, CostPill},
    {"league/next", {{124, 90}, 0, 14}, NextBox},
    {"league/arrows", {{66, 48}, 4}, Arrows},
    {"league/gate/a", {{280, 330}, 14}, Gate<0x5AA8F0, 0x16307C>},
    {"league/gate/s", {{280, 330}, 14}, Gate<0xFF8F6A, 0x7D1433>},
    {"league/gate/plain", {{280, 150}, 14}, Gate<0x8A7AD8, 0x2A2060>},
    {"league/gate/sea", {{280, 150}, 14}, Gate<0x3FC0C8, 0x0A3A5C>},
};

}  // namespace

std::span<const Family> LeaguePictures() { return Families; }
std::span<const Sheet> LeagueSheets() { return Sheets; }
