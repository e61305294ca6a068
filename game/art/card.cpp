#include "game/art/card.h"

#include <algorithm>
#include <cmath>
#include <iterator>

namespace {

constexpr float Round = Pi * 2;
constexpr int SuperRare = 300, SuperRarePlus = 310;

// How a pattern is printed: place, colours, seed and strength.
struct Print {
  Pen& To;
  const AttributeTone& Tone;
  float W, H;
  int Seed;
  float Strength;
  float X = W / 2, Y = H * 0.42f;
  Stroke Faint(float alpha) const { return {.Alpha = alpha * Strength}; }
};

void Rays(const Print& p) {
  for (int i = 0; i < 18; ++i) {
    const float angle = float(i) * Round / 18 + 0.1f;
    p.To.Poly(Wedge(p.X, p.Y, p.H, angle, angle + Round / 36), p.Tone.Light, p.Faint(0.2f));
  }
}

void Hexagons(const Print& p) {
  const float r = p.W / 7;
  for (int j = -1; float(j) < p.H / r / 1.5f + 1; ++j) {
    for (int i = -1; i < 6; ++i) {
      const float x = float(i) * r * 1.74f + float(j & 1) * r * 0.87f, y = float(j) * r * 1.5f;
      std::vector<Point> hexagon;
      for (int q = 0; q < 6; ++q) {
        hexagon.push_back(
            {x + r * 0.93f * std::sin(float(q) * Round / 6), y + r * 0.93f * std::cos(float(q) * Round / 6)});
      }
      p.To.Poly(hexagon, Slanting(p.Tone.Light, p.Tone.Main),
                p.Faint(0.06f + 0.24f * Share(p.Seed + i * 9 + j * 31, 3)));
    }
  }
}

void Streaks(const Print& p) {
  for (int i = 0; i < 16; ++i) {
    const float x = Share(p.Seed, 40 + i) * p.W * 1.5f - p.W * 0.3f, y = Share(p.Seed, 70 + i) * p.H;
    const float l = p.W * (0.3f + Share(p.Seed, 90 + i) * 0.7f), t = p.W * (0.006f + 0.03f * Share(p.Seed, 110 + i));
    p.To.Poly({{x, y}, {x + l, y - l * 0.62f}, {x + l * 0.97f, y - l * 0.62f + t * 2}, {x + t, y + t}}, p.Tone.Light,
              p.Faint(0.28f));
  }
}

void Rings(const Print& p) {
  for (int i = 6; i > 0; --i) {
    const float r = p.W * 0.14f * float(i);
    Stroke stroke = p.Faint(0.34f - float(i) * 0.035f);
    stroke.Line = p.Tone.Light;
    stroke.Width = p.W * (0.012f + float(i & 1) * 0.03f);
    p.To.Oval(p.X, p.Y, r, r, {}, stroke);
  }
}

void Leaves(const Print& p) {
  const float r = p.W / 4;
  for (int j = 0; float(j) < p.H / r + 1; ++j) {
    for (int i = 0; i < 6; ++i) {
      const float x = float(i) * r - float(j & 1) * r / 2, y = float(j) * r * 0.87f;
      for (int q = 0; q < 3; ++q) {
        const float a = float(q) * Round / 3 + Pi / 6 + float((i + j) & 1) * Pi / 3;
        const auto at = [&](float length, float turn, bool sharp) -> Knot {
          return {x + r * length * std::cos(a + turn), y + r * length * std::sin(a + turn), sharp};
        };
        p.To.Curve({{x, y, true}, at(0.34f, 0.34f, false), at(0.56f, 0, true), at(0.34f, -0.34f, false)}, p.Tone.Light,
                   p.Faint(0.2f));
      }
    }
  }
}

void DotsAndBrush(const Print& p) {
  const float w = p.W, x = p.X, y = p.Y;
  for (int j = 0; j < 9; ++j) {
    for (int i = 0; i < 7; ++i) {
      p.To.Oval(float(i) * w / 6, float(j) * p.H / 8, w * 0.012f, w * 0.012f, p.Tone.Light, p.Faint(0.35f));
    }
  }
  p.To.Curve({{x - w * 0.42f, y + 10, true},
              {x - w * 0.3f, y - w * 0.3f},
              {x, y - w * 0.43f},
              {x + w * 0.34f, y - w * 0.27f},
              {x + w * 0.43f, y + w * 0.06f},
              {x + w * 0.26f, y + w * 0.36f},
              {x - w * 0.1f, y + w * 0.42f, true},
              {x + w * 0.2f, y + w * 0.3f},
              {x + w * 0.34f, y + w * 0.04f},
              {x + w * 0.26f, y - w * 0.22f},
              {x, y - w * 0.35f},
              {x - w * 0.26f, y - w * 0.24f}},
             p.Tone.Light, p.Faint(0.3f));
}

void WaveScales(const Print& p) {
  const float r = p.W / 6;
  for (int j = 0; float(j) < p.H / r * 2 + 2; ++j) {
    for (int i = 0; i < 8; ++i) {
      const float x = float(i) * r - float(j & 1) * r / 2, y = float(j) * r * 0.5f;
      p.To.Oval(x, y, r * 0.48f, r * 0.48f, p.Tone.Light, p.Faint(0.16f));
      p.To.Oval(x, y, r * 0.48f * 0.66f, r * 0.48f * 0.66f, p.Tone.Main, p.Faint(0.14f));
      p.To.Oval(x, y, r * 0.48f * 0.33f, r * 0.48f * 0.33f, p.Tone.Light, p.Faint(0.22f));
    }
  }
}

std::vector<Point> BadgeShape(int attribute, float r) {
  const auto ring = [r](int points, float inner) {
    Outline star;
    for (int i = 0; i < points * 2; ++i) {
      const float q = i & 1 ? inner : 1, angle = float(i) * Round / float(points) / 2 - Pi / 2;
      star.push_back({r * q * std::cos(angle), r * q * std::sin(angle), (i & 1) != 0});
    }
    return star;
  };
  const auto corners = [r](int count, float radius, bool upright) {
    std::vector<Point> points;
    for (int i = 0; i < count; ++i) {
      const float angle = float(i) * Round / float(count), s = r * radius * std::sin(angle),
                  c = r * radius * std::cos(angle);
      points.push_back(upright ? Point{s, c} : Point{c, s});
    }
    return points;
  };
  switch (attribute) {
    case 10: {
      std::vector<Point> star;
      for (const Knot& knot : ring(8, 0.78f)) star.push_back({knot.X, knot.Y});
      return star;
    }
    case 20:
      return corners(6, 1, true);
    case 30:
      return {{-r * 0.7f, -r * 0.82f}, {r * 1.06f, -r * 0.82f}, {r * 0.7f, r * 0.82f}, {-r * 1.06f, r * 0.82f}};
    case 40:
      return corners(28, 0.96f, false);
    case 50:
      return {{0, -r * 1.14f}, {r * 1.14f, 0}, {0, r * 1.14f}, {-r * 1.14f, 0}};
    case 70:
      return Smooth(ring(5, 0.8f));
    default:
      return {{-r * 0.84f, -r * 0.84f}, {r * 0.84f, -r * 0.84f}, {r * 0.84f, r * 0.84f}, {-r * 0.84f, r * 0.84f}};
  }
}

// Two paper waves in front of the doll.
void Wave(Pen& pen, float top, float height, float phase, const Paint& fill, float alpha) {
  Outline wave = {{0, 420, true}, {0, top, true}};
  for (int i = 1; i <= 5; ++i) wave.push_back({float(i) * 50, top + height * std::sin(float(i) * 1.7f + phase)});
  wave.push_back({300, top + height * 0.4f, true});
  wave.push_back({300, 420, true});
  pen.Curve(wave, fill, {.Alpha = alpha});
}

void CornerLeaves(Pen& pen, int rarity, const AttributeTone& tone) {
  const Paint metal = Metal(Paint::Diagonal, rarity);
  const std::pair<float, Paint> rings[] = {
      {46, metal}, {36, tone.Deep}, {31, metal}, {20, tone.Main}, {14, Rgb(0xFFFBE8)}};
  pen.Clip(1, 1, 298, 398, 15);
  for (const auto& [x, y, k] : Rows<3>{{3, 397, 1}, {297, 397, 1}, {3, 3, 0.62f}, {297, 3, 0.62f}}) {
    for (const auto& [r, fill] : rings) pen.Oval(x, y, r * k, r * k, fill, {.Line = Ink, .Width = 1.6f});
  }
  pen.Pop();
}

float FigureScale(int rarity) {
  constexpr std::pair<int, float> scales[] = {{100, 1.14f}, {200, 1.18f}, {210, 1.22f}, {300, 1.27f}, {310, 1.32f}};
  const auto found = std::ranges::find(scales, rarity, &std::pair<int, float>::first);
  return found == std::end(scales) ? scales[0].second : found->second;
}

constexpr std::string_view CardPoses[3][3] = {
    {"stand", "raise", "point"}, {"lunge", "raise", "stand"}, {"cast", "point", "stand"}};

}  // namespace

