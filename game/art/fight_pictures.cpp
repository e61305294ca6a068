#include <algorithm>
#include <cmath>

#include "game/art/card.h"
#include "game/art/family.h"
#include "game/art/widgets.h"

namespace {

constexpr Color White = Rgb(0xFFFFFF), Cream = Rgb(0xFFFDF0), TornEdge = Rgb(0xEAD9B8);

// A round white light, to be tinted and added.
void Glow(const Request& r) { r.To.Glow(r.Size.X / 2, r.Size.Y / 2, r.Size.X / 2, White); }

Point Around(float radius, float angle, float flat = 1) {
  return {radius * std::cos(angle), radius * std::sin(angle) * flat};
}

// ---- Hits

// A star whose rays have different lengths.
std::vector<Point> Rays(int count, float outer, float inner, float turn, Point center) {
  std::vector<Point> points = Star(count, outer, inner, turn);
  for (std::size_t i = 0; i < points.size(); ++i)
    points[i] = points[i] * (i & 1 ? 1 : 0.74f + 0.5f * Share(7, int(i))) + center;
  return points;
}

void HitStar(const Request& r) {
  const Point c{r.Size.X / 2, r.Size.Y / 2};
  r.To.Poly(Rays(11, 150, 52, 0.2f, c + Point{3, 8}), Ink, {.Alpha = 0.45f});
  r.To.Poly(Rays(11, 150, 52, 0.2f, c), Down(Rgb(0xFFE27A), Rgb(0xFFB52E)), {.Line = Rgb(0xE8432F), .Width = 7});
  r.To.Poly(Rays(11, 104, 40, 0.2f, c), Cream);
  r.To.Poly(Rays(9, 58, 26, 0.5f, c), ToneOf(r.Address.Number(2)).Light, {.Alpha = 0.7f});
  r.To.Poly(Rays(9, 36, 16, 0.5f, c), White);
}

void Shard(const Request& r) { r.To.Poly({{1, 5}, {15, 1}, {38, 5}, {15, 9}}, White, {.Line = Ink, .Width = 1}); }

// A scrap of torn paper: white, to be tinted.
void Scrap(const Request& r) {
  const int kind = r.Address.Number(2);
  const float w = 12 + 3 * float(kind & 1), h = 8 + 3 * float(kind >> 1);
  r.To.Push(r.Size.X / 2, r.Size.Y / 2);
  const std::vector<Point> scrap = {{-w, -h}, {w * 0.5f, -h * 1.2f}, {w, h * 0.4f}, {-w * 0.3f, h}};
  r.To.Poly({scrap[0] + Point{2, 4}, scrap[1] + Point{2, 4}, scrap[2] + Point{2, 4}, scrap[3] + Point{2, 4}}, Ink,
            {.Alpha = 0.35f});
  r.To.Poly(scrap, White, {.Line = Ink, .Width = 1.4f});
  r.To.Pop();
}

// A puff of dust, cut from paper.
void Puff(const Request& r) {
  r.To.Push(r.Size.X / 2, r.Size.Y / 2);
  r.To.Oval(2, 4, 40, 26, Ink, {.Alpha = 0.22f});
  r.To.Oval(0, 0, 40, 26, Down(Rgb(0xFFFAF0), Rgb(0xF3DCC0)), {.Alpha = 0.94f});
  r.To.Curve({{-21, 3}, {-6, -9}, {12, -2}}, {}, {.Line = Rgb(0xB09A98), .Width = 2, .Alpha = 0.5f, .Open = true});
  r.To.Pop();
}

// ---- Traces of weapons

struct Crescent {
  Point Center;
  float Radius, From, To, Thick;  // From and To in radians; thin at From, thick at To
  float Flat = 1, Late = 1.5f;    // Flat: height by width; Late: above 1, the thickest place lies nearer to To
};

std::vector<Point> Outline(const Crescent& c) {
  constexpr int steps = 22;
  std::vector<Point> points;
  const auto at = [&](int i) { return c.From + (c.To - c.From) * float(i) / steps; };
  for (int i = 0; i <= steps; ++i) points.push_back(c.Center + Around(c.Radius, at(i), c.Flat));
  for (int i = steps; i >= 0; --i) {
    const float bulge = std::pow(std::max(0.0f, std::sin(Pi * std::pow(float(i) / steps, c.Late))), 1.1f);
    points.push_back(c.Center + Around(c.Radius - c.Thick * bulge, at(i), c.Flat));
  }
  return points;
}

// A crescent in three layers: ink, the attribute's colours, a cream core.
void DrawCrescent(const Request& r, Crescent c) {
  const AttributeTone& tone = ToneOf(r.Address.Number(2));
  const float way = c.To - c.From, from = c.From, radius = c.Radius, thick = c.Thick;
  const auto sheet = [&](float inset, float start, float share, const Paint& fill, float alpha) {
    c.Radius = radius - thick * inset, c.From = from + way * start, c.Thick = thick * share;
    r.To.Poly(Outline(c), fill, {.Alpha = alpha});
  };
  sheet(-0.03f, -0.01f, 1.08f, Ink, 0.5f);
  sheet(0, 0, 1, Across(tone.Deep, tone.Main, tone.Light), 1);
  sheet(0.1f, 0.06f, 0.68f, tone.Light, 1);
  sheet(0.16f, 0.14f, 0.4f, Cream, 1);
}

void Sweep(const Request& r) { DrawCrescent(r, {{r.Size.X / 2, 52}, 250, 3.5f, 0.02f, 96, 0.34f, 1.1f}); }
void Rise(const Request& r) { DrawCrescent(r, {{r.Size.X / 2, r.Size.Y / 2}, 236, 2.5f, -1.05f, 92, 0.95f}); }
void Fall(const Request& r) { DrawCrescent(r, {{r.Size.X / 2, r.Size.Y / 2}, 236, -2.6f, 0.9f, 104, 0.95f, 1.3f}); }
// The wind of a fan: two thin crescents.
void Gust(const Request& r) {
  DrawCrescent(r, {{r.Size.X / 2 - 40, r.Size.Y / 2}, 150, -1.5f, 1.2f, 44, 1, 1.2f});
  DrawCrescent(r, {{r.Size.X / 2 + 30, r.Size.Y / 2}, 190, -1.2f, 1.3f, 52, 0.9f, 1.2f});
}

// A straight cut that fades at both ends.
void CutLine(const Request& r) {
  const AttributeTone& tone = ToneOf(r.Address.Number(2));
  const Point c{r.Size.X / 2, r.Size.Y / 2};
  const auto line = [&](float width, float length, Color color, float alpha) {
    const float l = c.X * length;
    r.To.Poly({{c.X - l, c.Y}, {c.X, c.Y - width}, {c.X + l, c.Y}, {c.X, c.Y + width}}, color, {.Alpha = alpha});
  };
  line(36, 1, Ink, 0.45f);
  line(24, 0.97f, tone.Main, 1);
  line(16, 0.93f, tone.Light, 1);
  line(8, 0.9f, Cream, 1);
}

// The air pushed by a bare fist.
void Jab(const Request& r) {
  const AttributeTone& tone = ToneOf(r.Address.Number(2));
  const float w = r.Size.X, c = r.Size.Y / 2;
  for (const auto& [y, from, thick] :
       Rows<3>{{-46, 0.3f, 9}, {-22, 0.06f, 15}, {4, 0, 20}, {30, 0.1f, 14}, {50, 0.36f, 8}}) {
    const float x = w * from, middle = w * 0.72f, at = c + y, end = c + y * 0.45f;
    r.To.Poly({{x, at}, {middle, end - thick}, {w, end}, {middle, end + thick}}, Ink, {.Alpha = 0.4f});
    r.To.Poly({{x + 8, at}, {middle, end - thick * 0.8f}, {w - 6, end}, {middle, end + thick * 0.8f}},
              Across(tone.Main, tone.Light));
    r.To.Poly({{x + 40, at}, {middle, end - thick * 0.4f}, {w - 14, end}, {middle, end + thick * 0.4f}}, Cream);
  }
}

// ---- Torn paper

struct Streaks {
  Point To;  // the point that they aim at
  int Count;
  float Free, Far, Width, Flat = 0.66f;  // Free: how far from it they end; Far: where they begin
  int Seed = 3;
};
void DrawStreaks(Pen& pen, const Streaks& s, std::initializer_list<Color> colors, float alpha) {
  for (int i = 0; i < s.Count; ++i) {
    const float a = (float(i) + 0.9f * Share(s.Seed, i)) * 2 * Pi / float(s.Count),
                w = s.Width * (0.35f + 1.3f * Share(s.Seed, 100 + i)),
                free = s.Free * (0.85f + 1.1f * Share(s.Seed, 200 + i));
    pen.Poly({s.To + Around(free, a, s.Flat), s.To + Around(s.Far, a - w, s.Flat), s.To + Around(s.Far, a + w, s.Flat)},
             colors.begin()[std::size_t(i) % colors.size()], {.Alpha = alpha});
  }
}

void SpeedLines(const Request& r) {
  const Point c{r.Size.X / 2, r.Size.Y / 2};
  DrawStreaks(r.To, {c, 34, 330, 1200, 0.016f, 0.7f, 21}, {Ink}, 0.36f);
  DrawStreaks(r.To, {c, 30, 350, 1200, 0.008f, 0.7f, 8}, {Rgb(0xFFFDF4), ToneOf(r.Address.Number(2)).Light}, 0.8f);
}

std::vector<Point> Ragged(int seed, Point c, float rx, float ry, int teeth, float deep) {
  std::vector<Point> points;
  for (int i = 0; i < teeth * 2; ++i) {
    const float a = (float(i) + 0.5f * (Share(seed, i) - 0.5f)) * Pi / float(teeth);
    const float q = i & 1 ? 1 - deep * (0.6f + 0.8f * Share(seed, 50 + i)) : 1 - 0.2f * Share(seed, 90 + i);
    points.push_back(c + Point{rx * q * std::cos(a), ry * q * std::sin(a)});
  }
  return points;
}

// Flaps of paper around a hole, curled towards the viewer.
void Flaps(Pen& pen, const std::vector<Point>& hole, int seed) {
  for (std::size_t i = 0; i < hole.size(); i += 2) {
    const Point v = hole[i], u = hole[(i + 1) % hole.size()], w = hole[(i + hole.size() - 1) % hole.size()];
    const float t = 0.34f + 0.3f * Share(seed, 400 + int(i)), k = 0.45f + 0.5f * Share(seed, 500 + int(i));
    const Point f = v + (u - v) * t, g = v + (w - v) * t, middle = (f + g) * 0.5f, tip = middle + (middle - v) * k;
    pen.Poly({f, g, tip + Point{4, 9}}, Ink, {.Alpha = 0.4f});
    pen.Poly({f, g, tip}, Down(Rgb(0xFFFDF4), Rgb(0xD9C49C)), {.Line = Ink, .Width = 2.2f});
  }
}

// A hole torn into the backdrop. Behind it, the background of the attacker's attribute is visible.
void Tear(const Request& r) {
  const AttributeTone& tone = ToneOf(r.Address.Number(2));
  const int seed = 5 + 9 * r.Address.Number(3);
  const Point c{r.Size.X / 2, r.Size.Y / 2};
  const float rx = c.X * 0.8f, ry = c.Y * 0.76f;
  const std::vector<Point> hole = Ragged(seed, c, rx, ry, 15, 0.34f);
  const auto grown = [&](float k, float more) {
    std::vector<Point> points;
    for (std::size_t i = 0; i < hole.size(); ++i)
      points.push_back(c + (hole[i] - c) * (k + more * Share(seed, 200 + int(i))));
    return points;
  };
  r.To.Push(8, 14);
  r.To.Poly(grown(1.06f, 0.12f), Ink, {.Alpha = 0.42f});
  r.To.Pop();
  r.To.Poly(grown(1.05f, 0.11f), Down(Rgb(0xFFFDF4), TornEdge), {.Line = Ink, .Width = 3});
  r.To.To.Clip(hole);
  r.To.Box(0, 0, r.Size.X, r.Size.Y, 0, Down(tone.Ground, tone.Deep, tone.Deep));
  DrawStreaks(r.To, {c, 30, 30, rx * 1.6f, 0.05f, 1, seed}, {tone.Main}, 0.8f);
  DrawStreaks(r.To, {c, 22, 60, rx * 1.6f, 0.025f, 1, seed + 9}, {tone.Light}, 0.4f);
  r.To.Glow(c.X, c.Y, rx * 0.62f, tone.Light, 0.75f, ry * 0.62f);
  r.To.Poly(hole, {}, {.Line = Ink, .Width = 20, .Alpha = 0.3f});
  r.To.Pop();
  Flaps(r.To, hole, seed);
}

// The cut through the whole picture after a last blow.
void Rift(const Request& r) {
  const AttributeTone& tone = ToneOf(r.Address.Number(2));
  const float w = r.Size.X, c = r.Size.Y / 2, open = c - 22;
  const auto edges = [&](float out, int salt) {
    std::vector<Point> points;
    for (int i = 0; i <= 26; ++i) points.push_back({w * float(i) / 26, c - open - out * (0.5f + Share(salt, i))});
    for (int i = 26; i >= 0; --i) points.push_back({w * float(i) / 26, c + open + out * (0.5f + Share(salt + 1, i))});
    return points;
  };
  r.To.Poly(edges(16, 3), Down(Rgb(0xFFFDF4), Rgb(0xE6D3AC)), {.Line = Ink, .Width = 3});
  const std::vector<Point> hole = edges(-14, 3);
  r.To.To.Clip(hole);
  r.To.Box(0, 0, w, r.Size.Y, 0, Across(tone.Deep, tone.Main, tone.Main, tone.Deep));
  for (int i = 0; i < 60; ++i) {
    const float y = r.Size.Y * Share(5, i), x = w * (Share(6, i) * 1.2f - 0.3f), l = 260 + 700 * Share(7, i),
                t = 1 + 7 * Share(8, i);
    r.To.Poly({{x, y}, {x + l, y - t}, {x + l * 1.05f, y}, {x + l, y + t * 0.4f}}, i % 3 ? tone.Light : White,
              {.Alpha = 0.2f + 0.5f * Share(9, i)});
  }
  r.To.Glow(w / 2, c, 640, White, 0.7f, 110);
  r.To.Poly(hole, {}, {.Line = Ink, .Width = 16, .Alpha = 0.3f});
  r.To.Pop();
}

// ---- Guard and burst

// Two of the eight facets of a guard. The others are their mirror images. The centre of the guard is at the lower left.
void Facet(const Request& r) {
  const AttributeTone& tone = ToneOf(r.Address.Number(2));
  const bool second = r.Address.Number(3) == 1;
  const Point o{6, r.Size.Y - 6}, top = o + Point{0, -168}, side = o + Point{104, 0}, between = o + Point{74, -119};
  const std::vector<Point> fold = second ? std::vector{o, between, side} : std::vector{o, top, between};
  r.To.Poly(fold, second ? Slanting(White, tone.Light) : Down(tone.Light, tone.Main),
            {.Line = Rgb(0xFFFDF4), .Width = 5, .Alpha = 0.94f});
  r.To.Poly(fold, {}, {.Line = Ink, .Width = 1.6f});
}

// One sheet of a cut-paper flame, round at its foot.
void DrawFlame(Pen& pen, Point foot, Point size, int tongues, const Paint& paint, int seed, float lean,
               const Stroke& stroke = {}) {
  const auto [x, y] = foot;
  const auto [w, h] = size;
  ::Outline points = {{x, y}, {x - w * 0.3f, y - h * 0.03f}};
  const float step = w / float(tongues);
  for (int i = 0; i < tongues; ++i) {
    const float t = (float(i) + 0.5f) / float(tongues),
                high = h * std::pow(std::sin(Pi * t), 0.55f) * (0.74f + 0.42f * Share(seed, i));
    const float out = (t - 0.5f) * w * 0.17f, at = x + w * (t - 0.5f), wide = step * 0.74f,
                side = t < 0.5f ? -1.0f : 1.0f;
    const auto knot = [&](float dx, float f) -> Knot { return {at + dx + out * f + lean * f * f, y - high * f}; };
    if (i == 0) points.push_back(knot(-wide * 0.8f, 0.26f));
    points.push_back(knot(-wide * 0.84f - side * step * 0.1f, 0.46f));
    points.push_back(knot(-wide * 0.34f - side * step * 0.2f, 0.72f));
    points.push_back({at + side * step * 0.5f + out * 1.1f + lean, y - high, true});
    points.push_back(knot(wide * 0.4f - side * step * 0.06f, 0.7f));
    points.push_back(knot(wide * 0.84f - side * step * 0.12f, 0.44f));
    if (i == tongues - 1) continue;
    const float share = float(i + 1) / float(tongues);
    points.push_back(
        {x + w * (share - 0.5f) + out * 0.3f, y - h * 0.34f * std::pow(std::sin(Pi * share), 0.6f) - 4, true});
  }
  points.push_back({x + w * 0.3f, y - h * 0.03f});
  pen.Curve(points, paint, stroke);
}

// The four sheets of a flame, which sway separately. 0 is the largest, behind the others.
void Flame(const Request& r) {
  const AttributeTone& tone = ToneOf(r.Address.Number(2));
  const int sheet = std::clamp(r.Address.Number(3), 0, 3);
  const Color colors[] = {tone.Deep, tone.Main, tone.Light, Cream};
  constexpr Point sizes[] = {{410, 470}, {350, 420}, {282, 362}, {204, 292}};
  constexpr float leans[] = {-30, 22, -14, 10};
  DrawFlame(r.To, {r.Size.X / 2, r.Size.Y - 8}, sizes[sheet], 7 - sheet, colors[sheet], 11 + sheet, leans[sheet],
            sheet == 0 ? Stroke{.Line = Ink, .Width = 2.4f} : Stroke{});
}

// A shock wave on the floor: white, to be tinted.
void FloorRing(const Request& r) {
  const Point c{r.Size.X / 2, r.Size.Y / 2};
  r.To.Oval(c.X, c.Y, c.X - 14, c.Y - 14, {}, {.Line = Ink, .Width = 16, .Alpha = 0.35f});
  r.To.Oval(c.X, c.Y, c.X - 14, c.Y - 14, {}, {.Line = White, .Width = 10, .Alpha = 0.9f});
}

void GroundShadow(const Request& r) {
  r.To.Oval(r.Size.X / 2, r.Size.Y / 2, r.Size.X / 2, r.Size.Y / 2, Ink, {.Alpha = 0.45f});
}
void Sparkle(const Request& r) { DrawSparkle(r.To, r.Size.X / 2, r.Size.Y / 2, r.Size.X / 2); }

// ---- Silhouettes and words

// shade/APPEARANCE/POSE: the white silhouette of a character in this pose, to be tinted. Its feet are at (320, 440).
void Shade(const Request& r) {
  const FigureLook look = LookOf(r.Who);
  r.To.Margin = {White, 8};
  r.To.Push(320, 440);
  for (const DollPiece& piece : PiecesOf(look, PoseNamed(r.Address.At(2)))) {
    r.To.To.Push(piece.At);
    DrawPart(r.To, look, piece.Part, DollWind);
    r.To.Pop();
  }
  r.To.Pop();
  r.To.Margin.reset();
}

// letter/COLOURS/back/LETTER and letter/COLOURS/face/LETTER: one letter cut from paper, 120 high. All backs of a word
// are drawn below all its faces. Digits have no cream margin.
void PaperLetter(const Request& r) {
  constexpr float size = 120;
  const std::string_view colors = r.Address.At(1), letter = r.Address.Whole.substr(r.Address.Whole.rfind('/') + 1);
  const bool isNumber = colors.starts_with("number");
  const int attribute = r.Address.Number(1);
  const Point c{r.Size.X / 2, r.Size.Y / 2};
  const auto write = [&](const Paint& fill, const Paint& line, float width, float drop) {
    r.To.Text(letter, c.X, c.Y + drop, size,
              {.Weight = 900, .Anchor = 'c', .Fill = fill, .Line = line, .Width = width});
  };
  if (r.Address.At(2) == "back") {
    write(Ink, Ink, size * (isNumber ? 0.12f : 0.14f), size * (isNumber ? 0.09f : 0.07f));
    return isNumber ? write(Ink, Ink, size * 0.12f, 0) : write(Paper, Paper, size * 0.12f, 0);
  }
  const Paint fill = colors == "numberblue"                     ? Down(White, Rgb(0xA9F1FF))
                     : colors == "red" || colors == "numberred" ? Down(White, Rgb(0xFFB08A), Rgb(0xEE4A34))
                     : colors == "grey"                         ? Down(White, Rgb(0xB8BCD8), Rgb(0x6A6E9A))
                     : attribute >= 10 ? Down(White, ToneOf(attribute).Light, ToneOf(attribute).Main)
                     : isNumber        ? Down(White, Rgb(0xFFE27A), Rgb(0xFF9A3C))
                                       : Down(Rgb(0xFFFBE0), Rgb(0xFFD34D), Rgb(0xF58A1F));
  isNumber ? write(fill, {}, 0, 0) : write(fill, Ink, size * 0.062f, 0);
}

// Most of these names are followed by the number of an attribute. Tear: then a shape from 0 to 2. Facet: 0 or 1. Flame:
// 0 to 3.
constexpr Family Families[] = {
    {"effect/glow", "", {{256, 256}}, Glow},
    Fixed({"effect/star/", "", {{400, 400}}, HitStar}),
    Fixed({"effect/shard", "", {{40, 10}}, Shard}),
    Fixed({"effect/scrap/", "", {{44, 36}}, Scrap}),
    Fixed({"effect/puff", "", {{90, 64}}, Puff}),
    Fixed({"effect/sweep/", "", {{540, 160}}, Sweep}),
    Fixed({"effect/rise/", "", {{500, 500}}, Rise}),
    Fixed({"effect/fall/", "", {{500, 500}}, Fall}),
    Fixed({"effect/gust/", "", {{460, 420}}, Gust}),
    Fixed({"effect/cut/", "", {{1200, 80}}, CutLine}),
    Fixed({"effect/jab/", "", {{260, 160}}, Jab}),
    Fixed({"effect/speed/", "", {{1600, 1000}}, SpeedLines}),
    Fixed({"effect/tear/", "", {{900, 620}}, Tear}),
    Fixed({"effect/rift/", "", {{1600, 260}}, Rift}),
    Fixed({"effect/facet/", "", {{116, 180}}, Facet}),
    Fixed({"effect/flame/", "", {{520, 560}}, Flame}),
    Fixed({"effect/ring", "", {{600, 120}}, FloorRing}),
    {"effect/shadow", "", {{184, 28}}, GroundShadow},
    {"effect/sparkle", "", {{40, 40}}, Sparkle},
    Fixed(Worn(1, {"shade/", "", {{640, 520}}, Shade})),
    Fixed({"letter/", "", {{168, 168}}, PaperLetter}),
};

}  // namespace

std::span<const Family> FightPictures() { return Families; }
