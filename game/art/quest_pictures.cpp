// Pictures of the quest screens: small theatres, plaques on a rope, portraits, and marks for what was won.
#include <cmath>

#include "game/art/card.h"
#include "game/art/family.h"
#include "game/art/icons.h"
#include "game/art/scene.h"
#include "game/art/sheets.h"
#include "game/art/widgets.h"

using namespace Colors;

namespace {

constexpr Color White = Rgb(0xFFFFFF);
const Paint GoldRim = Slanting(Rgb(0xFFF3B8), Rgb(0xF5B92E), Rgb(0xFFF3B8), Rgb(0xA8600C));

void Valance(Pen& pen, float w, int count, float h) {
  const float s = w / float(count);
  for (int i = 0; i < count; ++i) {
    const float x = s * float(i);
    const auto shape = [&](float lower) {
      return Outline{{x, lower, true},
                     {x + s, lower, true},
                     {x + s, h * 0.55f + lower, true},
                     {x + s / 2, h + lower},
                     {x, h * 0.55f + lower, true}};
    };
    pen.Curve(shape(4), Ink, {.Alpha = 0.35f});
    pen.Curve(shape(0), Down(Rgb(0x8C1626), i & 1 ? Rgb(0xE0402F) : Rgb(0xF0603F)),
              {.Line = Rgb(0xFFD98A), .Width = 2.5f});
  }
}

// theatre/dusk/town/21: a stage with its landscape and the plate below it. Characters and title are drawn over it.
void Theatre(const Request& r) {
  const float w = 400, h = 500;
  r.To.Push(0, 0, 0, r.Size.X / w);
  r.To.Soft(2, 14, w - 4, h - 6, 22, 26, Ink, 0.75f);
  r.To.Box(-6, -6, w + 12, h + 12, 24, GoldRim, {.Line = Ink, .Width = 3});
  r.To.Box(0, 0, w, h, 18, Ink);
  r.To.Clip(3, 3, w - 6, 374, 16);
  r.To.Push(3, 3);
  SceneLook scene = SceneIn(r.Address);
  scene.Horizon = 0.6f;
  DrawScene(r.To, scene, w - 6, 374);
  r.To.Pop();
  r.To.Push(200, 178, 14, 1.5f);
  Crest(r.To, scene.Seed, Rgb(0xFFE9A0), true, {.Alpha = 0.3f});
  r.To.Pop();
  DrawBoards(r.To, {0, 316, w, 70}, 9);
  r.To.Pop();
  r.To.Box(3, 374, w - 6, 123, 14, Down(Night2, Night1));
  r.To.Box(3, 374, w - 6, 30, 0, Night2);
  r.To.Box(3, 372, w - 6, 5, 0, Across(Rgb(0xFFE9A0), Rgb(0xFF8A4A), Rgb(0xFFE9A0)));
  DrawMistBand(r.To, 16, 446, 170, 11, Rgb(0x8FA6E8), 0.16f);
  DrawMistBand(r.To, 250, 420, 130, 10, Rgb(0x8FA6E8), 0.14f);
  r.To.Pop();
}

// The front of a theatre, in front of the characters.
void TheatreFront(Pen& pen, Point size) {
  Valance(pen, size.X, 7, 40);
  for (const float side : Numbers{1, -1}) {
    pen.Push(side > 0 ? 0 : size.X, 0, 0, side, 1);
    pen.Curve({{0, 0, true}, {62, 0, true}, {50, 60}, {26, 130}, {30, 168, true}, {0, 176, true}},
              Across(Rgb(0x8C1626), Rgb(0xE0402F)), {.Line = Rgb(0xFFD98A), .Width = 2.5f});
    pen.Curve({{0, 132, true}, {30, 126}, {32, 144, true}, {0, 150, true}}, Across(Rgb(0xF5A52A), Rgb(0xFFE9A0)),
              {.Line = Ink, .Width = 1.5f});
    pen.Pop();
  }
}

// Head and shoulders, with the head's centre at (x, y).
void DrawBust(Pen& pen, const Person& who, float x, float y, float zoom) {
  FigureLook look = LookOf(who);
  look.EmptyHanded = true;
  PutHeadAt(pen, look, PoseNamed("stand"), x, y, zoom * (look.Build.Head < 0.9f ? 1.14f : 1));
}

// vista/dusk/town/26/1181: a character in front of a landscape.
void Vista(const Request& r) {
  const float h = 98, w = r.Size.X / r.Size.Y * h;
  r.To.Push(0, 0, 0, r.Size.Y / h);
  r.To.Clip(0, 0, w, h, 11);
  SceneLook scene = SceneIn(r.Address);
  scene.Horizon = 0.62f;
  DrawScene(r.To, scene, w, h);
  DrawBust(r.To, r.Who, w * 0.66f, 51, 0.66f);
  r.To.Pop();
  r.To.Box(0, 0, w, h, 11, {}, {.Line = Ink, .Width = 2});
  r.To.Pop();
}

// bust/1181: a character on the attribute's colours, dark at the bottom for a line of text.
void Bust(const Request& r) {
  const float w = 212, h = 218;
  r.To.Push(0, 0, 0, r.Size.X / w);
  r.To.Clip(0, 0, w, h, 12);
  DrawGround(r.To, r.Who, w, h);
  DrawBust(r.To, r.Who, w / 2, 122, 1.12f);
  r.To.Box(0, h - 56, w, 56, 0, Down(Fade(Ink, 0), Fade(Ink, 0.85f)));
  r.To.Pop();
  r.To.Box(0, 0, w, h, 12, {}, {.Line = Ink, .Width = 2.5f});
  DrawAttributeBadge(r.To, r.Who.Attribute, w - 24, 24, 15);
  r.To.Pop();
}

// encounter/dusk/town/26: the stage with the opponents of an episode.
void Encounter(const Request& r) {
  const float w = 610, h = 292;
  r.To.Push(0, 0, 0, r.Size.X / w);
  r.To.Box(-3, -3, w + 6, h + 6, 17, GoldRim, {.Line = Ink, .Width = 2.5f});
  r.To.Clip(0, 0, w, h, 14);
  SceneLook scene = SceneIn(r.Address);
  scene.Horizon = 0.6f;
  DrawScene(r.To, scene, w, h);
  DrawBoards(r.To, {0, 236, w, 60}, 12);
  for (int i = 0; i < 14; ++i) {
    const float angle = float(i) * 0.449f;
    r.To.Poly(Wedge(452, 130, 420, angle, angle + 0.2f), Rgb(0xFFE9A0), {.Alpha = 0.13f, .Light = true});
  }
  Valance(r.To, w, 11, 24);
  r.To.Pop();
  r.To.Pop();
}

// ---- marks

void Flag(Pen& pen, Point size, std::string_view text, const Paint& color) {
  pen.Push(size.X / 2, size.Y / 2, -6);
  pen.Box(-size.X / 2, -14, size.X, 28, 14, color, {.Line = Paper, .Width = 2.5f});
  pen.Text(text, 0, 0, 17, {.Weight = 900, .Anchor = 'c'});
  pen.Pop();
}

void Seal(Pen& pen, Point size, std::string_view text) {
  const float r = size.X / 2;
  const Color red = Rgb(0xE0402F);
  pen.Push(r, r, -10);
  pen.Oval(0, 0, r, r, Paper, {.Alpha = 0.94f});
  pen.Oval(0, 0, r, r, {}, {.Line = red, .Width = r * 0.13f});
  pen.Oval(0, 0, r * 0.82f, r * 0.82f, {}, {.Line = red, .Width = r * 0.04f});
  pen.Text(text, 0, 0, r * 0.66f, {.Weight = 900, .Anchor = 'c', .Fill = red, .Max = r * 1.5f});
  pen.Pop();
}

void Rosette(Pen& pen, Point size) {
  const float r = size.X / 2.2f, x = size.X / 2, y = size.X / 2;
  for (const float m : Numbers{-1, 1}) {
    pen.Poly({{x + m * r * 0.1f, y + r * 0.5f},
              {x + m * r * 0.74f, y + r * 0.36f},
              {x + m * r * 0.86f, y + r * 1.5f},
              {x + m * r * 0.46f, y + r * 1.26f},
              {x + m * r * 0.16f, y + r * 1.5f}},
             Down(Rgb(0xFF7A5A), Rgb(0xC42A2A)), {.Line = Ink, .Width = 2});
  }
  pen.Poly(Star(14, r * 1.08f, r * 0.93f, 0, {x, y}), Down(Rgb(0xFFF3B8), Rgb(0xF5A52A)), {.Line = Ink, .Width = 2.5f});
  pen.Oval(x, y, r * 0.74f, r * 0.74f, Down(Rgb(0xFFC94A), Rgb(0xFFE9A0)), {.Line = Rgb(0xB4660C), .Width = 2});
  pen.Text("制覇", x, y, r * 0.6f, {.Weight = 900, .Anchor = 'c', .Fill = Rgb(0x8A3A00), .Max = r * 1.3f});
}

// ---- plaques

// A paper plaque that hangs from a rope by two cords.
void DrawPlaque(Pen& pen, Point size, bool isGold) {
  const float w = size.X, h = size.Y;
  if (isGold) pen.Glow(w / 2, h / 2, 330, Rgb(0xFFB84A), 0.6f);
  const auto cut = [&](float d) {
    return std::vector<Point>{{22 + d / 2, d},     {w - 22 - d / 2, d}, {w - d, 22 + d / 2}, {w - d, h - 10 - d},
                              {w - 10 - d, h - d}, {10 + d, h - d},     {d, h - 10 - d},     {d, 22 + d / 2}};
  };
  pen.Soft(4, 14, w - 8, h - 6, 16, 20, Ink, 0.65f);
  pen.Poly(cut(0),
           isGold ? Slanting(Rgb(0xFFF3B8), Rgb(0xF5B92E), Rgb(0xFFF3B8), Rgb(0xC87A16)) : Down(Paper0, Rgb(0xEADCBF)),
           {.Line = Ink, .Width = 3});
  if (isGold) pen.Poly(cut(7), Down(Paper0, Rgb(0xFFF3D0)));
  for (const float x : Numbers{46, w - 46})
    pen.Oval(x, 18, 7, 7, Down(Rgb(0xFFE9A8), Rgb(0xC98A2A)), {.Line = Ink, .Width = 2});
}

// Two pieces next to each other make one wave.
template <int Half>
void Rope(Pen& pen, Point size) {
  std::vector<Point> rope, below;
  const auto sag = [&](float x) { return 16 + 9 * std::sin((x / size.X + Half) * Pi); };
  for (float x = -2; x <= size.X + 2; x += 8) {
    rope.push_back({x, sag(x)});
    below.push_back({x, sag(x) + 5});
  }
  pen.Poly(below, {}, {.Line = Ink, .Width = 6, .Alpha = 0.3f, .Open = true});
  pen.Poly(rope, {}, {.Line = Ink, .Width = 8, .Open = true});
  pen.Poly(rope, {}, {.Line = Rgb(0xE8B46A), .Width = 4, .Open = true});
}

void Heading(Pen& pen, Point size) {
  const float w = size.X, h = size.Y;
  pen.Poly({{0, 0}, {w, 0}, {w - 28, h - 3}, {0, h - 3}},
           Across(Fade(Night0, 0.94f), Fade(Night2, 0.88f), Fade(Night3, 0.56f)));
  pen.Poly({{0, h - 3}, {w - 27, h - 3}, {w - 28, h}, {0, h}}, Across(Gold, Rgb(0xFF8A4A)));
}

void Side(Pen& pen, Point size) {
  pen.Box(0, 0, 26, size.Y, 0, Across(Fade(Night0, 0), Fade(Night0, 0.62f)));
  pen.Box(26, 0, size.X - 26, size.Y, 0, Night0, {.Alpha = 0.5f});
  pen.Box(25, 0, 2, size.Y, 0, Down(Gold, Rgb(0xFF8A4A), Fade(Gold, 0)), {.Alpha = 0.7f});
}

void Card(Pen& pen, Point size, const Paint& paper, Color rim, float width) {
  pen.Soft(3, 6, size.X - 6, size.Y - 2, 16, 10, Ink, 0.45f);
  pen.Box(0, 0, size.X, size.Y, 16, paper, {.Line = rim, .Width = width});
}

void Field(Pen& pen, Point size, const Paint& paper, Color rim) {
  pen.Box(1, 1, size.X - 2, size.Y - 2, 12, paper, {.Line = rim, .Width = 2});
}

template <int Way>
void Arrow(Pen& pen, Point size) {
  const float r = size.X / 2;
  pen.Oval(r, r + 4, r, r, Ink, {.Alpha = 0.4f});
  pen.Oval(r, r, r, r, Fade(Night0, 0.9f), {.Line = Rgb(0xFFE9A0), .Width = 2.5f});
  pen.Poly({{r - r * 0.24f * Way, r - r * 0.48f}, {r + r * 0.38f * Way, r}, {r - r * 0.24f * Way, r + r * 0.48f}},
           Rgb(0xFFE9A0));
}

constexpr Sheet Sheets[] = {
    {"quest/front", {{394, 180}, 6}, TheatreFront},
    Fixed({"quest/new",
           {{62, 40}, 4},
           [](Pen& pen, Point s) { Flag(pen, s, "NEW", Down(Rgb(0xFF7A5A), Rgb(0xE02F2F))); }}),
    Fixed({"quest/playing",
           {{76, 42}, 4},
           [](Pen& pen, Point s) { Flag(pen, s, "挑戦中", Down(Rgb(0x5FB8FF), Rgb(0x1F74D8))); }}),
    Fixed({"quest/won", {{60, 60}, 6}, [](Pen& pen, Point s) { Seal(pen, s, "済"); }}),
    Fixed({"quest/achieved", {{44, 44}, 4}, [](Pen& pen, Point s) { Seal(pen, s, "達成"); }}),
    Fixed({"quest/complete", {{60, 76}, 6}, Rosette}),
    {"quest/plaque", {{240, 500}, 30}, [](Pen& pen, Point s) { DrawPlaque(pen, s, false); }},
    {"quest/plaque/new", {{240, 500}, 210}, [](Pen& pen, Point s) { DrawPlaque(pen, s, true); }},
    {"quest/rope/0", {{254, 40}}, Rope<0>},
    {"quest/rope/1", {{254, 40}}, Rope<1>},
    {"quest/cord",
     {{5, 40}, 1},
     [](Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, 1, Rgb(0xE8B46A), {.Line = Ink, .Width = 1.5f}); }},
    {"quest/dim", {{412, 512}}, [](Pen& pen, Point s) { pen.Box(0, 0, s.X, s.Y, 24, Night0); }},
    {"quest/heading", {{640, 68}}, Heading},
    {"quest/side", {{748, 674}}, Side},
    {"quest/story", {{676, 112}, 14}, [](Pen& pen, Point s) { Card(pen, s, Down(White, Paper1), Paper2, 2); }},
    {"quest/story/new",
     {{676, 112}, 14},
     [](Pen& pen, Point s) { Card(pen, s, Across(Rgb(0xFFF0C4), White), Rgb(0xF0B03A), 3); }},
    {"quest/field", {{64, 54}, 1, 14}, [](Pen& pen, Point s) { Field(pen, s, White, Paper2); }},
    {"quest/field/gold", {{64, 54}, 1, 14}, [](Pen& pen, Point s) { Field(pen, s, Rgb(0xFFF3CF), Rgb(0xF0B03A)); }},
    Fixed({"quest/left", {{56, 56}, 8}, Arrow<-1>}),
    Fixed({"quest/right", {{56, 56}, 8}, Arrow<1>}),
    {"quest/advice",
     {{518, 54}, 1, 16},
     [](Pen& pen, Point s) {
       pen.Box(1, 1, s.X - 2, s.Y - 2, 16, Rgb(0xE3EBFF), {.Line = Rgb(0x9FB2EA), .Width = 2});
     }},
};

constexpr Family Families[] = {
    {"theatre/", "", {{400, 500}, 34}, Theatre},
    {"encounter/", "", {{610, 292}, 6}, Encounter},
    Worn(4, {"vista/", "", {{186, 98}, 2}, Vista}),
    Worn(1, {"bust/", "", {{212, 218}, 2}, Bust}),
};

}  // namespace

std::span<const Sheet> QuestSheets() { return Sheets; }
std::span<const Family> QuestPictures() { return Families; }
