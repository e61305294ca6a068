#include <algorithm>
#include <cmath>

#include "game/art/card.h"
#include "game/art/family.h"
#include "game/art/icons.h"
#include "game/art/scene.h"
#include "game/art/widgets.h"

using namespace Colors;

namespace {

constexpr Color White = Rgb(0xFFFFFF), GoldLine = Rgb(0xFFE9A0);

// ---- Over the fight

// A slanted portrait for the upper left corner. The opponent's is mirrored.
void Portrait(const Request& r) {
  const std::vector<Point> shape = {{0, 0}, {114, 0}, {98, 110}, {0, 110}};
  const FigureLook look = [&] {
    FigureLook one = LookOf(r.Who);
    one.EmptyHanded = true;
    if (r.Address.Has("hurt")) one.Mood = Mood::Hurt;
    return one;
  }();
  const Pose& pose = PoseNamed("stand");
  r.To.Poly(shape, ToneOf(r.Who.Attribute).Main, {.Line = Paper, .Width = 4});
  r.To.To.Clip(shape);
  DrawPattern(r.To, r.Who.Attribute, 116, 150, 3, 1.2f);
  r.To.Push(48, 66 + HeadHeight(look, pose) * 0.82f, 0, 0.82f);
  DrawFigure(r.To, look, pose, 4);
  r.To.Pop();
  r.To.Pop();
}

// The frame leans. Its filling is an upright strip that is skewed when drawn.
void LifeFrame(const Request& r) {
  const float w = r.Size.X;
  r.To.Poly({{5, 0}, {w, 0}, {w - 13, 38}, {0, 38}}, Ink, {.Line = Paper, .Width = 2.5f});
  r.To.Poly({{11, 6}, {w - 8, 6}, {w - 17, 32}, {7, 32}}, Rgb(0x3A2F5A));
}

void LifeFill(const Request& r) {
  const float w = r.Size.X, h = r.Size.Y;
  const bool trail = r.Address.Has("trail"), low = r.Address.Has("low");
  r.To.Box(0, 0, w, h, 0,
           trail ? Down(Rgb(0xFFF6C0), Rgb(0xFFD34D))
           : low ? Down(Rgb(0xFF9A7A), Rgb(0xE02F2F))
                 : Down(Rgb(0xA8FFB0), Rgb(0x22B060)));
  if (!trail) r.To.Box(0, h * 0.08f, w, h * 0.19f, 0, White);
}

void Timer(const Request& r) {
  r.To.Poly({{0, -4}, {142, -4}, {124, 92}, {18, 92}}, Down(Night2, Night0), {.Line = GoldLine, .Width = 3.5f});
}

void Pause(const Request& r) {
  const float c = r.Size.X / 2;
  r.To.Oval(c, c, 23, 23, Night2, {.Line = Paper, .Width = 3});
  for (const float x : Numbers{-9, 3}) r.To.Box(c + x, c - 10, 6, 20, 2, White);
}

struct RoundButton {
  std::string_view Name, Icon, Label;
  Color Light, Main, Lip;
};
constexpr RoundButton RoundButtons[] = {
    {"guard", "shield", "ガード", Rgb(0x7FD0FF), Rgb(0x1F6FD0), Rgb(0x0C3A86)},
    {"attack", "sword", "攻撃", Rgb(0xFF9A6A), Rgb(0xE03A34), Rgb(0x8C1626)},
    {"skill", "", "スキル", Rgb(0xB9A0FF), Rgb(0x5A35C0), Rgb(0x2F1A7A)},
    {"special", "", "必殺", Rgb(0xFFF0A8), Rgb(0xFF9A26), Rgb(0xB4560C)},
    {"burst", "", "KALTOR", Rgb(0xFFF0A8), Rgb(0xFF9A26), Rgb(0xB4560C)},
    {"plain", "", "", Rgb(0x8FA6E8), Rgb(0x3F50A0), Rgb(0x16204D)},
};

void Round(const Request& r) {
  const auto found = std::ranges::find(RoundButtons, r.Address.At(2), &RoundButton::Name);
  const RoundButton& button = found == std::end(RoundButtons) ? RoundButtons[4] : *found;
  const float x = r.Size.X / 2, y = x, radius = x;
  r.To.Soft(0, 8, radius * 2, radius * 2, radius, 16, Ink, 0.6f);
  r.To.Oval(x, y + 5, radius, radius, button.Lip, {.Line = Ink, .Width = 3});
  r.To.Oval(x, y - 1, radius, radius, Down(button.Light, button.Main));
  r.To.Oval(x, y - 1, radius - 6, radius - 6, {}, {.Line = White, .Width = 2.5f, .Alpha = 0.55f});
  if (button.Name == "special" || button.Name == "burst")
    return r.To.Text(button.Label, x, y - 8, radius * (button.Name == "burst" ? 0.42f : 0.65f),
                     {.Weight = 900, .Anchor = 'c', .Line = Rgb(0x8C1626), .Width = 5});
  if (button.Name == "skill") {
    r.To.Push(x, y - radius * 0.18f, 0, radius * 0.0052f);
    Crest(r.To, 1001, Paper, false);
    r.To.Pop();
  }
  if (!button.Icon.empty()) DrawIcon(r.To, button.Icon, x, y - 8, radius * 0.95f);
  r.To.Text(button.Label, x, y + radius * 0.56f, radius * 0.27f,
            {.Weight = 900, .Anchor = 'c', .Line = Ink, .Width = 2.5f});
}

// A part of a ring, clockwise from the top. `inner` 0 makes a wedge.
std::vector<Point> Arc(float x, float y, float inner, float outer, float from, float to) {
  constexpr int steps = 40;
  std::vector<Point> points;
  const auto add = [&](float radius, int i) {
    const float angle = -Pi / 2 + (from + (to - from) * float(i) / steps) * 2 * Pi;
    points.push_back({x + radius * std::cos(angle), y + radius * std::sin(angle)});
  };
  for (int i = 0; i <= steps; ++i) add(outer, i);
  for (int i = steps; i >= 0; --i) add(inner, i);
  return points;
}

// The fill level, in steps of a fortieth so that a gauge needs few pictures: 0 empty, 40 full.
float StepIn(const Request& r) { return std::clamp(float(r.Address.Number(2)) / 40, 0.0f, 0.999f); }

// Darkens the part of a skill's button that stands for its remaining cooldown.
void Cover(const Request& r) {
  const float c = r.Size.X / 2;
  r.To.Poly(Arc(c, c, 0, c - 1, 0, -StepIn(r)), Fade(Ink, 0.72f));
}

void Ring(const Request& r) {
  const float c = r.Size.X / 2;
  r.To.Oval(c, c, c, c, Ink);
  r.To.Poly(Arc(c, c, c * 0.784f, c * 0.96f, 0, StepIn(r)), Down(Rgb(0xFFF6B0), Rgb(0xFF8A2A)));
}

// Lies over the icon of a defeated fighter.
void Dead(const Request& r) {
  const float w = r.Size.X;
  r.To.Box(0, 0, w, w, w * 0.1f, Ink, {.Alpha = 0.55f});
  for (const float turn : Numbers{45, -45}) {
    r.To.Push(w / 2, w / 2, turn);
    r.To.Box(-w * 0.41f, -w * 0.07f, w * 0.82f, w * 0.14f, 3, Rgb(0xE8432F));
    r.To.Pop();
  }
}

// Lies over the icon of a fighter who has won a round.
void Won(const Request& r) {
  const float w = r.Size.X;
  r.To.Poly(Star(5, w * 0.4f, w * 0.19f, 0, {w * 0.5f, w * 0.56f}), Down(Rgb(0xFFF6B0), Rgb(0xFFB52E)),
            {.Line = Ink, .Width = 2.5f});
}

// Darkens the background behind the names, so that they are readable on any sky.
void Shade(const Request& r) { r.To.Box(0, 0, r.Size.X, r.Size.Y, 0, Down(Fade(Night0, 0.78f), Fade(Night0, 0))); }

void Auto(const Request& r) {
  const bool on = r.Address.Has("on");
  r.To.Box(1, 1, r.Size.X - 2, r.Size.Y - 2, r.Size.Y / 2 - 1,
           on ? Down(Rgb(0xFFF0A8), Rgb(0xFFB52E)) : Paint(Fade(Night0, 0.8f)),
           {.Line = on ? Paper : Rgb(0x8FA6E8), .Width = 1.5f});
}

// A key of the keyboard.
void KeyCap(const Request& r) {
  r.To.Box(1, 3, r.Size.X - 2, r.Size.Y - 4, 9, Rgb(0xB3A488), {.Line = Ink, .Width = 2});
  r.To.Box(2, 2, r.Size.X - 4, r.Size.Y - 7, 8, Down(Paper0, Paper1));
}

void TouchArea(const Request& r) {
  r.To.Box(0, 0, r.Size.X, r.Size.Y, 30, White, {.Alpha = 0.05f});
  r.To.Box(1, 1, r.Size.X - 2, r.Size.Y - 2, 30, {}, {.Line = White, .Width = 2, .Alpha = 0.25f});
}

// Buttons: guard, attack, skill, special, burst, plain. Life: full, low, trail. Cover and ring: 0 to 40.
constexpr Family Families[] = {
    Fixed(Worn(2, {"hud/portrait/", "", {{116, 110}, 4}, Portrait})),
    Fixed({"hud/life/frame", "", {{459, 38}, 3}, LifeFrame}),
    {"hud/life/", "", {{440, 26}}, LifeFill},
    Fixed({"hud/timer", "", {{142, 92}, 4}, Timer}),
    Fixed({"hud/pause", "", {{48, 48}, 2}, Pause}),
    {"hud/button/", "", {{164, 164}, 30}, Round},
    {"hud/cover/", "", {{112, 112}}, Cover},
    {"hud/ring/", "", {{148, 148}}, Ring},
    {"hud/dead", "", {{44, 44}}, Dead},
    {"hud/won", "", {{44, 44}}, Won},
    {"hud/shade", "", {{1334, 150}}, Shade},
    {"hud/auto/", "", {{92, 38}}, Auto},
    {"hud/key", "", {{40, 32}, 2, 12}, KeyCap},
    {"hud/area", "", {{400, 198}}, TouchArea},
};

}  // namespace

std::span<const Family> BattlePictures() { return Families; }
