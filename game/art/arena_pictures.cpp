#include <algorithm>
#include <cmath>

#include "game/art/card.h"
#include "game/art/family.h"
#include "game/art/scene.h"
#include "game/art/widgets.h"

using namespace Colors;

namespace {

constexpr Color GoldLine = Rgb(0xFFD98A);
constexpr float FarPart = 0.76f, NearFrom = 0.34f;  // share of a landscape's height that is visible above the boards

// The part of the address after "arena/far/" and the like.
std::string_view NameIn(const Request& r) {
  std::string_view name = r.Address.Whole;
  for (int slash = 0; slash < 2; ++slash) name.remove_prefix(name.find('/') + 1);
  return name;
}

// The sky and the distant layers, cut at the height where the boards begin.
void Far(const Request& r) {
  const SceneLook look = LandscapeNamed(NameIn(r));
  const float height = r.Size.Y / FarPart;
  DrawSky(r.To, look, r.Size.X, height);
  for (const int layer : {0, 1}) DrawLayer(r.To, look, layer, r.Size.X, height);
}

void Near(const Request& r) {
  const SceneLook look = LandscapeNamed(NameIn(r));
  const float height = r.Size.Y / (FarPart - NearFrom);
  r.To.Push(0, -NearFrom * height);
  for (const int layer : {2, 3}) DrawLayer(r.To, look, layer, r.Size.X, height);
  r.To.Pop();
}

// The floor of a fight, by place: boards, a lawn, slabs, mats, rock, tiles.
struct Ground {
  Color Top, Middle, Bottom, Rail, RailShade, Post, Edge;
  float Joint;   // distance between the lines that run away from the viewer
  bool HasRows;  // also has lines across
};
constexpr Ground Grounds[] = {
    {Rgb(0x7FA860), Rgb(0x45704C), Rgb(0x1B3A34), Rgb(0xE0B070), Rgb(0x8A5A34), Rgb(0x5E3A2C), Rgb(0xD8F0A8), 0, false},
    {Rgb(0xB5694A), Rgb(0x7A3A38), Rgb(0x3B1B30), Rgb(0xFF7A5A), Rgb(0xC42A2A), Rgb(0x7A2430), Rgb(0xFFD9A0), 96,
     false},
    {Rgb(0xA8A0B0), Rgb(0x6A6280), Rgb(0x312B4C), Rgb(0xFF8A5A), Rgb(0xC4322A), Rgb(0x7A2430), Rgb(0xF4ECE0), 190,
     true},
    {Rgb(0xC0B070), Rgb(0x7C7A48), Rgb(0x323A2C), Rgb(0xB8D87A), Rgb(0x5A8A3C), Rgb(0x3E5A30), Rgb(0xF0E8B0), 240,
     true},
    {Rgb(0x9A7468), Rgb(0x5E4250), Rgb(0x2A1C34), Rgb(0xFFB070), Rgb(0xB0582C), Rgb(0x5A2C2C), Rgb(0xFFD0A0), 0, true},
    {Rgb(0x8A7CB0), Rgb(0x544480), Rgb(0x241A48), Rgb(0xE0A0E8), Rgb(0x8A44A8), Rgb(0x4A2870), Rgb(0xF0D8FF), 140,
     true}};

Ground GroundOf(const SceneLook& look) {
  Ground ground = Grounds[int(look.Where)];
  constexpr std::pair<Hour, std::pair<Color, float>> lights[] = {
      {Hour::Snow, {Rgb(0xEAF4FF), 0.62f}}, {Hour::Night, {Rgb(0x1C2A6A), 0.2f}}, {Hour::Void, {Rgb(0x5A2F9C), 0.25f}},
      {Hour::Mist, {Rgb(0x4FA39C), 0.2f}},  {Hour::Fire, {Rgb(0xA5232F), 0.18f}}, {Hour::Day, {Rgb(0xFFF0C0), 0.16f}}};
  for (const auto& [hour, light] : lights) {
    if (look.At != hour) continue;
    for (Color* color : {&ground.Top, &ground.Middle, &ground.Bottom}) *color = Mix(*color, light.first, light.second);
  }
  return ground;
}

void Joints(const Request& r, const Ground& ground, float top) {
  const float w = r.Size.X, c = w / 2, bottom = r.Size.Y;
  if (ground.Joint > 0) {
    const float spread = ground.Joint * (1 + 1.73f * (bottom - top) / 480), last = std::ceil(c / ground.Joint);
    for (float i = -last; i <= last; ++i) {
      const float above = c + i * ground.Joint, below = c + i * spread;
      r.To.Poly({{above, top}, {above + 2, top}, {below + 6, bottom}, {below, bottom}}, Ink, {.Alpha = 0.3f});
    }
  }
  float y = top + 26, height = 3;
  for (int row = 0; ground.HasRows && y < bottom; ++row) {
    r.To.Box(0, y, w, height, 0, Ink, {.Alpha = 0.2f});
    y += 40 + 22 * float(row), height += 1;
  }
  for (int i = 0; ground.Joint <= 0 && i < 90; ++i) {  // tufts of grass, or cracks
    const float share = Share(7, i), x = w * Share(5, i), at = top + 20 + (bottom - top) * share * share,
                k = 0.6f + share;
    r.To.Push(x, at, 0, k);
    r.To.Poly({{-16, 0}, {-11, -9}, {-7, -1}, {0, -14}, {5, -1}, {12, -8}, {16, 0}}, Mix(ground.Top, ground.Edge, 0.4f),
              {.Alpha = 0.55f});
    r.To.Pop();
  }
}

void Floor(const Request& r) {
  const Ground ground = GroundOf(LandscapeNamed(NameIn(r)));
  const float w = r.Size.X, top = 34;
  r.To.Box(0, top, w, r.Size.Y - top, 0,
           {Paint::Down, std::vector<Paint::Stop>{
                             {ground.Top, 0}, {ground.Middle, 0.34f}, {ground.Bottom, 0.72f}, {ground.Bottom, 1}}});
  Joints(r, ground, top);
  r.To.Box(0, top - 4, w, 7, 0, ground.Edge);
  r.To.Box(0, top + 3, w, 10, 0, Ink, {.Alpha = 0.3f});
  for (float x = -20; x < w; x += 100) r.To.Box(x, 0, 8, 34, 0, ground.Post);
  r.To.Box(-4, 4, w + 8, 9, 4, Down(ground.Rail, ground.RailShade), {.Line = Ink, .Width = 2});
}

// ---- Over the stage

// A paper lamp: 0 red, 1 pale, an attribute's number in its colours, "off" dark.
void Lamp(const Request& r) {
  const bool off = r.Address.Has("off");
  const int kind = r.Address.Number(2);
  const Tones tones = off          ? Tones{Rgb(0x3A3A68), Rgb(0x1D1F48)}
                      : kind >= 10 ? Tones{Rgb(0xFFFDF4), ToneOf(kind).Main}
                      : kind == 1  ? Tones{Rgb(0xFFF3CF), Rgb(0xFFC65C)}
                                   : Tones{Rgb(0xFF9A6A), Rgb(0xE8432F)};
  r.To.Push(r.Size.X / 2, 30);
  if (!off) r.To.Glow(0, 24, 66, kind == 1 ? Rgb(0xFFB84A) : tones[1], 0.6f);
  r.To.Box(-1, -4, 2, 9, 0, Ink);
  for (const float y : Numbers{3, 39}) r.To.Box(-8, y, 16, 6, 2, Ink);
  r.To.Oval(0, 24, 18, 18, Down(tones[0], tones[1]), {.Line = Ink, .Width = 2});
  for (const float y : Numbers{-8, 0, 8}) r.To.Box(-16.5f, 24 + y, 33, 1.3f, 0, Ink, {.Alpha = 0.22f});
  r.To.Poly({{-2, 45}, {2, 45}, {3, 58}, {-3, 58}}, off ? Rgb(0x2A2A50) : Rgb(0xFFD34D));
  r.To.Pop();
}

// Half of the string on which the lamps hang.
void Rope(const Request& r) {
  std::vector<Point> points;
  for (int i = 0; i <= 16; ++i) {
    const float t = float(i) / 16;
    points.push_back({r.Size.X * t, 4 + (r.Size.Y - 8) * 4 * t * (1 - t)});
  }
  r.To.Poly(points, {}, {.Line = Ink, .Width = 2.5f, .Open = true});
}

// By day, small flags hang in place of the lamps.
void Pennant(const Request& r) {
  const Color colors[] = {Rgb(0xEE5A44), Rgb(0xFFC23A), Rgb(0x2C8FE0), Rgb(0xFFFAF0)};
  const Color color = colors[std::clamp(r.Address.Number(2), 0, 3)];
  r.To.Push(r.Size.X / 2, 30);
  r.To.Poly({{-20, 0}, {20, 0}, {0, 46}}, Down(Mix(color, Rgb(0xFFFFFF), 0.3f), color), {.Line = Ink, .Width = 2});
  r.To.Pop();
}

// ---- Behind the rail

struct CrowdTones {
  Color Body, Behind, Rim, Light;
};
CrowdTones CrowdOf(Hour hour) {
  switch (hour) {
    case Hour::Night:
    case Hour::Void:
      return {Rgb(0x1D2450), Rgb(0x3C4A8A), Rgb(0x7A8AD0), Rgb(0xFFB84A)};
    case Hour::Mist:
      return {Rgb(0x17404A), Rgb(0x2F6A6C), Rgb(0x8AD0B8), Rgb(0xFFD98A)};
    case Hour::Day:
    case Hour::Snow:
      return {Rgb(0x2F5A80), Rgb(0x6A98BC), Rgb(0xE8F8FF), Rgb(0xFFE9A0)};
    default:
      return {Rgb(0x33224F), Rgb(0x5A3C76), Rgb(0xFF9A6A), Rgb(0xFFB84A)};
  }
}

void Spectator(Pen& pen, int seed, bool cheers, Color color) {
  const int kind = Pick(seed, 9, 7);
  if (kind == 0) pen.Poly({{-15, -22}, {-13, -50}, {-2, -32}, {2, -32}, {13, -50}, {15, -22}}, color);
  if (kind == 1)
    for (const float side : Numbers{-1, 1})
      pen.Curve({{side * 12, -26, true}, {side * 20, -44}, {side * 12, -56, true}, {side * 6, -30}}, color);
  if (kind == 2) pen.Curve({{-30, -20, true}, {0, -48, true}, {30, -20, true}, {0, -16}}, color);
  if (kind == 3) pen.Oval(0, -38, 7, 8, color);
  if (kind == 4)
    for (const float side : Numbers{-14, 14}) pen.Oval(side, -32, 7, 7, color);
  pen.Oval(0, -18, 16, 17, color);
  pen.Curve({{-28, 120, true}, {-25, 8}, {-11, -4}, {11, -4}, {25, 8}, {28, 120, true}}, color);
  if (!cheers || Share(seed, 11) > 0.75f) return;
  for (const float side : Numbers{-1, 1})
    pen.Poly({{side * 22, 12}, {side * 30, -40}, {side * 24, -46}, {side * 14, 4}}, color, {.Line = color, .Width = 4});
}

// arena/crowd/HOUR/ROW/PIECE, with "up" for raised arms. Row 1 stands behind row 0.
void Crowd(const Request& r) {
  const CrowdTones tones = CrowdOf(Hour(std::clamp(r.Address.Number(2), 0, 7)));
  const int row = r.Address.Number(3), piece = r.Address.Number(4);
  const bool cheers = r.Address.Has("up");
  for (int i = 0; i < 6; ++i) {
    const int seed = piece * 6 + i + row * 100;
    const float x = 29 + 58 * float(i) + 14 * (Share(seed, 3) - 0.5f), k = 0.78f + 0.26f * Share(seed, 7);
    r.To.Push(x, 96 + 8 * Share(seed, 13), cheers ? 10 * (Share(seed, 13) - 0.5f) : 0, k);
    r.To.Push(0, -2.4f);
    Spectator(r.To, seed, cheers, Mix(tones.Rim, tones.Body, row ? 0.62f : 0.4f));
    r.To.Pop();
    Spectator(r.To, seed, cheers, row ? Mix(tones.Body, tones.Behind, 0.6f) : tones.Body);
    r.To.Pop();
    if (Share(seed, 15) >= 0.2f) continue;
    r.To.Box(x + 19, 36, 3, 50, 0, Ink);
    r.To.Glow(x + 21, 34, 40, tones.Light, 0.75f);
    r.To.Oval(x + 21, 34, 10, 11, Down(Rgb(0xFFFBE0), tones.Light), {.Line = Ink, .Width = 1.8f});
  }
}

// ---- The theatre

void Wing(const Request& r) { DrawCurtain(r.To, {r.Size.X * 0.96f, r.Size.Y}); }

// The scalloped edge above the stage.
void Valance(const Request& r) {
  const float step = r.Size.X / 14, h = r.Size.Y - 8;
  for (int i = 0; i < 14; ++i) {
    const float x = float(i) * step;
    const Outline scallop = {
        {x, -8, true}, {x + step, -8, true}, {x + step, h * 0.55f, true}, {x + step / 2, h}, {x, h * 0.55f, true}};
    r.To.Curve(Map(scallop, [](const Knot& v) -> Knot { return {v.X, v.Y + 6, v.Sharp}; }), Ink, {.Alpha = 0.35f});
    r.To.Curve(scallop, Down(Rgb(0x8C1626), i & 1 ? Rgb(0xE0402F) : Rgb(0xF0603F)), {.Line = GoldLine, .Width = 4});
  }
}

// The board with the round's name, on two ropes.
void Sign(const Request& r) {
  const float c = r.Size.X / 2, y = r.Size.Y - 80;
  for (const float x : Numbers{-143, 143}) {
    r.To.Box(c + x - 3, 0, 6, y - 50, 0, Ink);
    r.To.Box(c + x - 1.5f, 0, 3, y - 50, 0, GoldLine);
  }
  r.To.Push(c, y, -1.6f, 0.82f);
  r.To.Soft(-250, -60, 500, 150, 12, 30, Ink, 0.7f);
  r.To.Poly({{-262, -62}, {262, -62}, {246, 66}, {-246, 66}}, Down(Rgb(0x8A4A3A), Rgb(0x54242E)),
            {.Line = Ink, .Width = 4});
  r.To.Poly({{-248, -50}, {248, -50}, {234, 54}, {-234, 54}}, Down(Paper0, Paper1), {.Line = GoldLine, .Width = 4});
  for (const float x : Numbers{-175, 175})
    r.To.Oval(x, -62, 9, 9, Down(Rgb(0xFFE9A8), Rgb(0xC98A2A)), {.Line = Ink, .Width = 3});
  r.To.Pop();
}

// The strip behind a fighter's name, in its colours. The right one is mirrored.
void Strip(const Request& r) {
  const AttributeTone& tone = ToneOf(r.Address.Number(2));
  r.To.Poly({{-10, 8}, {486, 8}, {452, 96}, {-10, 96}}, Ink, {.Alpha = 0.5f});
  r.To.Poly({{-10, 2}, {480, 2}, {446, 88}, {-10, 88}}, Across(tone.Deep, tone.Main), {.Line = Paper, .Width = 4});
}

// A winner's speech bubble. Its tail points at the speaker on the right.
void Speech(const Request& r) {
  r.To.Soft(4, 14, 540, 186, 22, 22, Ink, 0.55f);
  r.To.Box(2, 2, 540, 186, 22, Down(Paper0, Paper1), {.Line = Ink, .Width = 3});
  r.To.Poly({{540, 60}, {632, 32}, {540, 108}}, Paper1, {.Line = Ink, .Width = 3});
  r.To.Box(528, 62, 12.5f, 44, 0, Rgb(0xFAF4E8));
}

// The disc behind a winner, over turning rays and the crest.
void Glory(const Request& r) {
  const float c = r.Size.X / 2;
  for (int i = 0; i < 16; ++i) {
    const float a = float(i) * Pi / 8 + 0.1f;
    r.To.Poly(Wedge(c, c, c, a, a + 0.2f), Rgb(0xFFF3C4), {.Alpha = 0.3f});
  }
  r.To.Glow(c, c, c * 0.8f, Rgb(0xFF9A3C), 0.55f);
  r.To.Push(c, c, 18, c / 220);
  Crest(r.To, r.Who.Id, Rgb(0xFFE9A0), true, {.Alpha = 0.8f});
  r.To.Pop();
}

// A beam of stage light: white, to be tinted and added.
void Beam(const Request& r) {
  const float w = r.Size.X, h = r.Size.Y;
  r.To.Poly({{w * 0.43f, 0}, {w * 0.57f, 0}, {w, h}, {0, h}},
            Down(Rgb(0xFFFFFF, 0.62f), Rgb(0xFFFFFF, 0.3f), Rgb(0xFFFFFF, 0)));
}

// The background of a last blow: ink on paper, with a red sun.
void InkScene(const Request& r) {
  const float w = r.Size.X, h = r.Size.Y, x = w * 0.4f, y = h * 0.46f;
  const Color black = Rgb(0x1C1034), ember = Rgb(0xFF8A4A);
  r.To.Box(0, 0, w, h, 0, Down(Rgb(0xFFF3CF), Rgb(0xFFE2AE), Rgb(0xFFC98A)));
  for (int i = 0; i < 40; ++i) {
    const float a = (float(i) + 0.9f * Share(4, i)) * Pi / 20, b = 0.03f * (0.35f + 1.3f * Share(4, 100 + i)),
                from = 330 * (0.85f + 1.1f * Share(4, 200 + i));
    r.To.Poly({{x + from * std::cos(a), y + from * std::sin(a)},
               {x + 1700 * std::cos(a - b), y + 1700 * std::sin(a - b)},
               {x + 1700 * std::cos(a + b), y + 1700 * std::sin(a + b)}},
              Rgb(0xFFB35E), {.Alpha = 0.55f});
  }
  r.To.Oval(x, y, 292, 292, Rgb(0xFFFFFF), {.Alpha = 0.6f});
  r.To.Oval(x, y, 262, 262, Down(Rgb(0xFF7A4A), Rgb(0xE02F2F)));
  DrawMistBand(r.To, w * 0.06f, h * 0.42f, 420, 15, Paper, 0.9f);
  DrawMistBand(r.To, w * 0.58f, h * 0.27f, 380, 13, Paper, 0.8f);
  const float ground = h * 0.7f;
  for (int i = 0; i * 58 < int(w) + 60; ++i) {
    r.To.Push(float(i) * 58, ground - 14 - 12 * Share(i, 5), 0, 0.85f + 0.3f * Share(i, 7));
    Spectator(r.To, i, Share(i, 3) < 0.3f, black);
    r.To.Pop();
  }
  r.To.Box(0, ground, w, h - ground, 0, black);
  r.To.Box(0, ground, w, 4, 0, ember);
  for (float i = -12; i <= 12; ++i)
    r.To.Poly({{w / 2 + i * 96, ground + 6},
               {w / 2 + i * 96 + 2, ground + 6},
               {w / 2 + i * 200 + 5, h},
               {w / 2 + i * 200, h}},
              ember, {.Alpha = 0.16f});
}

constexpr Family Families[] = {
    {"arena/far/", "", {{1674, 640}}, Far},
    {"arena/near/", "", {{1674, 354}}, Near},
    {"arena/floor/", "", {{3400, 600}}, Floor},
    Fixed({"arena/lamp/", "", {{140, 130}}, Lamp}),
    Fixed({"arena/rope", "", {{840, 30}}, Rope}),
    Fixed({"arena/pennant/", "", {{60, 90}}, Pennant}),
    Fixed({"arena/crowd/", "", {{348, 150}, 12}, Crowd}),
    Fixed({"arena/wing", "", {{200, 750}, 10}, Wing}),
    Fixed({"arena/valance", "", {{1334, 74}, 6}, Valance}),
    Fixed({"arena/sign", "", {{460, 260}, 20}, Sign}),
    Fixed({"arena/strip/", "", {{490, 98}}, Strip}),
    Fixed({"arena/speech", "", {{636, 192}, 26}, Speech}),
    Fixed(Worn(2, {"arena/glory/", "", {{640, 640}}, Glory})),
    Fixed({"arena/beam", "", {{380, 680}}, Beam}),
    {"arena/ink", "", {{1334, 750}}, InkScene},
};

}  // namespace

std::span<const Family> ArenaPictures() { return Families; }
