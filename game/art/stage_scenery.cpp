#include <algorithm>
#include <cmath>

#include "game/art/cut_paper.h"
#include "game/art/scene.h"

namespace {

constexpr Color White = Rgb(0xFFFFFF), Cream = Rgb(0xFFFDF4), Gold = Rgb(0xFFC23A), Red = Rgb(0xE8432F),
                Wood = Rgb(0xA8734A), DarkWood = Rgb(0x5A3040), Ice = Rgb(0x8FD0F4);

// ---- Holes and darkness

// A bite out of the picture. Behind it is the back of the stage, and after the third bite an annoyed stagehand.
std::vector<Point> BiteRim(int seed, float radius, int teeth, float share) {
  struct Mouthful {
    Point At;
    float Radius;
  };
  std::vector<Mouthful> mouthfuls;
  for (int i = 0; i < 3; ++i) {
    const float angle = float(seed) + float(i) * 2.1f, away = radius * (0.3f + 0.16f * Share(seed, i));
    mouthfuls.push_back(
        {{away * std::cos(angle), away * std::sin(angle)}, radius * (0.66f + 0.1f * Share(seed, i + 5))});
  }
  std::vector<Point> rim;
  for (int i = 0; i < 120; ++i) {
    const float angle = float(i) / 60 * Pi;
    const Point way{std::cos(angle), std::sin(angle)};
    float best = 0;
    for (const auto& [at, size] : mouthfuls) {
      const float along = way.X * at.X + way.Y * at.Y;
      const float far = along + std::sqrt(std::max(0.0f, along * along - at.X * at.X - at.Y * at.Y + size * size));
      if (far <= best) continue;
      const float turn = std::atan2(way.Y * far - at.Y, way.X * far - at.X);
      best = far * (0.93f + 0.09f * std::abs(std::sin(float(teeth) * 0.5f * turn)));
    }
    rim.push_back(way * (best * share));
  }
  return rim;
}

void StageHand(Pen& pen) {
  Glue(pen, {{-46, 120, true}, {-40, 40}, {-22, 18}, {22, 18}, {40, 40}, {46, 120, true}},
       Down(Rgb(0x2A2450), Rgb(0x14102C)));
  Glue(pen, {{-34, 18, true}, {-40, -24}, {-4, -48}, {36, -26}, {34, 18, true}, {0, 30}},
       Down(Rgb(0x3A3468), Rgb(0x1C1838)));
  pen.Box(-24, -14, 50, 20, 9, Rgb(0xF2C39C), {.Line = Ink, .Width = 2.5f});
  for (const float x : Numbers{-10, 13}) {
    pen.Oval(x, -4, 6, 7.5f, White, {.Line = Ink, .Width = 1.6f});
    pen.Oval(x + 2, -3, 2.6f, 3.6f, Ink);
  }
}

void Bite(Pen& pen, int state) {
  const int teeth = 13 + state % 4;
  const std::vector<Point> edge = BiteRim(state + 1, 130, teeth, 1.1f), hole = BiteRim(state + 1, 130, teeth, 1);
  pen.Push(6, 12);
  pen.Poly(edge, Ink, {.Alpha = 0.4f});
  pen.Pop();
  pen.Poly(edge, Down(Cream, Rgb(0xEAD9B8)), {.Line = Ink, .Width = 3});
  pen.To.Clip(hole);
  pen.Box(-200, -200, 400, 400, 0, Down(Rgb(0x1C1030), Rgb(0x3A1F38)));
  for (float x = -150; x < 200; x += 92) pen.Box(x, -200, 20, 400, 0, Rgb(0x6A3F48), {.Line = Ink, .Width = 3});
  pen.Box(-200, 34, 400, 24, 0, Rgb(0x7A4A4C), {.Line = Ink, .Width = 3});
  pen.Poly({{-90, -170}, {140, 90}}, {}, {.Line = Rgb(0xD8B078), .Width = 5, .Open = true});
  if (state == 3) {
    pen.Push(-20, 4, 0, 1.15f);
    StageHand(pen);
    pen.Pop();
  }
  pen.Poly(hole, {}, {.Line = Ink, .Width = 22, .Alpha = 0.34f});
  pen.Pop();
  pen.Poly(hole, {}, {.Line = Ink, .Width = 3});
}

void Jaw(Pen& pen) {
  for (int i = 0; i < 11; ++i) {
    const float x = -770 + 146 * float(i), deep = 150 + 60 * std::sin(float(i) * 0.314f);
    CutPaper(
        pen,
        {{x - 8, -20, true}, {x + 146, -20, true}, {x + 126, deep * 0.5f}, {x + 70, deep, true}, {x + 14, deep * 0.5f}},
        Down(White, Rgb(0xE8DCC8)), 6);
  }
  Outline gum = {{-820, -700, true}, {820, -700, true}, {820, 20, true}};
  for (int i = 0; i <= 10; ++i) gum.push_back({800 - 160 * float(i), 20 + 34 * std::sin(float(i) * 0.314f)});
  CutPaper(pen, gum, Down(Rgb(0x5A0C26), Rgb(0x8C1A34), Rgb(0xC23A55)), 6);
}

// Teeth in front of the whole picture. 1: open, 2: closed.
void Jaws(Pen& pen, int state) {
  const float apart = state == 2 ? 100 : 400;
  for (const float side : Numbers{-1, 1}) {
    pen.Push(side < 0 ? 0 : 73, side * apart, 0, 1, -side);
    Jaw(pen);
    pen.Pop();
  }
}

// Darkness with a round hole in the middle.
void Night(Pen& pen, int) {
  constexpr Color dark = Rgb(0x04040C);
  constexpr float hole = 250, end = 620, step = 22;
  pen.To.Blurred(30);
  pen.Oval(0, 0, hole, hole, dark, {.Alpha = 0.06f});
  for (float radius = hole; radius < 1500; radius += step) {
    const float share = std::clamp((radius - hole) / (end - hole), 0.0f, 1.0f);
    pen.Oval(0, 0, radius + step / 2, radius + step / 2, {},
             {.Line = dark, .Width = step + 1.5f, .Alpha = 0.06f + 0.94f * std::pow(share, 0.8f)});
  }
  pen.Pop();
}

void Shadow(Pen& pen, int) { pen.Oval(0, 0, 96, 16, Ink, {.Alpha = 0.6f}); }
void RockShadow(Pen& pen, int) { pen.Oval(0, 0, 230, 34, Ink, {.Alpha = 0.55f}); }

void Crack(Pen& pen, int) {
  const std::vector<Point> crack = {{-150, 0}, {-90, -10}, {-50, 6}, {10, -12}, {60, 4},
                                    {150, -4}, {70, 16},   {14, 6},  {-46, 22}, {-96, 8}};
  pen.Glow(0, 0, 150, Rgb(0xFF8A3C), 0.8f, 40);
  pen.Poly(crack, Down(Rgb(0xFFE27A), Rgb(0xFF7A3C)), {.Line = Ink, .Width = 6});
}

// ---- Water

constexpr Color Seas[] = {Rgb(0x2F5CC0), Rgb(0x3F7AD8), Rgb(0x24459E)};
void Swell(Pen& pen, int state) {  // one row of paper waves; crests curl to the right
  const int seed = state + 3, count = 8;
  const float step = 200, height = 92;
  const Color color = Seas[state % 3];
  Outline row = {{-1000, 300, true}, {-1000, 0, true}};
  for (int i = -5; i <= count - 3; ++i) {
    const float x = float(i) * step, high = height * (0.7f + 0.6f * Share(seed, i + 9));
    for (const Knot& knot : Outline{{x, 0},
                                    {x + step * 0.34f, -high * 0.42f},
                                    {x + step * 0.64f, -high},
                                    {x + step * 0.98f, -high * 0.8f, true},
                                    {x + step * 0.8f, -high * 0.72f},
                                    {x + step * 0.74f, -high * 0.4f},
                                    {x + step * 0.86f, -high * 0.06f}})
      row.push_back(knot);
  }
  row.push_back({1000, 0, true});
  row.push_back({1000, 300, true});
  pen.Curve(Map(row, [](const Knot& v) -> Knot { return {v.X + 4, v.Y - 9, v.Sharp}; }), Ink, {.Alpha = 0.26f});
  pen.Curve(row, White, {.Line = White, .Width = 7});
  pen.Curve(row, Down(Mix(color, White, 0.3f), Mix(color, Ink, 0.1f), Mix(color, Ink, 0.4f)),
            {.Line = Ink, .Width = 2.5f});
}

void Hull(Pen& pen, const Tones& tones) {  // folded from one sheet
  const std::vector<Point> hull = {{-120, -58}, {-64, 26}, {64, 26}, {120, -58}, {0, -30}},
                           sail = {{0, -118}, {-52, -30}, {52, -30}};
  pen.Push(5, 10);
  for (const auto& part : {sail, hull}) pen.Poly(part, Ink, {.Alpha = 0.35f});
  pen.Pop();
  pen.Poly(sail, Across(tones[0], tones[1]), {.Line = Ink, .Width = 4});
  pen.Poly({{0, -118}, {0, -30}, {52, -30}}, Mix(tones[1], Ink, 0.12f));
  pen.Poly(hull, Down(tones[0], tones[1]), {.Line = Ink, .Width = 4});
  pen.Poly({{-120, -58}, {-64, 26}, {0, -30}}, Mix(tones[1], Ink, 0.1f), {.Alpha = 0.8f});
}
constexpr Tones Plain{White, Rgb(0xE2CFAE)};
// Replacements for the floor: a drum seen from above, a roof.
void DrumHead(Pen& pen, int) {
  pen.Oval(0, 24, 760, 190, Rgb(0x5A1020), {.Line = Ink, .Width = 5});
  pen.Oval(0, 0, 760, 186, Down(Red, Rgb(0x8C1626)), {.Line = Ink, .Width = 5});
  pen.Oval(0, -6, 700, 160, Down(Cream, Rgb(0xEAD2A8)), {.Line = Ink, .Width = 4});
  pen.Oval(0, -6, 300, 66, {}, {.Line = Rgb(0xC98A2A), .Width = 8, .Alpha = 0.6f});
  for (int i = 0; i < 36; ++i)
    pen.Oval(730 * std::cos(float(i) * 0.1745f), 173 * std::sin(float(i) * 0.1745f), 9, 7, Gold,
             {.Line = Ink, .Width = 2});
}
void Roof(Pen& pen, int) {
  for (int row = 0; row < 5; ++row)
    for (int i = 0; i < 26; ++i) {
      const float step = 74 + 6 * float(row), x = (float(i) - 13 + 0.5f * float(row & 1)) * step,
                  y = -130 + 58 * float(row);
      pen.Curve({{x - step / 2, y, true},
                 {x + step / 2, y, true},
                 {x + step / 2, y + 46},
                 {x, y + 74},
                 {x - step / 2, y + 46}},
                Down(Rgb(0x5A6AB0), Rgb(0x1C2A6A)), {.Line = Ink, .Width = 3});
    }
  pen.Box(-900, -150, 1800, 30, 12, Down(Rgb(0x8FA6E8), Rgb(0x3F50A0)), {.Line = Ink, .Width = 4});
}
void Boat(Pen& pen, int) {
  pen.Push(0, 46);
  Hull(pen, Plain);
  pen.Pop();
}
void LitHull(Pen& pen, const Tones& tones) {
  pen.Push(0, 46);
  pen.Glow(0, -60, 130, Rgb(0xFFB84A), 0.7f);
  Hull(pen, tones);
  pen.Push(-66, -88, 0, 1.1f);
  DrawLantern(pen, 1, false);
  pen.Pop();
  pen.Pop();
}
void Ship(Pen& pen, int state) { LitHull(pen, state == 2 ? Tones{Cream, Gold} : Tones{Rgb(0xFFE0C8), Rgb(0xE8834A)}); }
void LightShip(Pen& pen, int) { LitHull(pen, {Cream, Rgb(0xFFC65C)}); }
void FlagShip(Pen& pen, int) {
  LitHull(pen, {Cream, Rgb(0xFF8A5A)});
  pen.Poly({{0, -74}, {0, -108}, {54, -92}}, Red, {.Line = Ink, .Width = 3});
}
void StormEye(Pen& pen, int) {  // from above
  for (int i = 7; i >= 0; --i) {
    const float radius = 60 + 34 * float(i);
    Outline ring;
    for (int k = 0; k < 18; ++k) {
      const float angle = float(k) * Pi / 9 + float(i) * 0.5f,
                  far = radius * (1 + 0.09f * std::sin(float(k) * 2 + float(i)));
      ring.push_back({far * std::cos(angle), far * std::sin(angle)});
    }
    pen.Curve(ring, Mix(Rgb(0x16204D), Rgb(0x9FD4FF), float(i % 3) * 0.3f), {.Line = i % 2 ? White : Ink, .Width = 4});
  }
  pen.Oval(0, 0, 62, 62, Rgb(0x0B1230), {.Line = White, .Width = 5});
}
void Blanket(Pen& pen, int) {  // a wave that is pulled up like a blanket
  CutPaper(pen,
           {{-130, 70, true}, {-126, -20}, {-80, -46}, {-30, -30}, {20, -50}, {74, -34}, {128, -44}, {134, 70, true}},
           Down(Rgb(0x9FD4FF), Rgb(0x2F5CC0)), 5);
  for (int i = 0; i < 5; ++i)
    Line(pen, {{-110 + 46 * float(i), 10}, {-94 + 46 * float(i), 0}, {-78 + 46 * float(i), 10}}, White, 5, 0.8f);
}
void Mirror(Pen& pen, int) { pen.Box(-667, -2, 1334, 378, 0, Down(Rgb(0x9FC4FF, 0.34f), Rgb(0x0B1230, 0.75f))); }

// ---- Ice and snow

void Crystal(Pen& pen, int) {
  for (const auto& [x, height, lean] : Rows<3>{{-56, 110, -16}, {58, 120, 18}, {-18, 170, -4}, {24, 150, 6}})
    CutPaper(pen,
             SharpPaper({{x - 22, 60},
                         {x - 26 + lean, -height * 0.6f + 40},
                         {x + lean * 1.6f, -height + 40},
                         {x + 22 + lean, -height * 0.6f + 40},
                         {x + 22, 60}}),
             Down(White, Ice), 3);
}
void IceBlock(Pen& pen, int state) {  // 2: cracked
  pen.Poly({{-130, -190}, {110, -200}, {140, 190}, {-140, 190}},
           Slanting(Rgb(0xF2FCFF, 0.75f), Rgb(0x8FD0F4, 0.55f), Rgb(0xC8ECFF, 0.7f)), {.Line = White, .Width = 9});
  pen.Poly({{-130, -190}, {110, -200}, {140, 190}, {-140, 190}}, {}, {.Line = Ink, .Width = 3});
  Line(pen, {{-92, -130}, {-20, -160}}, White, 13, 0.9f);
  if (state == 2)
    for (const Outline& crack :
         {Outline{{0, -190, true}, {20, -90, true}, {-30, -20, true}, {16, 70, true}, {-10, 188, true}},
          Outline{{-30, -20, true}, {-134, 30, true}}, Outline{{20, -90, true}, {122, -40, true}}})
      Line(pen, crack, Ink, 6);
}
void Frost(Pen& pen, int state) {  // grows inwards from the edges of the picture
  const float deep = 40 + 16 * float(std::min(state, 9));
  for (int i = 0; i < 56; ++i) {
    const float share = float(i) / 56 * 4, along = share - std::floor(share);
    const int side = int(share);
    const Point at = side == 0   ? Point{-667 + 1334 * along, -375}
                     : side == 1 ? Point{667, -375 + 750 * along}
                     : side == 2 ? Point{667 - 1334 * along, 375}
                                 : Point{-667, 375 - 750 * along};
    pen.Push(at.X, at.Y, std::atan2(-at.Y, -at.X) * 180 / Pi);
    const float far = deep * (0.7f + 0.9f * Share(i, 3));
    pen.Poly({{-30, -34}, {far, 0}, {-30, 34}}, Slanting(White, Ice), {.Line = White, .Width = 3, .Alpha = 0.9f});
    pen.Pop();
  }
}
void Snow(Pen& pen, int) {
  CutPaper(pen, {{-90, 16}, {-70, -8}, {-20, -22}, {30, -20}, {76, -6}, {92, 16}, {0, 26}}, Down(White, Rgb(0xD8E8F8)));
}

// ---- Fire, smoke and clouds

Outline CloudOutline(float k) {
  return {{-130 * k, 46 * k}, {-150 * k, 6 * k}, {-112 * k, -26 * k}, {-74 * k, -66 * k},
          {-12 * k, -76 * k}, {42 * k, -54 * k}, {92 * k, -48 * k},   {136 * k, -10 * k},
          {140 * k, 36 * k},  {80 * k, 58 * k},  {-60 * k, 60 * k}};
}
void Cloud(Pen& pen, int) {
  CutPaper(pen, CloudOutline(1), Down(White, Rgb(0xFFE4F0), Rgb(0xE8C8E8)), 5);
  Line(pen, {{-80, 10}, {-40, -10}, {-6, 12}}, Rgb(0xD8A8D0), 6);
  Line(pen, {{20, 4}, {58, -14}, {90, 10}}, Rgb(0xD8A8D0), 6);
}
void Smoke(Pen& pen, int state) {
  CutPaper(pen, CloudOutline(1), Down(Rgb(0xE4DCF4), Rgb(0x8A7CB0)), 5);
  if (state == 0) return;
  for (const float x : Numbers{-34, 40}) pen.Oval(x, -8, 9, state == 1 ? 13 : 5, Ink);
  if (state == 3) return Line(pen, {{118, 0}, {172, -22}, {180, -40}}, Rgb(0x8A7CB0), 20);  // a teapot's face
  Line(pen, {{-16, 26}, {4, 34}, {26, 24}}, Ink, 5);
}
void Rock(Pen& pen, int) {  // the underside of a huge rock, with a straw rope
  CutPaper(pen,
           {{-460, -180},
            {-420, 40},
            {-300, 130},
            {-120, 176},
            {90, 164},
            {300, 140},
            {430, 30},
            {470, -180},
            {200, -230},
            {-200, -230}},
           Down(Rgb(0x6A6280), Rgb(0x9A8FB0), Rgb(0x4A4262)), 7);
  for (const Outline& crack : {Outline{{-200, -60}, {-130, 20}, {-160, 110}}, Outline{{140, -90}, {200, 0}, {150, 90}}})
    Line(pen, crack, Ink, 6, 0.5f);
  Line(pen, {{-440, -20}, {0, 40}, {450, -24}}, Ink, 40);
  Line(pen, {{-440, -20}, {0, 40}, {450, -24}}, Rgb(0xF2D890), 30);
  for (int i = 0; i < 5; ++i) {
    const float x = -300 + 150 * float(i), y = 26 + 30 * std::sin(float(i) * 0.78f);
    CutPaper(
        pen,
        SharpPaper({{x, y}, {x + 26, y + 4}, {x + 6, y + 30}, {x + 32, y + 36}, {x + 2, y + 78}, {x - 14, y + 40}}),
        White, 3);
  }
}
void Nest(Pen& pen, int) {
  CutPaper(pen, {{-54, -4, true}, {54, -4, true}, {38, 30}, {-38, 30}}, Down(Rgb(0xE0B070), Rgb(0x8A5A34)));
  for (const float x : Numbers{-20, 14}) {
    CutPaper(pen, RoundPaper(x, -18, 17), Rgb(0xFFE27A), 3);
    pen.Oval(x + 3, -20, 3, 4, Ink);
    pen.Poly({{x + 12, -16}, {x + 25, -12}, {x + 12, -8}}, Rgb(0xFF8A3C), {.Line = Ink, .Width = 1.6f});
  }
}

// ---- Houses

void Door(Pen& pen, int state) {  // one of four gold sliding doors, painted with grass and a tiger's tail
  CutPaper(pen, SharpPaper({{-166, -340}, {166, -340}, {166, 340}, {-166, 340}}),
           Down(Rgb(0xFFE9A0), Rgb(0xF0B850), Rgb(0xC98A2A)), 6);
  pen.Box(-166, -340, 332, 22, 0, Rgb(0x3A1F2A));
  pen.Box(-166, 318, 332, 22, 0, Rgb(0x3A1F2A));
  for (int i = 0; i < 7; ++i)
    BrushStroke(
        pen,
        {{-140 + 42 * float(i), 316}, {-130 + 42 * float(i), 220}, {-100 + 44 * float(i), 150 - 30 * Share(state, i)}},
        11, Ink, 0.75f);
  BrushStroke(pen, {{-150, 60}, {-60, 20 - 14 * float(state)}, {40, 70}, {150, 30}}, 26, Ink, 0.85f);
  pen.Oval(state % 2 ? 130 : -130, 40, 17, 17, Rgb(0x3A1F2A), {.Line = Gold, .Width = 4});
}
void Noren(Pen& pen, int state) {  // 2: pushed aside
  for (int i = 0; i < 4; ++i) {
    const float from = -640 + 325 * float(i), narrow = state == 2 ? 0.31f : 1,
                x = state == 2 ? (i < 2 ? -640 + 100 * float(i) : 440 + 100 * float(i - 2)) : from;
    CutPaper(pen,
             {{x, -200, true},
              {x + 310 * narrow, -200, true},
              {x + 306 * narrow, 180, true},
              {x + 150 * narrow, 196},
              {x + 6, 180, true}},
             Down(Rgb(0x3F5CC0), Rgb(0x1C2A6A)), 5);
  }
  if (state != 2) pen.Text("ゆ", 0, -20, 260, {.Weight = 900, .Anchor = 'c', .Fill = Cream});
  pen.Box(-667, -216, 1334, 20, 8, Down(Wood, DarkWood), {.Line = Ink, .Width = 4});
}
void Tub(Pen& pen, int) {
  CutPaper(pen, {{-300, -90, true}, {300, -90, true}, {262, 120, true}, {-262, 120, true}},
           Down(Rgb(0xF2D098), Rgb(0xB8804A)), 6);
  for (int i = 1; i < 9; ++i) Line(pen, {{-300 + 66 * float(i), -80}, {-262 + 58 * float(i), 116}}, Ink, 3, 0.4f);
  for (const float y : Numbers{-50, 80})
    pen.Box(-292 + (y + 50) * 0.2f, y, 584 - (y + 50) * 0.4f, 16, 5, DarkWood, {.Line = Ink, .Width = 3});
  Glue(pen, RoundPaper(0, -90, 300, 34), Rgb(0x9FD4FF), 5);
  for (int i = 0; i < 5; ++i)
    CutPaper(pen, RoundPaper(-190 + 95 * float(i), -108, 28, 24), i % 2 ? Rgb(0xF2C39C) : Rgb(0xD8B0E8), 3);
}
void Cauldron(Pen& pen, int) {
  CutPaper(pen, {{-120, -60, true}, {120, -60, true}, {128, 10}, {80, 82}, {-80, 82}, {-128, 10}},
           Down(Rgb(0x5A5480), Rgb(0x1C1838)), 6);
  Glue(pen, RoundPaper(0, -60, 126, 26), Rgb(0xFFD98A), 5);
  for (const float x : Numbers{-50, 4, 52}) pen.Oval(x, -60, 20, 9, Rgb(0xFF8A5A), {.Line = Ink, .Width = 2});
  for (const float x : Numbers{-84, 84}) pen.Box(x - 10, 74, 20, 30, 5, Rgb(0x1C1838), {.Line = Ink, .Width = 3});
  for (const float x : Numbers{-40, 40}) Line(pen, {{x, -92}, {x + 12, -116}, {x - 8, -140}}, White, 8, 0.7f);
}
void Pile(Pen& pen, int state) {  // a pile of empty bowls
  for (int i = 0; i < state; ++i) {
    const float y = 360 - 62 * float(i), x = 12 * std::sin(float(i) * 2.2f);
    CutPaper(pen, {{x - 62, y - 40, true}, {x + 62, y - 40, true}, {x + 42, y + 6}, {x - 42, y + 6}},
             Down(i % 2 ? Rgb(0xFF7A5A) : Rgb(0x6A8AE0), Rgb(0x5A1430)));
  }
}
void Room(Pen& pen, int state) {  // a doorway, with the next one behind it
  constexpr Color walls[] = {Rgb(0x5A3A78), Rgb(0x3A2A68), Rgb(0x7A3A5A), Rgb(0x2A3A78)};
  const auto wall = [&](int i) {
    pen.Box(-667, -400, 1334, 800, 0, Down(walls[(i + state) % 4], Mix(walls[(i + state) % 4], Ink, 0.5f)));
  };
  wall(0);  // it is tilted; this fills the corners
  float k = 1;
  for (int i = 0; i < 6; ++i, k *= 0.6f) {
    pen.Push(0, 60 * (1 - k), (state + i) % 2 ? 3 : -3, k);
    wall(i);
    pen.Poly({{-700, 260}, {700, 260}, {790, 420}, {-790, 420}}, Down(Wood, DarkWood));
    CutPaper(pen, SharpPaper({{-420, -300}, {420, -300}, {420, 262}, {-420, 262}}), Down(Wood, DarkWood), 10);
    pen.Pop();
  }
  pen.Push(0, 60 * (1 - k), 0, k);
  pen.Box(-420, -300, 840, 562, 0, Rgb(0x04040C));
  pen.Pop();
}
void House(Pen& pen, int state) {  // rows of stars in the audience; 3: leaning forward
  for (int tier = 0; tier < 5; ++tier) {
    const float y = -250 + 105 * float(tier), k = 0.62f + 0.13f * float(tier) + (state == 3 ? 0.1f : 0);
    pen.Box(-667, y + 34 * k, 1334, 74, 0, Down(Rgb(0xA3142B), Rgb(0x4A1030)), {.Line = Gold, .Width = 4});
    for (int i = 0; i < 13; ++i) {
      const float x = -640 + 106 * (float(i) + 0.5f * float(tier % 2)), bright = state == 0 ? 0.3f : 1;
      pen.Push(x, y + 10 * Share(tier, i), 12 * (Share(i, tier) - 0.5f), k);
      pen.Glow(0, 0, 62, Rgb(0xFFE9A0), 0.5f * bright);
      pen.Poly(Star(5, 44, 25), Down(Rgb(0xFFFBE0), (i + tier) % 3 ? Gold : Rgb(0xFF9AC0)), {.Line = Ink, .Width = 4});
      for (const float eye : Numbers{-10, 10}) pen.Oval(eye, -2, 3.4f, state == 3 ? 7 : 5, Ink);
      pen.Pop();
    }
  }
}
void Mountain(Pen& pen, int state) {  // 2: opened like a door, with the morning behind it
  if (state == 2) {
    pen.Glow(0, 0, 420, Rgb(0xFFE29A), 1);
    pen.Poly({{-150, 300}, {-90, -280}, {90, -280}, {150, 300}}, Down(White, Rgb(0xFFE9A0), Rgb(0xFF9A6A)));
  }
  for (const float side : Numbers{-1, 1}) {
    const float away = state == 2 ? 130 : 0;
    CutPaper(pen,
             SideOf({{away, 300, true},
                     {away + (state == 2 ? 20.0f : 0.0f), -260, true},
                     {away + 70, -230},
                     {away + 180, -60},
                     {away + 330, 90},
                     {away + 520, 300, true}},
                    side),
             Down(Rgb(0x8A7CC0), Rgb(0x3A2A78)), 6);
    Glue(pen,
         SideOf({{away + 4, -240, true},
                 {away + 66, -216},
                 {away + 112, -140, true},
                 {away + 70, -156, true},
                 {away + 44, -118, true},
                 {away + 6, -150, true}},
                side),
         White, 3);
  }
}
void Fuse(Pen& pen, int) {  // runs around the whole picture
  pen.Box(-650, -358, 1300, 716, 20, {}, {.Line = Ink, .Width = 12});
  pen.Box(-650, -358, 1300, 716, 20, {}, {.Line = Rgb(0xE0B070), .Width = 6});
}
void Rail(Pen& pen, int) {
  for (int i = 0; i < 11; ++i) pen.Box(-500 + 98 * float(i), -10, 12, 70, 0, DarkWood, {.Line = Ink, .Width = 2});
  CutPaper(pen, SharpPaper({{-520, -24}, {520, -24}, {520, -4}, {-520, -4}}), Down(Wood, DarkWood));
}
void Stripes(Pen& pen, int) {  // the background while the world turns
  for (int i = 0; i < 26; ++i) {
    const float y = -360 + 720 * Share(i, 2), length = 300 + 700 * Share(i, 3),
                x = -800 + 1500 * Share(i, 4) - length / 2, half = 4 + 12 * Share(i, 5);
    pen.Poly({{x, y}, {x + length * 0.3f, y - half}, {x + length, y}, {x + length * 0.3f, y + half}},
             Of<Color>({Cream, Rgb(0x9FD4FF), Gold, Rgb(0xFF8A5A)}, i % 4), {.Alpha = 0.8f});
  }
}
void LampRing(Pen& pen, int) {
  for (int i = 0; i < 16; ++i) {
    pen.Push(0, 0, float(i) * 22.5f);
    pen.Push(0, -330, 0, 1.5f);
    DrawLantern(pen, 1, i % 2 == 1);
    pen.Pop();
    pen.Pop();
  }
  pen.Oval(0, 0, 330, 330, {}, {.Line = Rgb(0xFFE9A0), .Width = 4, .Alpha = 0.8f});
}

// ---- In the sky

void Moon(Pen& pen, int state) {  // 2: its rim is drawn like a bow
  pen.Glow(0, 0, 290, Rgb(0xFFE29A), 0.8f);
  CutPaper(pen, RoundPaper(0, 0, 176), Down(White, Rgb(0xFFF0B8), Rgb(0xFFD07A)), 6);
  for (const auto& [x, y, radius] : Rows<3>{{-60, -70, 30}, {50, 20, 40}, {-30, 80, 24}, {90, -60, 15}})
    pen.Oval(x, y, radius, radius * 0.9f, Rgb(0xF0C878), {.Alpha = 0.7f});
  if (state != 2) return;
  Line(pen, {{60, -166}, {-150, 0}, {60, 166}}, White, 4);
  Line(pen, {{62, -164}, {172, 0}, {62, 164}}, Red, 12);
}
void MoonBitten(Pen& pen, int) {  // bitten like a rice cracker
  std::vector<Point> cookie;
  for (int i = 0; i < 90; ++i) {
    const float angle = float(i) / 45 * Pi;
    Point p{92 * std::cos(angle), 92 * std::sin(angle)};
    const Point bite{-79, 9}, way = p - bite;
    const float away = std::max(1.0f, std::hypot(way.X, way.Y)),
                free = 57 * (0.9f + 0.14f * std::abs(std::sin(5 * std::atan2(way.Y, way.X))));
    if (away < free) p = bite + way * (free / away);
    cookie.push_back(p);
  }
  pen.Glow(0, 0, 190, Rgb(0xFFE29A), 0.7f);
  pen.Poly(cookie, Paper, {.Line = Paper, .Width = 14});
  pen.Poly(cookie, Down(White, Rgb(0xFFF0B8), Rgb(0xFFD07A)), {.Line = Ink, .Width = 4});
  for (const auto& [x, y, radius] : Rows<3>{{28, -40, 15}, {46, 14, 20}, {2, 46, 12}})
    pen.Oval(x, y, radius, radius * 0.9f, Rgb(0xF0C878), {.Alpha = 0.75f});
}
void ThunderHand(Pen& pen, int) {  // a sleeve of cloud, with the lightning as drumstick
  pen.Glow(0, 120, 200, Rgb(0xFFE9A0), 0.8f);
  CutPaper(pen, SharpPaper({{-20, 20}, {44, 30}, {14, 96}, {60, 96}, {-30, 250}, {-4, 140}, {-52, 140}}),
           Down(White, Rgb(0xFFE27A), Gold), 5);
  CutPaper(pen, RoundPaper(4, 6, 58, 48), Down(Rgb(0xFFD0A0), Rgb(0xE8935A)), 5);
  pen.Push(0, -90, 0, 1.3f);
  CutPaper(pen, CloudOutline(1), Down(Rgb(0x5A5490), Rgb(0x24184A)), 5);
  pen.Pop();
}
// The stage itself, folded into a crane. Facets are listed from back to front. Turn, Scale and Aside place the stage's
// picture on a facet.
struct Facet {
  std::vector<Point> Edge;
  float Scale, Turn, Aside, Shade;  // Shade: below 0, the facet is darker
};
void DrawFacet(Pen& pen, const Facet& facet) {
  constexpr SceneLook town{.At = Hour::Dusk, .Where = Place::Town, .Seed = 33};
  Point middle;
  for (const Point& corner : facet.Edge) middle = middle + corner * (1 / float(facet.Edge.size()));
  std::vector<Point> shadow = facet.Edge;
  for (Point& corner : shadow) corner = corner + Point{7, 16};
  pen.Poly(shadow, Ink, {.Line = Ink, .Width = 6, .Alpha = 0.36f});
  pen.Poly(facet.Edge, Paper, {.Line = Paper, .Width = 13});
  pen.To.Clip(facet.Edge);
  pen.Push(middle.X + facet.Aside, middle.Y, facet.Turn, facet.Scale);
  pen.Push(-500, -300, 0, 0.75f);
  DrawScene(pen, town);
  pen.Pop();
  pen.Box(-500, 96, 1000, 300, 0, Down(Rgb(0xB0623F), Rgb(0x5A2A3A)));
  pen.Box(-500, 90, 1000, 7, 0, Red);
  DrawLanterns(pen, {-420, -110}, {420, -110}, 12, 20, 0.9f);
  pen.Pop();
  pen.Poly(facet.Edge, facet.Shade < 0 ? Ink : White, {.Alpha = std::abs(facet.Shade) * 1.15f});
  pen.Pop();
  pen.Poly(facet.Edge, {}, {.Line = Ink, .Width = 3.5f});
}
void Fold(Pen& pen, int state) {  // one more facet in each state
  const Facet facets[] = {{{{-20, 0}, {146, -4}, {214, -392}}, 0.9f, 24, 60, -0.3f},
                          {{{-20, -24}, {-112, 84}, {-470, -150}}, 0.8f, -30, 120, -0.2f},
                          {{{24, -24}, {112, 84}, {392, -262}}, 0.8f, 40, -60, 0.12f},
                          {{{392, -262}, {330, -186}, {474, -150}}, 0.8f, 70, 0, -0.34f}};
  pen.Push(0, 107);
  for (int i = 0; i < std::min(state, 4); ++i) DrawFacet(pen, facets[i]);
  pen.Pop();
}
void Pocket(Pen& pen, int) {  // the front of the crane; a character can stand behind it
  pen.Push(0, 107);
  DrawFacet(pen, {{{-134, 0}, {0, 178}, {134, 0}, {0, 36}}, 0.9f, 0, 0, -0.18f});
  DrawFacet(pen, {{{-134, 2}, {104, 34}, {-226, -372}}, 1, -14, 0, 0.1f});
  pen.Pop();
}

constexpr Family Families[] = {
    Piece<Bite>("stage/bite/", 330, 330),
    Piece<Jaws>("stage/jaws/", 1500, 900),
    Piece<Night>("stage/night/", 2800, 1900),
    Piece<Shadow>("stage/shadow/", 200, 40),
    Piece<RockShadow>("stage/rockshadow/", 480, 80),
    Piece<Crack>("stage/crack/", 330, 100),
    Piece<Swell>("stage/swell/", 1900, 420),
    Piece<DrumHead>("stage/drumhead/", 1560, 440),
    Piece<Roof>("stage/roof/", 1900, 340),
    Piece<Boat>("stage/boat/", 270, 180),
    Piece<Ship>("stage/ship/", 300, 230),
    Piece<LightShip>("stage/lightship/", 300, 230),
    Piece<FlagShip>("stage/flagship/", 300, 250),
    Piece<StormEye>("stage/stormeye/", 680, 680),
    Piece<Blanket>("stage/blanket/", 300, 170),
    Piece<Mirror>("stage/mirror/", 1334, 752),
    Piece<Crystal>("stage/crystal/", 220, 270),
    Piece<IceBlock>("stage/iceblock/", 310, 420),
    Piece<Frost>("stage/frost/", 1334, 750),
    Piece<Snow>("stage/snow/", 210, 70),
    Piece<Cloud>("stage/cloud/", 330, 190),
    Piece<Smoke>("stage/smoke/", 400, 190),
    Piece<Rock>("stage/rock/", 980, 500),
    Piece<Nest>("stage/nest/", 140, 100),
    Piece<Door>("stage/door/", 360, 710),
    Piece<Noren>("stage/noren/", 1360, 450),
    Piece<Tub>("stage/tub/", 640, 300),
    Piece<Cauldron>("stage/cauldron/", 290, 300),
    Piece<Pile>("stage/pile/", 170, 800),
    Piece<Room>("stage/room/", 1334, 800),
    Piece<House>("stage/house/", 1334, 750),
    Piece<Mountain>("stage/mountain/", 1330, 640),
    Piece<Fuse>("stage/fuse/", 1334, 750),
    Piece<Rail>("stage/rail/", 1060, 140),
    Piece<Stripes>("stage/stripes/", 1700, 750),
    Piece<LampRing>("stage/lampring/", 900, 900),
    Piece<Moon>("stage/moon/", 600, 600),
    Piece<MoonBitten>("stage/cracker/", 400, 400),
    Piece<ThunderHand>("stage/thunderhand/", 440, 560),
    Piece<Fold>("stage/fold/", 1020, 660),
    Piece<Pocket>("stage/pocket/", 1020, 660),
};

}  // namespace

std::span<const Family> StageScenery() { return Families; }