void DrawPattern(Pen& pen, int attribute, float width, float height, int seed, float strength) {
  constexpr void (*patterns[])(const Print&) = {Rays, Hexagons, Streaks, Rings, Leaves, DotsAndBrush, WaveScales};
  const AttributeTone& tone = ToneOf(attribute);
  patterns[tone.Attribute / 10 - 1]({pen, tone, width, height, seed, strength});
}

void PutHeadAt(Pen& pen, const FigureLook& look, const Pose& pose, float x, float y, float scale) {
  pen.Push(x - std::sin(pose.Torso * Pi / 180) * 120 * scale, y + HeadHeight(look, pose) * scale, 0, scale);
  DrawFigure(pen, look, pose, 4);
  pen.Pop();
}

void DrawSparkle(Pen& pen, float x, float y, float r, Color color) {
  const float q = r * 0.16f;
  pen.Poly(
      {{x, y - r}, {x + q, y - q}, {x + r, y}, {x + q, y + q}, {x, y + r}, {x - q, y + q}, {x - r, y}, {x - q, y - q}},
      color);
}

void DrawRays(Pen& pen, Point from, float radius, int count, Color color, const Stroke& how) {
  for (int i = 0; i < count; ++i) {
    const float angle = float(i) * Round / float(count);
    pen.Poly(Wedge(from.X, from.Y, radius, angle, angle + Pi / float(count)), color, how);
  }
}

