// The stage on which drawn cards are shown: curtains, lights, and the sheets of the gacha's screen.
#include <algorithm>
#include <cmath>

#include "game/art/card.h"
#include "game/art/scene.h"
#include "game/art/sheets.h"
#include "game/art/widgets.h"

using namespace Colors;

namespace {

constexpr Color White = Rgb(0xFFFFFF);
constexpr Color Rainbow[] = {Rgb(0xFFE88A), Rgb(0xFF9FC0), Rgb(0xC79BFF), Rgb(0x7FD8FF), Rgb(0xA8F5C8)};
constexpr int Folds = 7;
constexpr float Tie = 520;

// A curtain at the side, gathered by a gold cord. `size.X` is its width at the top.
void Wing(Pen& pen, Point size) {
  const float foot = std::max(size.Y, 750.0f);
  const auto edge = [&](float y) {
    return y < Tie ? size.X * (1 - 0.56f * std::pow(y / Tie, 2.2f))
                   : size.X * (0.44f + 0.3f * std::pow((y - Tie) / (foot - Tie), 0.8f));
  };
  const auto line = [&](float share, float out) {
    std::vector<Point> points;
    for (float y = 0; y < foot; y += 25) points.push_back({edge(y) * share + out, y});
    points.push_back({edge(foot) * share + out, foot});
    return points;
  };
  const auto shape = [&](float share, float out) {
    std::vector<Point> points = line(share, out);
    points.insert(points.begin(), {-5, 0});
    points.push_back({-5, foot});
    return points;
  };
  pen.Poly(shape(1, 14), Ink, {.Alpha = 0.35f});
  for (int i = Folds - 1; i >= 0; --i) {
    const Paint cloth = i & 1 ? Across(Rgb(0xC22A38), Rgb(0xF0513F)) : Across(Rgb(0x8C1430), Rgb(0xB82236));
    pen.Poly(shape(float(i + 1) / Folds, 0), cloth, i == Folds - 1 ? Stroke{.Line = Ink, .Width = 3} : Stroke());
  }
  pen.Poly(line(0.955f, 0), {}, {.Line = Gold, .Width = 5, .Open = true});
  const float e = edge(Tie);
  pen.Box(-8, Tie - 13, e + 16, 26, 13, Down(Rgb(0xFFF0A8), Rgb(0xF5A52A)), {.Line = Ink, .Width = 3});
  pen.Curve({{e - 8, Tie + 10, true}, {e + 10, Tie + 12, true}, {e + 16, Tie + 64, true}, {e - 14, Tie + 64, true}},
            Down(Rgb(0xFFE27A), Rgb(0xD98A1F)), {.Line = Ink, .Width = 2.5f});
  pen.Oval(e + 1, Tie + 6, 13, 13, Down(Rgb(0xFFF6CF), Rgb(0xF5A52A)), {.Line = Ink, .Width = 2.5f});
}

// Half of the closed curtain. Its inner edge is on the right.
void Drape(Pen& pen, Point size) {
  constexpr int folds = 11;
  const float w = size.X, h = size.Y, fold = w / folds;
  pen.Box(0, 0, w + 12, h, 0, Ink, {.Alpha = 0.35f});
  for (int i = 0; i < folds; ++i) {
    const Paint cloth = i & 1 ? Across(Rgb(0xB82236), Rgb(0xF0513F), Rgb(0xC22A38))
                              : Across(Rgb(0x7A0F28), Rgb(0xB82236), Rgb(0x8C1430));
    pen.Box(fold * float(i), 0, fold + 1, h, 0, cloth);
  }
  pen.Box(0, h - 120, w, 120, 0, Down(Fade(Ink, 0), Fade(Ink, 0.45f)));
  pen.Box(0, h - 46, w, 12, 0, Down(Rgb(0xFFF0A8), Rgb(0xE8962A)));
  pen.Box(w - 12, 0, 9, h, 0, Across(Rgb(0xFFF0A8), Rgb(0xE8962A)));
  pen.Box(w - 3, 0, 3, h, 0, Ink);
}

void Valance(Pen& pen, Point size) {
  constexpr int count = 9;
  const float s = size.X / count;
  pen.Box(0, 0, size.X, 30, 0, Ink, {.Alpha = 0.4f});
  for (int i = 0; i < count; ++i) {
    const float x = float(i) * s;
    pen.Curve({{x, -10, true}, {x + s, -10, true}, {x + s, 26, true}, {x + s / 2, 62}, {x, 26, true}},
              Down(Rgb(0x8C1430), Rgb(0xE0402F)), {.Line = Ink, .Width = 3});
    pen.Curve({{x + 3, 21, true}, {x + s / 2, 55}, {x + s - 3, 21, true}}, {},
              {.Line = Gold, .Width = 5, .Open = true});
  }
  pen.Box(-4, -6, size.X + 8, 14, 0, Down(Rgb(0xFFE27A), Rgb(0xD98A1F)), {.Line = Ink, .Width = 2});
}

// The background behind a drawn card, by its rarity.
void Backdrop(Pen& pen, Point size, const Paint& sky, Color light) {
  const float x = size.X / 2;
  pen.Box(0, 0, size.X, size.Y, 0, sky);
  DrawPattern(pen, 40, size.X, size.Y, 5, 0.5f);
  pen.Glow(x, 340, 620, light, 0.7f, 500);
  pen.Oval(x, 694, 420, 46, Rgb(0xFFF3C4), {.Alpha = 0.3f});
  pen.Oval(x, 694, 300, 30, White, {.Alpha = 0.4f});
}
void BackdropPlus(Pen& pen, Point size) {
  Backdrop(pen, size, Down(Rgb(0x101A52), Rgb(0x3A3FB8), Rgb(0xB06AD0)), White);
}
void BackdropGreat(Pen& pen, Point size) {
  Backdrop(pen, size, Down(Rgb(0x2A1030), Rgb(0x8A3320), Rgb(0xE8962A)), Rgb(0xFFE9A0));
}
void BackdropPlain(Pen& pen, Point size) {
  Backdrop(pen, size, Down(Rgb(0x0B1230), Rgb(0x243474), Rgb(0x4A5FB0)), Rgb(0x8FA6E8));
}

// Rays of light that turn around the card.
template <bool IsRainbow>
void Beams(Pen& pen, Point size) {
  const float middle = size.X / 2;
  for (int i = 0; i < 20; ++i) {
    const float angle = float(i) * Pi / 10;
    pen.Poly(Wedge(middle, middle, middle, angle + 0.03f, angle + 0.19f), IsRainbow ? Rainbow[i % 5] : Rgb(0xFFD97A),
             {.Alpha = IsRainbow ? 0.34f : 0.24f});
  }
}

void TurningCrest(Pen& pen, Point size) {
  pen.Push(size.X / 2, size.Y / 2, 0, size.X / 230);
  Crest(pen, 1000, Rgb(0xFFF6CF), true, {.Alpha = 0.5f});
  pen.Pop();
}

void ResultsBackdrop(Pen& pen, Point size) {
  pen.Box(0, 0, size.X, size.Y, 0, Down(Rgb(0x160F44), Rgb(0x3F2A8C), Rgb(0x9C4F9C)));
  DrawPattern(pen, 40, size.X, size.Y, 5, 0.35f);
  pen.Glow(size.X / 2, 320, 720, Rgb(0xC79BFF), 0.5f, 420);
  for (int i = 0; i < 18; ++i) {
    const float angle = float(i) * Pi / 9;
    pen.Poly(Wedge(size.X / 2, 330, 1000, angle + 0.06f, angle + 0.2f), Rgb(0xFFF0C4), {.Alpha = 0.06f});
  }
  pen.Box(0, size.Y - 128, size.X, 128, 0, Down(Fade(Night0, 0), Fade(Night0, 0.94f)));
}

// The light behind a rare card among others.
void Shine(Pen& pen, Point size) {
  const float middle = size.X / 2;
  pen.Glow(middle, middle, middle, Rgb(0xFFF3C4), 1);
  for (int i = 0; i < 14; ++i) {
    const float angle = float(i) * Pi / 7;
    pen.Poly(Wedge(middle, middle, middle * 0.85f, angle, angle + 0.2f), Rainbow[i % 5],
             {.Alpha = 0.5f, .Light = true});
  }
}

void NextButton(Pen& pen, Point size) {
  const float w = size.X, h = size.Y;
  pen.Soft(5, 10, w - 10, h - 8, h / 2, 14, Ink, 0.5f);
  pen.Box(0, 0, w, h, h / 2, Rgb(0xB4560C), {.Line = Ink, .Width = 3});
  pen.Box(0, 0, w, h - 6, h / 2 - 3, Down(Rgb(0xFFF0A8), Rgb(0xFFC23A), Rgb(0xFF9A26)));
}

// The frame around the selected entry of the list. Its point shows the content that belongs to the entry.
void ChosenTab(Pen& pen, Point size) {
  const float w = size.X - 22, h = size.Y;
  pen.Poly({{w - 4, h / 2 - 16}, {w + 18, h / 2}, {w - 4, h / 2 + 16}}, Rgb(0xF7C65C), {.Line = Ink, .Width = 2.5f});
  pen.Box(0, 0, w, h, 14, {}, {.Line = Ink, .Width = 7});
  pen.Box(0, 0, w, h, 14, {}, {.Line = Rgb(0xFFD060), .Width = 4});
}

void Petal(Pen& pen, Point size) {
  pen.Push(size.X / 2, size.Y / 2, 0, size.Y / 20);
  pen.Curve({{0, -9, true}, {6, -2}, {3, 7}, {0, 5, true}, {-3, 7}, {-6, -2}}, White);
  pen.Pop();
}

constexpr Sheet Sheets[] = {
    {"effect/petal", {{20, 24}}, Petal},
    {"gacha/night", {{1334, 750}}, [](Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, 0, Down(Night0, Rgb(0x1C1150))); }},
    {"gacha/wing", {{232, 750}, 20}, Wing},
    {"gacha/drape", {{680, 750}, 14}, Drape},
    {"gacha/valance", {{1334, 66}}, Valance},
    {"gacha/backdrop/plus", {{1334, 750}}, BackdropPlus},
    {"gacha/backdrop/great", {{1334, 750}}, BackdropGreat},
    {"gacha/backdrop/plain", {{1334, 750}}, BackdropPlain},
    {"gacha/backdrop/results", {{1334, 750}}, ResultsBackdrop},
    {"gacha/beams/plus", {{1560, 1560}}, Beams<true>},
    {"gacha/beams/great", {{1560, 1560}}, Beams<false>},
    {"gacha/crest", {{760, 760}}, TurningCrest},
    {"gacha/shine", {{460, 460}}, Shine},
    {"gacha/next", {{260, 58}, 18}, NextButton},
    {"gacha/tab/chosen", {{268, 104}, 4}, ChosenTab},
    {"gacha/appeal",
     {{240, 32}, 3, 16},
     [](Pen& pen, Point s) {
       pen.Box(0, 0, s.X, s.Y, s.Y / 2, Down(Rgb(0xFF7A5A), Rgb(0xE02F2F)), {.Line = Paper, .Width = 2.5f});
     }},
    {"gacha/price",
     {{64, 32}, 0, 16},
     [](Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, s.Y / 2, Fade(Night0, 0.85f)); }},
    {"gacha/dim", {{64, 64}, 0, 14}, [](Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, 14, Fade(Ink, 0.25f)); }},
    {"gacha/screen",
     {{64, 64}, 24, 12},
     [](Pen& pen, Point s) {
       pen.Soft(4, 10, s.X - 8, s.Y - 4, 12, 18, Ink, 0.7f);
       pen.Box(0, 0, s.X, s.Y, 12, Night0);
     }},
    {"gacha/screen/rim",
     {{64, 64}, 4, 14},
     [](Pen& pen, Point s) {
       pen.Box(3, 3, s.X - 6, s.Y - 6, 10, {}, {.Line = Ink, .Width = 9});
       pen.Box(3, 3, s.X - 6, s.Y - 6, 10, {}, {.Line = Rgb(0xF5B92E), .Width = 5});
     }},
    {"gacha/rate", {{64, 30}, 0, 8}, [](Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, 8, Fade(White, 0.08f)); }},
};

}  // namespace

std::span<const Sheet> GachaSheets() { return Sheets; }
