// Pictures of the team screens: banners behind the members, their plates, and the stage.
#include "game/art/card.h"
#include "game/art/family.h"
#include "game/art/scene.h"
#include "game/art/widgets.h"

using namespace Colors;

namespace {

constexpr Color White = Rgb(0xFFFFFF);
constexpr float W = 234;  // width of a member

// A banner. It hangs from a metal rod, 3 units below the picture's upper edge.
void Cloth(const Request& r, const AttributeTone& tone, const Paint& metal) {
  r.To.Soft(10, 20, W - 20, 290, 10, 22, Ink, 0.6f);
  r.To.To.Clip({{8, 10}, {W - 8, 10}, {W - 8, 324}, {W / 2, 306}, {8, 324}});
  r.To.Push(8, 10);
  r.To.Box(0, 0, W - 16, 320, 0, Down(Mix(tone.Deep, tone.Ground, 0.4f), tone.Deep, tone.Main));
  DrawPattern(r.To, tone.Attribute, W - 16, 320, r.Who.Id, 1.1f);
  if (r.Who.Id > 0) {
    r.To.Push(W / 2 - 8, 128, float(Pick(r.Who.Id, 22, 60)));
    Crest(r.To, r.Who.Id, RarityIn(r.Address) >= 300 ? Rgb(0xFFF3C4) : tone.Light, true, {.Alpha = 0.5f});
    r.To.Pop();
  }
  r.To.Box(5, 0, W - 26, 340, 0, {}, {.Line = metal, .Width = 2.5f, .Alpha = 0.9f});
  r.To.Pop();
  r.To.Pop();
  r.To.Box(-2, 3, W + 4, 13, 6, metal, {.Line = Ink, .Width = 2});
}

void Banner(const Request& r) { Cloth(r, ToneOf(r.Who.Attribute), Metal(Paint::Right, RarityIn(r.Address))); }

void BareBanner(const Request& r) { Cloth(r, ToneOf(60), Metal(Paint::Right, 100)); }

// The plate with a member's facts, under a head in the attribute's colours.
void Plate(const Request& r) {
  const AttributeTone& tone = ToneOf(r.Address.LastNumber());
  r.To.Soft(3, 8, W - 6, 204, 16, 14, Ink, 0.6f);
  r.To.Box(0, 0, W, 208, 16, Down(Paper0, Paper1), {.Line = Ink, .Width = 2.5f});
  r.To.Clip(2, 2, W - 4, 40, 14);
  r.To.Box(0, 0, W, 50, 0, Across(tone.Deep, tone.Main));
  r.To.Pop();
  r.To.Box(2, 28, W - 4, 12, 0, Across(tone.Deep, tone.Main));
}

void Value(const Request& r) {
  constexpr Color colors[] = {Rgb(0x22A860), Rgb(0xEE4A34), Rgb(0x2C8FE0)};
  r.To.Box(0, 0, 69, 44, 9, White, {.Line = Paper2, .Width = 1.5f});
  r.To.Box(0, 40, 69, 4, 2, colors[r.Address.LastNumber() % 3]);
}

void Floor(const Request& r) {
  const float w = r.Size.X, h = r.Size.Y;
  DrawBoards(r.To, {0, 3, w, h - 3}, 22);
  r.To.Box(0, 3, w, h, 0, Down(Fade(Night0, 0), Fade(Night0, 0.75f)));
}

void Lamps(const Request& r) {
  DrawLanterns(r.To, {-20, 14}, {667, 6}, 9, 12, 0.62f);
  DrawLanterns(r.To, {667, 6}, {1354, 14}, 9, 12, 0.62f);
}

void Bar(const Request& r) {
  r.To.Box(0, 0, r.Size.X, 62, 0, Down(Fade(Night1, 0.95f), Fade(Night0, 0.82f)));
  r.To.Box(0, 61, r.Size.X, 2, 0, Rgb(0x8FA6E8), {.Alpha = 0.4f});
}

void Power(const Request& r) {
  r.To.Poly({{22, 0}, {366, 0}, {366, 62}, {0, 62}}, Across(Rgb(0x8C1626), Rgb(0xE0402F)));
}

void Number(const Request& r) {
  r.To.Oval(r.Size.X / 2, r.Size.Y / 2, 19, 19, Night0, {.Line = Rgb(0xFFE9A0), .Width = 2.5f});
}

// The badge with a member's place in the battle order.
void Turn(const Request& r) {
  r.To.Oval(32, 32, 29, 29, Down(Rgb(0xFFF0A8), Gold), {.Line = Ink, .Width = 3});
  r.To.Oval(32, 32, 24, 24, {}, {.Line = White, .Width = 2, .Alpha = 0.8f});
}

void Up(const Request& r) { r.To.Poly({{1, 17}, {10, 1}, {19, 17}}, Red); }

void Dot(const Request& r) { r.To.Oval(5, 5, 5, 5, r.Address.LastNumber() == 1 ? Red : Rgb(0x2C8FE0)); }

// A slot for a linked card: free, or still locked.
void Place(const Request& r) {
  const bool isLocked = r.Address.Has("locked");
  r.To.Box(0, 0, r.Size.X, r.Size.Y, 10, isLocked ? Night0 : Paper0, {.Alpha = isLocked ? 0.82f : 0.95f});
  r.To.Box(0, 0, r.Size.X, r.Size.Y, 10, {}, {.Line = isLocked ? Rgb(0x8FA6E8) : Gold, .Width = 2.5f});
}

void Chain(const Request& r) {
  r.To.Push(13, 13, -45);
  for (const float x : Numbers{-6, 6}) {
    r.To.Box(x - 7, -4, 14, 8, 4, {}, {.Line = Ink, .Width = 6});
    r.To.Box(x - 7, -4, 14, 8, 4, {}, {.Line = White, .Width = 2.5f});
  }
  r.To.Pop();
}

constexpr PictureFacts BannerFacts{{W, 324}, 24};

constexpr Family Families[] = {
    Worn(2, Fixed({"deck/banner/", "", BannerFacts, Banner})),
    Fixed({"deck/free", "", BannerFacts, BareBanner}),
    Fixed({"deck/plate/", "", {{W, 208}, 20}, Plate}),
    Fixed({"deck/value/", "", {{69, 44}, 2}, Value}),
    {"deck/floor", "", {{1334, 325}}, Floor},
    Fixed({"deck/lamps", "", {{1334, 60}, 40}, Lamps}),
    {"deck/bar", "", {{1334, 63}}, Bar},
    Fixed({"deck/power", "", {{366, 62}}, Power}),
    Fixed({"deck/number", "", {{42, 42}, 2}, Number}),
    Fixed({"deck/turn", "", {{64, 64}, 2}, Turn}),
    Fixed({"deck/up", "", {{20, 18}}, Up}),
    Fixed({"deck/dot/", "", {{10, 10}}, Dot}),
    {"deck/place", "", {{56, 56}, 2}, Place},
    Fixed({"deck/chain", "", {{26, 26}, 6}, Chain}),
};

}  // namespace

std::span<const Family> DeckPictures() { return Families; }