void DrawPetals(Pen& pen, int seed, float width, float height, int count, Color color) {
  for (int i = 0; i < count; ++i) {
    pen.Push(Share(seed, 200 + i) * width, Share(seed, 230 + i) * height, Share(seed, 260 + i) * 360,
             0.5f + Share(seed, 290 + i));
    pen.Curve({{0, -9, true}, {6, -2}, {3, 7}, {0, 5, true}, {-3, 7}, {-6, -2}}, color, {.Alpha = 0.9f});
    pen.Pop();
  }
}

void DrawAttributeBadge(Pen& pen, int attribute, float x, float y, float r) {
  const AttributeTone& tone = ToneOf(attribute);
  const std::vector<Point> shape = BadgeShape(tone.Attribute, r);
  pen.Push(x, y + r * 0.14f);
  pen.Poly(shape, Ink, {.Line = Ink, .Width = r * 0.34f, .Alpha = 0.5f});
  pen.Pop();
  pen.Push(x, y);
  pen.Poly(shape, Paper, {.Line = Paper, .Width = r * 0.34f});
  pen.Poly(shape, Down(tone.Main, tone.Deep), {.Line = Mix(tone.Main, tone.Deep, 0.5f), .Width = r * 0.06f});
  pen.Text(tone.Letter, 0, r * 0.02f, r * 1.16f, {.Weight = 900, .Anchor = 'c'});
  pen.Pop();
}

