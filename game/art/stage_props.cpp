#include <cmath>

#include "game/art/cut_paper.h"
#include "game/art/scene.h"

namespace {

constexpr Color White = Rgb(0xFFFFFF), Wood = Rgb(0xA8734A), DarkWood = Rgb(0x5A3040), Steel = Rgb(0x9DB4D8),
                Gold = Rgb(0xFFC23A), Red = Rgb(0xE8432F), Night = Rgb(0x24357F);

void Stick(Pen& pen, float top, float bottom, float half, const Paint& paint) {
  CutPaper(pen, SharpPaper({{-half, top}, {half, top}, {half, bottom}, {-half, bottom}}), paint);
}

// ---- Light

void Lamp(Pen& pen, int state) {  // 1: dark
  // The glow of DrawLantern would be wider than the picture.
  if (state != 1) pen.Glow(0, 0, 66, Rgb(0xFF6A3C), 0.9f);
  pen.Push(0, -52, 0, 2.1f);
  DrawLantern(pen, 1, false, false);
  pen.Pop();
}
void Bell(Pen& pen, int) {
  Line(pen, {{-14, -44}, {0, -58}, {14, -44}}, Ink, 14);
  Line(pen, {{-14, -44}, {0, -58}, {14, -44}}, Rgb(0xFF7A5A), 7);
  CutPaper(pen, RoundPaper(0, 0, 44), Down(Rgb(0xFFF3B8), Gold, Rgb(0xD9801A)), 5);
  pen.Box(-43, -5, 86, 10, 4, Rgb(0xB4660C), {.Line = Ink, .Width = 3});
  pen.Oval(0, 18, 8, 8, Ink);
  pen.Box(-3, 20, 6, 24, 2, Ink);
  pen.Oval(-16, -20, 9, 6, White, {.Alpha = 0.85f});
}
void Spark(Pen& pen, int) {
  pen.Glow(0, 0, 56, Rgb(0xFFB04A), 0.9f);
  pen.Poly(Star(4, 34, 9, 0), Rgb(0xFFE27A), {.Line = Rgb(0xFF8A3C), .Width = 3});
  pen.Oval(0, 0, 7, 7, White);
}
const Outline Tongue = {{0, -46, true}, {20, -14}, {24, 12}, {12, 30}, {-12, 30}, {-24, 12}, {-10, -8}};
void Wisp(Pen& pen, int) {
  pen.Glow(0, 6, 62, Rgb(0xFF8A3C), 0.8f);
  CutPaper(pen, Tongue, Down(Rgb(0xFFE27A), Rgb(0xFF8A3C)), 3);
  pen.Curve(Map(Tongue, [](const Knot& v) -> Knot { return {v.X * 0.6f, v.Y * 0.55f + 9, v.Sharp}; }), Rgb(0xFFFBE0));
  for (const float x : Numbers{-8, 8}) pen.Oval(x, 10, 3.6f, 5.4f, Ink);
}
void Candle(Pen& pen, int state) {  // 1: leans away from a breath; 2: almost out
  const float low = state == 2 ? 0.45f : 1, lean = state == 0 ? 6 : 66;
  const auto sheet = [&](float half, float height, float way, const Paint& paint, const Stroke& stroke = {}) {
    height *= low, way *= low;
    pen.Curve({{-half, 0},
               {-half * 0.7f, -height * 0.34f},
               {way * 0.3f, -height * 0.66f},
               {way, -height, true},
               {half * 0.9f + way * 0.2f, -height * 0.42f},
               {half, 0},
               {0, half * 0.8f}},
              paint, stroke);
  };
  pen.Glow(14 * low, -30, 230 * low, Rgb(0xFFB04A), 0.95f);
  pen.Box(-17, 8, 34, 92, 6, Across(Rgb(0xFFF3D8), Rgb(0xE8C48A), Rgb(0x9A6A5A)), {.Line = Ink, .Width = 3.5f});
  pen.Curve({{-17, 14, true}, {0, 20}, {17, 14, true}, {15, 44}, {9, 26}, {-6, 52}, {-12, 24}}, Rgb(0xFFFDF0));
  pen.Box(-2, -6, 4, 20, 2, Ink);
  Glue(pen, {{-62, 96, true}, {-44, 122}, {44, 122}, {62, 96, true}}, Down(Rgb(0xD98A4A), Rgb(0x6A2F2A)), 3.5f);
  sheet(25, 104, lean, Down(Rgb(0xFF7A3C), Rgb(0xFFB52E)), {.Line = Ink, .Width = 3});
  sheet(16, 72, lean * 0.64f, Rgb(0xFFE27A));
  sheet(9, 42, lean * 0.3f, White);
}

void Breath(Pen& pen, int) {
  for (const auto& [y, end, width] : Rows<3>{{-16, -40, 5}, {0, -8, 8}, {15, 16, 5}})
    BrushStroke(pen, {{-100, y * 0.3f}, {-28, y}, {40, y + end * 0.2f}, {110, y + end * 0.5f}}, width, Rgb(0xFFF0D8),
                0.85f);
}

// ---- Kitchen, bath and cupboard

void Bowl(Pen& pen, int) {
  CutPaper(pen, {{-50, -12, true}, {50, -12, true}, {38, 22}, {18, 34}, {-18, 34}, {-38, 22}},
           Down(Rgb(0xFF7A5A), Rgb(0xA3142B)));
  Glue(pen, RoundPaper(0, -12, 50, 11), Rgb(0xFFE9B0));
  for (const float x : Numbers{-16, 4, 22})
    Line(pen, {{x, -26}, {x + 6, -36}, {x - 2, -46}, {x + 5, -56}}, White, 4, 0.8f);
}
void Ladle(Pen& pen, int) {
  pen.Push(0, 0, 24);
  Stick(pen, -60, 20, 5, Down(Wood, DarkWood));
  CutPaper(pen, {{-26, 14, true}, {26, 14, true}, {22, 42}, {0, 54}, {-22, 42}}, Down(White, Steel));
  pen.Pop();
}
void Pail(Pen& pen, int) {
  CutPaper(pen, {{-48, -34, true}, {48, -34, true}, {38, 40, true}, {-38, 40, true}},
           Down(Rgb(0xF2D098), Rgb(0xB8804A)));
  for (const float x : Numbers{-24, 0, 24}) Line(pen, {{x, -30}, {x * 0.8f, 38}}, Ink, 2, 0.4f);
  for (const float y : Numbers{-18, 22}) pen.Box(-46, y, 92, 8, 3, Rgb(0x8A5A34), {.Line = Ink, .Width = 2});
  Glue(pen, RoundPaper(0, -34, 48, 10), Rgb(0x9FD4FF));
}
void Broom(Pen& pen, int) {
  Stick(pen, -90, 30, 5, Down(Wood, DarkWood));
  CutPaper(pen, {{-14, 24, true}, {14, 24, true}, {40, 88, true}, {14, 80}, {-8, 92}, {-38, 84, true}},
           Down(Rgb(0xFFE08A), Rgb(0xC98A2A)));
  pen.Box(-17, 30, 34, 8, 3, Red, {.Line = Ink, .Width = 2});
}
void Toothbrush(Pen& pen, int) {
  pen.Push(0, 0, -32);
  Stick(pen, -56, 62, 8, Down(Rgb(0x9FD4FF), Rgb(0x2C8FE0)));
  pen.Box(8, -54, 18, 40, 3, White, {.Line = Ink, .Width = 3});
  for (const float y : Numbers{-44, -34, -24}) pen.Box(8, y, 18, 2, 0, Steel);
  pen.Pop();
}
void Umbrella(Pen& pen, int) {
  Stick(pen, -50, 66, 4, Down(Wood, DarkWood));
  CutPaper(pen,
           {{0, -76, true},
            {50, -48},
            {78, 0, true},
            {52, -8},
            {26, 0, true},
            {0, -8},
            {-26, 0, true},
            {-52, -8},
            {-78, 0, true},
            {-50, -48}},
           Down(Rgb(0xFF8A6A), Red));
  for (const float x : Numbers{-40, 0, 40}) Line(pen, {{0, -74}, {x * 0.8f, -40}, {x, -4}}, Ink, 2.4f, 0.6f);
}
void Towel(Pen& pen, int) {
  CutPaper(pen, {{-60, -24, true}, {0, -12}, {60, -24, true}, {54, 24, true}, {0, 34}, {-54, 24, true}},
           Down(White, Rgb(0xD8E8F8)));
  for (const float y : Numbers{-6, 6}) Line(pen, {{-57, y}, {0, y + 12}, {57, y}}, Rgb(0x2C8FE0), 4);
}
void Shoe(Pen& pen, int) {
  CutPaper(pen, {{-60, -16}, {-44, -30}, {-10, -18}, {34, -14}, {66, 6}, {62, 26, true}, {-58, 26, true}},
           Down(Rgb(0x8A5A7A), Rgb(0x3A1F48)));
  Line(pen, {{-30, -20}, {0, 0}, {10, 22}}, Red, 7);
}
void LifeRing(Pen& pen, int) {
  CutPaper(pen, RoundPaper(0, 0, 56), Down(White, Rgb(0xE4E8F4)));
  for (int i = 0; i < 4; ++i) {
    pen.Push(0, 0, float(i) * 90 + 45);
    pen.Poly(Wedge(0, 0, 56, -0.35f, 0.35f), Red);
    pen.Pop();
  }
  Glue(pen, RoundPaper(0, 0, 28), Rgb(0x6FB0F0));
}
void Pipe(Pen& pen, int) {
  pen.Push(0, 0, 20);
  Stick(pen, -86, 60, 6, Down(Wood, DarkWood));
  CutPaper(pen, {{-14, 52, true}, {14, 52, true}, {30, 72}, {26, 92, true}, {2, 92, true}, {-10, 78}},
           Down(Rgb(0xFFE08A), Rgb(0xB4660C)));
  pen.Pop();
}

// ---- Workshop

void Screw(Pen& pen, int) {
  CutPaper(pen, {{-10, -20, true}, {10, -20, true}, {8, 48}, {0, 62, true}, {-8, 48}}, Down(White, Steel));
  for (const float y : Numbers{-6, 8, 22, 36}) Line(pen, {{-10, y + 5}, {10, y - 4}}, Ink, 3);
  CutPaper(pen, {{-28, -44, true}, {28, -44, true}, {24, -20, true}, {-24, -20, true}}, Down(White, Steel));
  pen.Box(-18, -38, 36, 6, 2, Ink);
}
void Gear(Pen& pen, int) {
  Outline teeth;
  for (int i = 0; i < 32; ++i) {
    const float angle = float(i) * Pi / 16, radius = i % 4 < 2 ? 56 : 42;
    teeth.push_back({radius * std::cos(angle), radius * std::sin(angle), true});
  }
  CutPaper(pen, teeth, Down(Rgb(0xFFE9A0), Rgb(0xC98A2A)));
  Glue(pen, RoundPaper(0, 0, 16), Ink);
}
void Needle(Pen& pen, int) {
  CutPaper(pen, {{-12, -60, true}, {12, -60, true}, {7, -46, true}, {0, 62, true}, {-7, -46, true}},
           Down(White, Steel, Rgb(0x3A3468)));
}
void Spring(Pen& pen, int) {  // a fist on a spring, coming out of its box
  for (int i = 0; i < 8; ++i)
    Line(pen, {{-150 + float(i) * 26, 20}, {-137 + float(i) * 26, -20}, {-124 + float(i) * 26, 20}}, Ink, 9);
  for (int i = 0; i < 8; ++i)
    Line(pen, {{-150 + float(i) * 26, 20}, {-137 + float(i) * 26, -20}, {-124 + float(i) * 26, 20}}, Steel, 4);
  CutPaper(pen, RoundPaper(100, 0, 52, 48), Down(Rgb(0xFF8A6A), Red), 5);
  for (const float y : Numbers{-22, 0, 22}) Line(pen, {{120, y}, {146, y}}, Ink, 4);
}
void Check(Pen& pen, int state) {  // a list with one more tick in each state
  CutPaper(pen, SharpPaper({{-60, -90}, {60, -90}, {60, 90}, {-60, 90}}), Down(White, Rgb(0xF0E0C0)));
  for (int i = 0; i < 7; ++i) {
    const float y = -70 + 23 * float(i);
    pen.Box(-46, y - 8, 15, 15, 2, {}, {.Line = Ink, .Width = 2});
    pen.Box(-22, y - 2, 44 + 24 * Share(i, 5), 3.5f, 1, Rgb(0x8A7A6A));
    if (i < state) Line(pen, {{-48, y - 2}, {-39, y + 7, true}, {-22, y - 14}}, Red, 5);
  }
}
void Plan(Pen& pen, int) {  // a plan of a flying ship
  CutPaper(pen, SharpPaper({{-260, -160}, {260, -160}, {260, 160}, {-260, 160}}), Rgb(0x24459E), 4);
  const Color chalk = Rgb(0xD8F0FF);
  for (float x = -240; x < 260; x += 40) pen.Box(x, -156, 1, 312, 0, chalk, {.Alpha = 0.25f});
  for (float y = -140; y < 160; y += 40) pen.Box(-256, y, 512, 1, 0, chalk, {.Alpha = 0.25f});
  Line(pen, {{-150, 20, true}, {-90, 84}, {90, 84}, {160, 10, true}, {-150, 20, true}}, chalk, 5);
  Line(pen, {{0, 14}, {0, -120}}, chalk, 5);
  Line(pen, {{0, -118, true}, {84, -30, true}, {0, -10, true}}, chalk, 5);
  for (const float side : Numbers{-1, 1})
    Line(pen, {{side * 60, 40}, {side * 190, -30}, {side * 220, 30}, {side * 70, 60}}, chalk, 4);
  Line(pen, {{-230, 130}, {-120, 130}}, chalk, 3);
}

// ---- Weapons

void Anchor(Pen& pen, int) {
  Line(pen, {{0, -86}, {0, 70}}, Paper, 34);
  Line(pen, {{-70, 20}, {-50, 66}, {0, 84}, {50, 66}, {70, 20}}, Paper, 34);
  Line(pen, {{0, -86}, {0, 70}}, Ink, 24);
  Line(pen, {{-70, 20}, {-50, 66}, {0, 84}, {50, 66}, {70, 20}}, Ink, 24);
  Line(pen, {{-36, -52}, {36, -52}}, Ink, 20);
  Line(pen, {{0, -86}, {0, 70}}, Steel, 13);
  Line(pen, {{-70, 20}, {-50, 66}, {0, 84}, {50, 66}, {70, 20}}, Steel, 13);
  Line(pen, {{-36, -52}, {36, -52}}, Wood, 10);
  pen.Oval(0, -102, 17, 17, {}, {.Line = Ink, .Width = 13});
  pen.Oval(0, -102, 17, 17, {}, {.Line = Steel, .Width = 6});
  for (const float side : Numbers{-1, 1})
    Glue(pen, SharpPaper({{side * 92, 28}, {side * 68, -10}, {side * 50, 30}}), Steel, 4);
}
void Tachi(Pen& pen, int) {  // a sword longer than its owner
  CutPaper(pen, {{-230, 14}, {-60, -12}, {140, -22}, {260, -10, true}, {150, -2}, {-60, 10}, {-228, 30}},
           Down(White, Steel), 4);
  CutPaper(pen, {{-330, 34, true}, {-236, 14, true}, {-232, 32, true}, {-326, 54, true}}, Down(Rgb(0x5A3A5A), Ink), 4);
  CutPaper(pen, SharpPaper({{-244, 0}, {-226, -4}, {-218, 42}, {-236, 46}}), Gold, 3);
}
void Arrow(Pen& pen, int) {
  CutPaper(pen, SharpPaper({{-150, -4}, {118, -4}, {118, 4}, {-150, 4}}), Down(Wood, DarkWood), 3);
  CutPaper(pen, SharpPaper({{112, -16}, {166, 0}, {112, 16}}), Down(White, Steel), 3);
  for (const float side : Numbers{-1, 1})
    CutPaper(pen, SharpPaper({{-150, 0}, {-174, side * 22}, {-116, side * 22}, {-92, 0}}), side < 0 ? White : Red, 3);
}
void Ray(Pen& pen, int) {
  pen.Poly({{-300, 0}, {200, -15}, {300, 0}, {200, 15}}, Rgb(0xFFE29A), {.Alpha = 0.55f});
  pen.Poly({{-300, 0}, {220, -7}, {300, 0}, {220, 7}}, Rgb(0xFFFEF2));
}
void Arc(Pen& pen, int) {  // a crescent drawn with a finger
  CutPaper(pen, {{-30, -96, true}, {44, -66}, {72, 0}, {44, 66}, {-30, 96, true}, {22, 52}, {38, 0}, {22, -52}},
           Down(White, Rgb(0xFFF0B8), Rgb(0xFFD07A)));
}
void Swallow(Pen& pen, int) {
  CutPaper(pen,
           {{80, -6, true},
            {40, -18},
            {8, -14},
            {-40, -58, true},
            {-22, -6},
            {-84, -18, true},
            {-48, 4},
            {-88, 22, true},
            {-20, 16},
            {-30, 56, true},
            {20, 14},
            {50, 8}},
           Down(Rgb(0x5A70E0), Rgb(0x1C2A6A)));
  pen.Oval(50, -6, 4, 4, White);
}
void Sheet(Pen& pen, int) {
  CutPaper(pen, SharpPaper({{-26, -48}, {30, -40}, {24, 50}, {-32, 42}}), Down(White, Rgb(0xEAD9B8)));
  BrushStroke(pen, {{4, -28}, {-4, 0}, {4, 30}}, 9, Red);
}
void Stone(Pen& pen, int) {
  CutPaper(pen, {{-44, 18}, {-48, -12}, {-20, -40}, {20, -38}, {48, -8}, {40, 26}, {0, 36}},
           Down(Rgb(0xB0A8B8), Rgb(0x54486A)));
  Line(pen, {{-20, -18}, {0, -4}, {-6, 14}}, Ink, 3, 0.5f);
}
void CutLine(Pen& pen, int) {
  const auto line = [&](float half, float length, Color color, float alpha) {
    pen.Poly({{-length, 0}, {0, -half}, {length, 0}, {0, half}}, color, {.Alpha = alpha});
  };
  line(16, 800, Ink, 0.45f);
  line(11, 780, Rgb(0xE8432F), 1);
  line(6, 760, Rgb(0xFFFEF6), 1);
}
void Pane(Pen& pen, int state) {  // 1 or higher: cracked
  CutPaper(pen, SharpPaper({{-70, -130}, {60, -140}, {72, 130}, {-62, 138}}),
           Slanting(Rgb(0xE6F8FF, 0.9f), Rgb(0x8FD0F4, 0.7f)), 4);
  Line(pen, {{-40, -90}, {20, -110}}, White, 8, 0.9f);
  if (state > 1)
    for (int i = 0; i < 7; ++i) {
      const float angle = float(i) * 0.9f;
      Line(pen,
           {{0, 0},
            {46 * std::cos(angle), 46 * std::sin(angle)},
            {64 * std::cos(angle + 0.2f), 110 * std::sin(angle + 0.2f)}},
           Ink, 3, 0.7f);
    }
}

// ---- Fireworks

void Shell(Pen& pen, int) {
  CutPaper(pen, RoundPaper(0, 0, 44), Down(Rgb(0x6A5AB0), Rgb(0x24184A)), 5);
  Line(pen, {{-42, -6}, {0, 10}, {42, -6}}, Gold, 8);
  Line(pen, {{0, -44}, {0, 44}}, Gold, 6);
  Line(pen, {{0, -44}, {8, -60}, {22, -62}}, Ink, 5);
  pen.Poly(Star(5, 13, 5, 0, {24, -64}), Rgb(0xFFE27A), {.Line = Red, .Width = 2});
}
void Spinner(Pen& pen, int) {
  pen.Glow(0, 0, 66, Rgb(0xFF8A3C), 0.9f);
  for (int i = 0; i < 3; ++i) {
    pen.Push(0, 0, float(i) * 120);
    Line(pen, {{0, 0}, {26, -10}, {40, -36}}, Ink, 13);
    Line(pen, {{0, 0}, {26, -10}, {40, -36}}, i == 0 ? Red : i == 1 ? Gold : Rgb(0x2C8FE0), 8);
    pen.Poly(Star(5, 15, 5, 0, {42, -40}), Rgb(0xFFF6C0));
    pen.Pop();
  }
}
void Mortar(Pen& pen, int) {
  CutPaper(pen, {{-40, -80, true}, {40, -80, true}, {46, 80, true}, {-46, 80, true}},
           Down(Rgb(0x8A5A34), Rgb(0x3A1F2A)), 5);
  for (const float y : Numbers{-58, 0, 56}) pen.Box(-46, y, 92, 10, 3, Gold, {.Line = Ink, .Width = 3});
  Glue(pen, RoundPaper(0, -80, 40, 10), Ink);
}
void Burst(Pen& pen, int) {
  constexpr Color colors[] = {Rgb(0xFF7A5A), Rgb(0xFFE27A), Rgb(0x9FD4FF), Rgb(0xFF9AC0)};
  pen.Glow(0, 0, 190, Rgb(0xFFB04A), 0.8f);
  for (int ring = 0; ring < 3; ++ring)
    for (int i = 0; i < 20; ++i) {
      pen.Push(0, 0, (float(i) + 0.5f * float(ring % 2)) * 18);
      const float far = 178 - 48 * float(ring), near = far * 0.45f;
      pen.Poly({{near, 0}, {far * 0.95f, -6}, {far, 0}, {far * 0.95f, 6}}, colors[(i + ring) % 4]);
      pen.Oval(far + 6, 0, 5, 5, White);
      pen.Pop();
    }
}

// ---- Paper and song

void Book(Pen& pen, int state) {  // with turning pages
  for (const float side : Numbers{-1, 1})
    CutPaper(pen, SideOf({{0, -40, true}, {70, -62}, {150, -48, true}, {150, 62, true}, {70, 48}, {0, 70, true}}, side),
             Down(White, Rgb(0xEAD9B8)));
  for (int row = 0; row < 5; ++row)
    for (const float side : Numbers{-1, 1})
      if (side < 0 || row < state)
        Line(pen, {{side * 30, -28 + float(row) * 18}, {side * 120, -36 + float(row) * 18}}, side < 0 ? Ink : Red, 4,
             0.6f);
}
void Roll(Pen& pen, int state) {  // a list of names; finished ones are ticked
  const float down = 60 + 22 * float(state);
  CutPaper(pen, SharpPaper({{-44, -150}, {44, -150}, {44, -150 + down + 60}, {-44, -150 + down + 60}}),
           Down(White, Rgb(0xF0E0C0)));
  for (int i = 0; i < state; ++i) {
    Line(pen, {{-30, -118 + float(i) * 26}, {16, -118 + float(i) * 26}}, Ink, 5, 0.65f);
    Line(pen, {{20, -120 + float(i) * 26}, {26, -112 + float(i) * 26}, {36, -128 + float(i) * 26}}, Red, 5);
  }
  for (const float y : Numbers{-150, -90 + down}) CutPaper(pen, RoundPaper(0, y, 56, 11), Down(Wood, DarkWood), 3);
}
void Score(Pen& pen, int state) {  // a line of music: 1 gold, 2 blue
  const Color color = state == 2 ? Rgb(0x9FC4FF) : Rgb(0xFFE08A);
  for (int row = 0; row < 3; ++row) {
    const float y = -24 + 24 * float(row);
    Line(pen, {{-230, y}, {-110, y - 22}, {0, y}, {110, y + 22}, {230, y}}, color, 4, 0.8f);
  }
  for (int i = 0; i < 6; ++i) {
    const float x = -200 + 78 * float(i), y = 12 * std::sin(float(i) * 1.3f);
    Line(pen, {{x + 12, y}, {x + 12, y - 50}, {x + 28, y - 40}}, Ink, 9);
    Line(pen, {{x + 12, y}, {x + 12, y - 50}, {x + 28, y - 40}}, color, 5);
    pen.Oval(x, y, 14, 11, color, {.Line = Ink, .Width = 3});
  }
}
void Note(Pen& pen, int) {
  Line(pen, {{18, 30}, {18, -50}, {44, -34}}, Paper, 20);
  Line(pen, {{18, 30}, {18, -50}, {44, -34}}, Ink, 13);
  CutPaper(pen, RoundPaper(0, 32, 24, 18), Down(Rgb(0x9FC4FF), Night), 4);
}
void Brush(Pen& pen, int) {
  pen.Push(0, 0, 20);
  Stick(pen, -64, 18, 7, Down(Red, Rgb(0x8C1626)));
  CutPaper(pen, {{-12, 16, true}, {12, 16, true}, {15, 38}, {0, 68, true}, {-15, 38}}, Down(White, Ink));
  pen.Pop();
}
void Sign(Pen& pen, int) {
  Stick(pen, 0, 64, 6, Down(Wood, DarkWood));
  CutPaper(pen, SharpPaper({{-54, -52}, {54, -52}, {54, 12}, {-54, 12}}), Down(Rgb(0xFFE08A), Gold));
  pen.Text("注意", 0, -20, 40, {.Weight = 900, .Anchor = 'c', .Fill = Ink});
}
void Coin(Pen& pen, int) {  // wrapped in paper, as thrown to street performers
  CutPaper(pen, {{0, -30}, {24, -22}, {30, 6}, {16, 28}, {-16, 28}, {-30, 6}, {-24, -22}}, Down(White, Rgb(0xEAD9B8)));
  CutPaper(pen, SharpPaper({{-7, -26}, {-20, -52}, {0, -44}, {18, -54}, {7, -26}}), Down(White, Rgb(0xEAD9B8)), 3);
  pen.Oval(0, 4, 12, 12, Gold, {.Alpha = 0.5f});
}
void Drop(Pen& pen, int) {
  pen.Glow(0, 4, 40, Rgb(0x9FE8FF), 0.8f);
  CutPaper(pen, {{0, -34, true}, {18, 2}, {14, 22}, {0, 28}, {-14, 22}, {-18, 2}}, Down(White, Rgb(0x6FC0F0)), 3);
}

// ---- Decorations around a face

void Scabbard(Pen& pen, int) {
  pen.Push(0, 0, 30);
  Stick(pen, -64, 64, 10, Down(Rgb(0xA3142B), Ink));
  for (const float y : Numbers{-50, 40}) pen.Box(-12, y, 24, 8, 2, Gold, {.Line = Ink, .Width = 2});
  pen.Pop();
}
void Icicle(Pen& pen, int) {
  CutPaper(pen, {{-22, -56, true}, {22, -56, true}, {12, -4}, {0, 62, true}, {-12, -8}}, Down(White, Rgb(0x8FD0F4)));
}
void Wave(Pen& pen, int) {
  CutPaper(pen, {{-60, 36, true}, {-40, -10}, {0, -46}, {48, -34, true}, {18, -22}, {14, 6}, {60, 36, true}},
           Down(Rgb(0xD8F0FF), Rgb(0x2F5CC0)));
}
void Wheel(Pen& pen, int) {
  for (int i = 0; i < 4; ++i) {
    pen.Push(0, 0, float(i) * 45);
    Line(pen, {{0, -82}, {0, 82}}, Ink, 15);
    Line(pen, {{0, -82}, {0, 82}}, Wood, 8);
    pen.Pop();
  }
  pen.Oval(0, 0, 56, 56, {}, {.Line = Ink, .Width = 22});
  pen.Oval(0, 0, 56, 56, {}, {.Line = Wood, .Width = 13});
  Glue(pen, RoundPaper(0, 0, 16), Gold);
}
void Teeth(Pen& pen, int) {
  CutPaper(pen, {{-52, -26}, {0, -16}, {52, -26}, {46, 22}, {0, 40}, {-46, 22}}, Rgb(0x7A1730));
  for (int i = 0; i < 5; ++i) {
    const float x = -40 + 17 * float(i);
    pen.Poly({{x, -20}, {x + 16, -20}, {x + 8, 2}}, White, {.Line = Ink, .Width = 2});
    pen.Poly({{x, 26}, {x + 16, 26}, {x + 8, 6}}, White, {.Line = Ink, .Width = 2});
  }
}
void Drum(Pen& pen, int) {
  CutPaper(pen, {{-44, -40, true}, {44, -40, true}, {58, 0}, {44, 40, true}, {-44, 40, true}, {-58, 0}},
           Down(Red, Rgb(0x8C1626)));
  Glue(pen, RoundPaper(0, -40, 46, 13), Rgb(0xFFF3D8));
  for (int i = 0; i < 6; ++i) pen.Oval(-40 + 16 * float(i), -18, 3, 3, Gold);
}
void StarPaper(Pen& pen, int) {
  pen.Glow(0, 0, 64, Rgb(0xFFE9A0), 0.7f);
  Outline star;
  for (const Point& p : Star(5, 52, 24)) star.push_back({p.X, p.Y, true});
  CutPaper(pen, star, Down(Rgb(0xFFFBE0), Gold));
}
void UpStar(Pen& pen, int) {
  pen.Poly({{-10, 0}, {10, 0}, {0, 130}}, Rgb(0xFFE9A0), {.Alpha = 0.5f});
  StarPaper(pen, 0);
}
void OldStar(Pen& pen, int) {  // with eyebrows and a beard
  pen.Glow(0, 0, 200, Rgb(0xFFE9A0), 0.8f);
  pen.Push(0, 0, 0, 2.7f);
  Outline star;
  for (const Point& p : Star(5, 52, 26)) star.push_back({p.X, p.Y, true});
  CutPaper(pen, star, Down(Rgb(0xFFFBE0), Gold), 2);
  for (const float x : Numbers{-11, 11}) {
    pen.Oval(x, -6, 3, 4.4f, Ink);
    Line(pen, {{x - 7, -15}, {x, -18}, {x + 7, -14}}, White, 5);
  }
  pen.Curve({{-16, 6}, {0, 2}, {16, 6}, {10, 26}, {0, 40, true}, {-10, 26}}, White, {.Line = Ink, .Width = 1.4f});
  pen.Pop();
}
void Eye(Pen& pen, int) {
  CutPaper(pen, {{-92, 0, true}, {-40, -44}, {40, -44}, {92, 0, true}, {40, 44}, {-40, 44}}, Down(White, Rgb(0xE8DCF8)),
           5);
  Glue(pen, RoundPaper(0, 0, 38), Down(Rgb(0x42259E), Rgb(0xB08AFF)), 4);
  pen.Oval(0, 0, 12, 30, Ink);
  pen.Oval(-12, -14, 8, 8, White);
}

constexpr Family Families[] = {
    Piece<Lamp>("stage/lamp/", 120, 140),
    Piece<Bell>("stage/bell/", 130, 140),
    Piece<Spark>("stage/spark/", 110, 110),
    Piece<Wisp>("stage/wisp/", 120, 120),
    Piece<Candle>("stage/candle/", 460, 400),
    Piece<Bowl>("stage/bowl/", 130, 130),
    Piece<Ladle>("stage/ladle/", 130, 150),
    Piece<Pail>("stage/pail/", 130, 110),
    Piece<Broom>("stage/broom/", 110, 210),
    Piece<Toothbrush>("stage/toothbrush/", 130, 150),
    Piece<Umbrella>("stage/umbrella/", 190, 170),
    Piece<Towel>("stage/towel/", 150, 90),
    Piece<Shoe>("stage/shoe/", 160, 90),
    Piece<LifeRing>("stage/ring/", 140, 140),
    Piece<Pipe>("stage/pipe/", 130, 220),
    Piece<Screw>("stage/screw/", 90, 140),
    Piece<Gear>("stage/gear/", 140, 140),
    Piece<Needle>("stage/needle/", 60, 150),
    Piece<Spring>("stage/spring/", 340, 130),
    Piece<Check>("stage/check/", 150, 210),
    Piece<Plan>("stage/plan/", 550, 350),
    Piece<Anchor>("stage/anchor/", 220, 260),
    Piece<Tachi>("stage/tachi/", 690, 140),
    Piece<Arrow>("stage/arrow/", 370, 80),
    Piece<Ray>("stage/ray/", 600, 40),
    Piece<Arc>("stage/arc/", 150, 220),
    Piece<Swallow>("stage/swallow/", 200, 150),
    Piece<Sheet>("stage/sheet/", 100, 130),
    Piece<Stone>("stage/stone/", 120, 110),
    Piece<CutLine>("stage/cutline/", 1620, 40),
    Piece<Pane>("stage/pane/", 180, 310),
    Piece<Shell>("stage/shell/", 130, 170),
    Piece<Spinner>("stage/spinner/", 140, 140),
    Piece<Mortar>("stage/mortar/", 130, 210),
    Piece<Burst>("stage/burst/", 400, 400),
    Piece<Book>("stage/book/", 340, 170),
    Piece<Roll>("stage/roll/", 140, 400),
    Piece<Score>("stage/score/", 500, 170),
    Piece<Note>("stage/note/", 120, 130),
    Piece<Brush>("stage/brush/", 120, 170),
    Piece<Sign>("stage/sign/", 140, 150),
    Piece<Coin>("stage/coin/", 90, 110),
    Piece<Drop>("stage/drop/", 90, 90),
    Piece<Scabbard>("stage/scabbard/", 130, 160),
    Piece<Icicle>("stage/icicle/", 80, 150),
    Piece<Wave>("stage/wave/", 150, 120),
    Piece<Wheel>("stage/wheel/", 190, 190),
    Piece<Teeth>("stage/teeth/", 130, 100),
    Piece<Drum>("stage/drum/", 140, 130),
    Piece<StarPaper>("stage/star/", 130, 130),
    Piece<UpStar>("stage/upstar/", 130, 290),
    Piece<OldStar>("stage/oldstar/", 420, 420),
    Piece<Eye>("stage/eye/", 210, 120),
    Piece<Breath>("stage/breath/", 230, 90),
};

}  // namespace

std::span<const Family> StageProps() { return Families; }
