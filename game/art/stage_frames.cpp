#include <cmath>

#include "engine/base/format.h"
#include "game/art/cut_paper.h"

namespace {

constexpr Color White = Rgb(0xFFFFFF), Gold = Rgb(0xFFC23A);

void Streaks(Pen& pen, Point to, int count, float free, const Paint& paint, float alpha, int seed) {
  for (int i = 0; i < count; ++i) {
    const float angle = (float(i) + 0.9f * Share(seed, i)) * 2 * Pi / float(count),
                half = 0.03f * (0.35f + 1.3f * Share(seed, 100 + i)),
                from = free * (0.85f + 1.1f * Share(seed, 200 + i));
    const auto at = [&](float turn, float radius) {
      return to + Point{radius * std::cos(turn), radius * std::sin(turn)};
    };
    pen.Poly({at(angle, from), at(angle - half, 1700), at(angle + half, 1700)}, paint, {.Alpha = alpha});
  }
}

// stage/call/ATTRIBUTE: the background of a face that appears from the dark.
void Call(const Request& r) {
  const AttributeTone& tone = ToneOf(r.Address.Number(2));
  r.To.Box(0, 0, r.Size.X, r.Size.Y, 0, Down(Rgb(0x050818), tone.Ground, tone.Deep));
  Streaks(r.To, {430, 340}, 34, 260, tone.Main, 0.4f, 5);
  r.To.Glow(430, 330, 560, tone.Main, 0.9f);
}

void CallCrest(const Request& r) {
  r.To.Push(r.Size.X / 2, r.Size.Y / 2, 0, r.Size.X / 240);
  Crest(r.To, r.Who.Id, White, true);
  r.To.Pop();
}

// stage/portrait/FACE/APPEARANCE: head and shoulders, three times as large as on the stage.
void Portrait(const Request& r) {
  FigureLook look = LookOf(r.Who);
  look.EmptyHanded = true;
  look.Masked = false;
  TakeFace(look, r.Address.At(2));
  Pose pose = PoseNamed("iai");
  pose.Torso = 8, pose.Head = -10, pose.NearArm = 66, pose.NearHand = -100, pose.FarArm = -132, pose.FarHand = -70,
  pose.Wind = 30;
  r.To.Push(430, 410 + HeadHeight(look, pose) * 3, 0, 3);
  DrawFigure(r.To, look, pose, 4);
  r.To.Pop();
}

// The torn band of paper behind a character who uses a skill. BandSlope: how much higher its right end is. BandEnd:
// room for the torn ends, which are visible only while the band moves in and out.
constexpr float BandWidth = 1480, BandHeight = 290, BandSlope = 54, BandEnd = 28;
std::vector<Point> TornBand(float grown, float rough) {
  std::vector<Point> edge;
  constexpr int teeth = 17, ends = 8;
  const auto depth = [&](int i, int salt) { return grown + rough * float(i & 1) * (6 + 6 * Share(i, salt)); };
  const auto tooth = [&](int i, float way) {
    const float share = float(i) / (teeth - 1);
    const float y = way < 0 ? 66 - BandSlope * share : BandHeight - 12 - BandSlope * share;
    edge.push_back({std::lerp(BandEnd, BandWidth - BandEnd, share), y + way * depth(i, int(way) + 3)});
  };
  const auto end = [&](int i, float way) {
    const float top = way < 0 ? 66 : 66 - BandSlope;
    edge.push_back({way < 0 ? BandEnd - depth(i, 7) : BandWidth - BandEnd + depth(i, 8),
                    std::lerp(top, top + BandHeight - 78, float(i) / ends)});
  };
  for (int i = 0; i < teeth; ++i) tooth(i, -1);
  for (int i = 1; i < ends; ++i) end(i, 1);
  for (int i = teeth; i-- > 0;) tooth(i, 1);
  for (int i = ends; --i > 0;) end(i, -1);
  return edge;
}

void Band(const Request& r) {
  const AttributeTone& tone = ToneOf(r.Address.Number(2));
  r.To.Push(0, 12);
  r.To.Poly(TornBand(11, 1.2f), Ink, {.Alpha = 0.5f});
  r.To.Pop();
  r.To.Poly(TornBand(10, 1.2f), Down(Paper, Rgb(0xE6D3AC)), {.Line = Ink, .Width = 3});
  r.To.To.Clip(TornBand(0, 0.9f));
  r.To.Box(0, 0, r.Size.X, r.Size.Y, 0, Across(tone.Deep, tone.Main, tone.Deep, tone.Ground));
  for (int i = 0; i < 34; ++i) {
    const float y = 300 * Share(5, i), x = 1500 * Share(6, i) - 200, l = 240 + 620 * Share(7, i),
                t = 1.5f + 7 * Share(8, i);
    r.To.Poly(
        {{x, y}, {x + l, y - l * 0.037f - t}, {x + l * 1.06f, y - l * 0.037f}, {x + l, y - l * 0.037f + t * 0.4f}},
        i % 3 ? tone.Light : White, {.Alpha = 0.16f + 0.36f * Share(9, i)});
  }
  r.To.Glow(390, 170, 400, tone.Light, 0.8f);
  r.To.Pop();
}

// stage/bust/APPEARANCE: reaches over the band's upper edge, and is cut off at its lower edge.
void Bust(const Request& r) {
  FigureLook look = LookOf(r.Who);
  look.EmptyHanded = true;
  look.Masked = false;
  TakeFace(look, "glad");
  Pose pose = PoseNamed("hero");
  pose.Torso = 4, pose.Head = -7, pose.NearArm = 60, pose.NearHand = -100, pose.FarArm = -136, pose.FarHand = -60,
  pose.Wind = 34;
  r.To.To.Clip({{0, 0}, {r.Size.X, 0}, {r.Size.X, r.Size.Y - BandSlope * r.Size.X / BandWidth}, {0, r.Size.Y}});
  r.To.Push(r.Size.X * 0.47f, r.Size.Y * 0.56f + HeadHeight(look, pose) * 2, 0, 2);
  DrawFigure(r.To, look, pose, 4);
  r.To.Pop();
  r.To.Pop();
}

void Strip(const Request& r) {
  r.To.Poly({{56, 0}, {358, 0}, {314, r.Size.Y}, {12, r.Size.Y}}, Ink, {.Alpha = 0.55f});
  r.To.Poly({{64, -8}, {354, -8}, {310, r.Size.Y + 8}, {20, r.Size.Y + 8}}, Down(Rgb(0xFFFDF6), Rgb(0xF6EDDA)),
            {.Line = Gold, .Width = 6});
}

// stage/slip/KIND/WORDS: vertical text on a strip. Kinds: paper, red, night.
constexpr float SlipSize = 30;
std::string_view SlipText(const Words& address) { return address.At(3); }

Point SlipBox(const Words& address) {
  return {SlipSize * 2, float(LettersOf(SlipText(address)).size()) * SlipSize * 1.08f + SlipSize * 1.3f};
}

void Slip(const Request& r) {
  const std::string_view kind = r.Address.At(2);
  const bool red = kind == "red", night = kind == "night";
  const Color ink = red ? White : night ? Rgb(0xC9CFE4) : Rgb(0x3A1F3A);
  const Paint paper = red     ? Down(Rgb(0xFF9A6A), Rgb(0xE8322A))
                      : night ? Down(Rgb(0x1C1C30), Rgb(0x0C0C18))
                              : Down(Rgb(0xFFFDF6), Rgb(0xF0E0C0));
  const float k = r.Size.X / (SlipSize * 2), w = SlipSize * 1.7f, h = r.Size.Y / k - SlipSize * 0.4f;
  r.To.Push(SlipSize * k, r.Size.Y / 2, 0, k);
  r.To.Box(-w / 2 + 4, -h / 2 + 7, w, h, 4, Ink, {.Alpha = 0.4f});
  r.To.Box(-w / 2, -h / 2, w, h, 4, paper, {.Line = Ink, .Width = 2.5f});
  r.To.Box(-w / 2 + 5, -h / 2 + 5, w - 10, h - 10, 2, {},
           {.Line = red     ? Rgb(0xFFE9A0)
                    : night ? Rgb(0x4A556F)
                            : Rgb(0xE8432F),
            .Width = 1.6f,
            .Alpha = 0.7f});
  float y = -h / 2 + SlipSize * 0.98f;
  for (const std::string_view letter : LettersOf(SlipText(r.Address))) {
    const bool lies = letter == "ー" || letter == "…", stop = letter == "。" || letter == "、";
    const float aside = stop ? SlipSize * 0.32f : 0;
    r.To.Push(aside, y - (stop ? SlipSize * 0.3f : 0), lies ? 90 : 0);
    r.To.Text(letter, 0, 0, SlipSize, {.Weight = 900, .Anchor = 'c', .Fill = ink});
    r.To.Pop();
    y += SlipSize * 1.08f;
  }
  r.To.Pop();
}

// stage/ground/NAME: a flat sheet in front of everything behind the dolls.
struct Ground {
  std::string_view Name;
  Color Top, Bottom, Rays;
  bool HasStars = false;
};
constexpr Ground Grounds[] = {{"night", Rgb(0x080A24), Rgb(0x24357F), Rgb(0x3F5CC0)},
                              {"gold", Rgb(0xFFF3B8), Rgb(0xF0A030), Rgb(0xFFFBE0)},
                              {"green", Rgb(0xB7F5C8), Rgb(0x0A6457), Rgb(0xE8FFF0)},
                              {"fire", Rgb(0xFF8A3C), Rgb(0x8C1626), Rgb(0xFFE27A)},
                              {"cream", Rgb(0xFFFDF4), Rgb(0xF0DDB8), Rgb(0xFFFFFF)},
                              {"stars", Rgb(0x060820), Rgb(0x24357F), Rgb(0x16204D), true},
                              {"blueprint", Rgb(0x24459E), Rgb(0x16306E), Rgb(0x3F66C0)},
                              {"bath", Rgb(0xC8ECFF), Rgb(0xF4E0EC), Rgb(0xFFFFFF)}};

// Rows of lamps that have gone out, each with a thread of smoke.
void DarkLamps(Pen& pen, float width) {
  for (int row = 0; row < 4; ++row)
    for (int i = 0; i < 15; ++i) {
      const float k = 0.62f + 0.2f * float(row), at = float(i);
      pen.Push((at + 0.5f + 0.5f * float(row & 1)) * 96 * width / 1334 - 40,
               30 + 104 * float(row) + 14 * std::sin(at * 0.9f + float(row)), 0, k);
      pen.Oval(0, 24, 18, 18, Down(Rgb(0x2C2C44), Rgb(0x12121F)), {.Line = Ink, .Width = 2});
      for (const float y : Numbers{3, 39}) pen.Box(-8, y, 16, 5, 2, Rgb(0x0A0A14));
      pen.Curve({{0, 2}, {7 * std::sin(at), -16}, {-8 * std::cos(at * 2), -36}, {6 * std::sin(at * 3), -58}}, {},
                {.Line = Rgb(0x8F95B4), .Width = 1.8f, .Alpha = 0.42f, .Open = true});
      pen.Pop();
    }
}

void FlatSheet(const Request& r) {
  const std::string_view name = r.Address.At(2);
  if (name == "lamps") {
    r.To.Box(0, 0, r.Size.X, r.Size.Y, 0, Rgb(0x04040C));
    r.To.Glow(r.Size.X / 2 + 23, r.Size.Y * 0.6f, 560, Rgb(0xFF8A3C), 0.34f);
    return DarkLamps(r.To, r.Size.X);
  }
  const float w = r.Size.X, h = r.Size.Y;
  for (const Ground& ground : Grounds) {
    if (ground.Name != name) continue;
    r.To.Box(0, 0, w, h, 0, Down(ground.Top, ground.Bottom));
    if (name == "blueprint") {
      for (float x = 20; x < w; x += 44) r.To.Box(x, 0, 1.5f, h, 0, ground.Rays);
      for (float y = 20; y < h; y += 44) r.To.Box(0, y, w, 1.5f, 0, ground.Rays);
    } else if (ground.HasStars) {
      for (int i = 0; i < 150; ++i)
        r.To.Oval(w * Share(i, 1), h * Share(i, 2), 1 + 2.4f * Share(i, 3), 1 + 2.4f * Share(i, 3), White,
                  {.Alpha = 0.4f + 0.6f * Share(i, 4)});
    } else {
      Streaks(r.To, {w / 2, h * 0.46f}, 40, 300, ground.Rays, 0.35f, 4);
    }
    if (name != "bath") return;
    r.To.Poly({{w * 0.2f, h * 0.66f}, {w * 0.5f, h * 0.16f}, {w * 0.8f, h * 0.66f}},
              Down(White, Rgb(0x6A9AE0), Rgb(0x3F66C0)), {.Line = Ink, .Width = 4});
    r.To.Box(0, h * 0.64f, w, h * 0.4f, 0, Down(Rgb(0x9FD4FF), Rgb(0xE8F6FF)), {.Line = Ink, .Width = 3});
  }
}

constexpr Family Families[] = {
    {"stage/call/", "", {{1334, 750}}, Call},
    Worn(2, {"stage/crest/", "", {{760, 760}}, CallCrest}),
    Fixed(Worn(3, {"stage/portrait/", "", {{900, 750}}, Portrait})),
    Fixed({"stage/strip", "", {{370, 750}}, Strip}),
    Fixed({"stage/band/", "", {{BandWidth, 320}}, Band}),
    Fixed(Worn(2, {"stage/bust/", "", {{620, 360}}, Bust})),
    {"stage/slip/", "", {}, Slip, SlipBox},
    {"stage/ground/", "", {{1334, 750}}, FlatSheet},
};

}  // namespace

std::span<const Family> StageFrames() { return Families; }