void DrawRarity(Pen& pen, int rarity, float x, float y, float size, char anchor) {
  pen.Text(MetalOf(rarity).Letters, x, y, size,
           {.Weight = 900,
            .Anchor = anchor,
            .Fill = Metal(Paint::Down, rarity),
            .Line = Ink,
            .Width = size * 0.1f,
            .Shadow = Fade(Ink, 0.5f),
            .Spacing = -size * 0.04f});
}

void DrawGround(Pen& pen, const Person& person, float width, float height) {
  const AttributeTone& tone = ToneOf(person.Attribute);
  pen.Box(0, 0, width, height, 0, Down(Mix(tone.Deep, tone.Ground, 0.55f), tone.Deep, tone.Main));
  DrawPattern(pen, person.Attribute, width, height, person.Id, person.Rarity >= SuperRare ? 1.25f : 0.9f);
  pen.Glow(width / 2, height * 0.42f, width * 0.75f, tone.Light, 0.35f + 0.45f * MetalOf(person.Rarity).Glow);
}

void DrawCard(Pen& pen, const Person& person, float x, float y, float width, const CardStyle& style) {
  constexpr float Edge = 9, W = 300 - 2 * Edge, H = 400 - 2 * Edge;
  const float k = width / 300;
  const AttributeTone& tone = ToneOf(person.Attribute);
  const bool big = person.Rarity >= SuperRare, biggest = person.Rarity == SuperRarePlus;
  pen.Soft(x + 2 * k, y + 9 * k, width - 4 * k, 394 * k, 16 * k, 18 * k, Ink, 0.6f);
  pen.Push(x, y, 0, k);
  pen.Box(0, 0, 300, 400, 16, Metal(Paint::Diagonal, person.Rarity), {.Line = Ink, .Width = 2});

  pen.Clip(Edge, Edge, W, H, 9);
  pen.Push(Edge, Edge);
  DrawGround(pen, person, W, H);
  pen.Push(W / 2, 136, float(Pick(person.Id, 22, 60)), 1.22f);
  Crest(pen, person.Id, big ? Rgb(0xFFF3C4) : tone.Light, true, {.Alpha = big ? 0.62f : 0.4f});
  pen.Pop();
  for (int i = 0; biggest && i < 12; ++i) {
    const float angle = float(i) * Pi / 6 + 0.13f;
    pen.Poly(Wedge(W / 2, H * 0.4f, 420, angle, angle + 0.1f), Rgb(0xFFF6D8), {.Alpha = 0.28f, .Light = true});
  }
  pen.Pop();
  if (big) DrawPetals(pen, person.Id, 300, 330, 12, biggest ? Rgb(0xFFF3C4) : tone.Light);
  pen.Pop();

  const int seed = person.Appearance ? person.Appearance : person.Id;
  const auto& poses = CardPoses[std::clamp(person.Style, 0, 2)];
  const Pose& pose = PoseNamed(style.Pose.empty() ? poses[Pick(seed, 30, 3)] : style.Pose);
  const FigureLook look = LookOf(person);
  pen.Clip(Edge, big ? -60 : Edge, W, big ? H + 69 : H, 9);  // from SR on, ears and horns may reach over the upper edge
  PutHeadAt(pen, look, pose, 148, 146, FigureScale(person.Rarity) * (look.Build.Head < 0.9f ? 1.12f : 1));
  pen.Pop();

  pen.Clip(Edge, Edge, W, H, 9);
  Wave(pen, 318, 10, float(Pick(person.Id, 31, 6)), Down(tone.Main, tone.Deep), 0.92f);
  Wave(pen, 334, 9, float(Pick(person.Id, 32, 6)) + 2, Down(tone.Deep, tone.Ground), 1);
  pen.Pop();

  pen.Box(Edge, Edge, W, H, 9, {}, {.Line = Fade(Ink, 0.75f), .Width = 2});
  pen.Box(Edge + 3.5f, Edge + 3.5f, W - 7, H - 7, 7, {},
          {.Line = MetalOf(person.Rarity).Metal[0], .Width = 1.5f, .Alpha = 0.8f});
  if (big) CornerLeaves(pen, person.Rarity, tone);
  if (biggest) {
    DrawSparkle(pen, 262, 62, 15);
    DrawSparkle(pen, 44, 250, 11);
    DrawSparkle(pen, 270, 210, 8);
  }
  if (!style.Bare) {
    pen.Text(person.Nickname, 150, 347, 15, {.Anchor = 'c', .Fill = Rgb(0xFFF3D8), .Max = 250});
    pen.Text(person.Name, 150, 371, 28, {.Weight = 900, .Anchor = 'c', .Line = Ink, .Width = 3, .Max = 250});
    DrawRarity(pen, person.Rarity, 20, 36, 38);
    DrawAttributeBadge(pen, person.Attribute, 268, 36, 18);
  }
  pen.Pop();
}

void DrawCardBack(Pen& pen, int attribute, int rarity, float width) {
  pen.Push(0, 0, 0, width / 300);
  pen.Box(0, 0, 300, 400, 16, Metal(Paint::Diagonal, rarity), {.Line = Ink, .Width = 2});
  pen.Clip(9, 9, 282, 382, 9);
  pen.Box(0, 0, 300, 400, 0, Down(Rgb(0x3F5CC0), Rgb(0x16204D)));
  DrawPattern(pen, attribute, 300, 400, attribute, 0.6f);
  pen.Push(150, 200, 0, 1.05f);
  Crest(pen, attribute + 3, Down(Rgb(0xFFF3B8), Rgb(0xF5B92E)));
  pen.Pop();
  pen.Pop();
  pen.Box(12.5f, 12.5f, 275, 375, 7, {}, {.Line = Rgb(0xFFE9A0), .Width = 1.5f, .Alpha = 0.8f});
  pen.Pop();
}

void DrawCardIcon(Pen& pen, const Person& person, float x, float y, float width, const IconStyle& style) {
  const float k = width / 140;
  pen.Soft(x + 2, y + 4, width - 4, width, 12 * k, 8, Ink, 0.5f);
  pen.Box(x, y, width, width, 14 * k, Metal(Paint::Diagonal, person.Rarity), {.Line = Ink, .Width = 2});
  pen.Clip(x + 5 * k, y + 5 * k, width - 10 * k, width - 10 * k, 9 * k);
  pen.Push(x + 5 * k, y + 5 * k, 0, k);
  DrawGround(pen, person, 130, 130);
  FigureLook look = LookOf(person);
  look.EmptyHanded = true;
  PutHeadAt(pen, look, PoseNamed("stand"), 63, 78, 0.74f / look.Build.Head);
  pen.Box(0, 92, 130, 40, 0, Down(Fade(Ink, 0), Fade(Ink, 0.85f)));
  pen.Pop();
  pen.Pop();
  if (style.Level > 0) {
    const std::string level = std::to_string(style.Level);
    const Lettering letters{.Weight = 900, .Anchor = 'r', .Line = Ink, .Width = 2 * k};
    const float right = x + width - 11 * k, middle = y + width - 19 * k, size = 23 * k;
    pen.Text(level, right, middle, size, letters);
    pen.Text("Lv.", right - TextWidth(level, size, 900), middle + (size - 15 * k) * 0.36f, 15 * k, letters);
  }
  if (width <= 60) return;  // too small for badges
  if (style.Signs == IconStyle::All) DrawRarity(pen, person.Rarity, x + 8 * k, y + 18 * k, 25 * k);
  if (style.Signs != IconStyle::None)
    DrawAttributeBadge(pen, person.Attribute, x + width - 19 * k, y + 19 * k, 11.5f * k);
}
