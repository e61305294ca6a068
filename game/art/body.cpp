#include <algorithm>
#include <cmath>
#include <tuple>

#include "game/art/puppet.h"

namespace {

// A limb of this length. It hangs down from the origin, thick above and thin below.
Outline Limb(float length, float above, float below, float breadth = 1) {
  return Map({{-above, -4},
              {-(above + below) / 2, length * 0.5f},
              {-below, length},
              {0, length + below * 0.7f},
              {below, length},
              {(above + below) / 2, length * 0.5f},
              {above, -4},
              {0, -above * 0.8f}},
             [&](const Knot& v) -> Knot { return {v.X * breadth, v.Y}; });
}

// Sword, staff, fan, hammer and sickle. The far hand holds them, so that they never hide the face. Other styles fight
// with bare fists.
using Tool = void (*)(Pen&, const FigureLook&);
const Tool Tools[] = {
    [](Pen& pen, const FigureLook& look) {
      Piece(pen, {{-5, 26, true}, {5, 26, true}, {6, -10, true}, {-6, -10, true}}, {Rgb(0x5A3A5A), Rgb(0x2A1C3A)},
            {.Ink = 4});
      Piece(pen, {{-6, -16, true}, {-9, -70}, {2, -142, true}, {9, -70}, {7, -16, true}},
            {Rgb(0xFFFFFF), Rgb(0x9DB4D8)}, {.Ink = 5});
      if (!pen.Margin)
        pen.Curve({{1, -18, true}, {3, -72}, {2, -132, true}, {6.6f, -70}, {5.4f, -18, true}}, look.Tone.Light);
      Piece(pen, {{-17, -17}, {17, -17}, {15, -9}, {-15, -9}}, {Rgb(0xFFE08A), Rgb(0xC9801F)}, {.Ink = 4});
    },
    [](Pen& pen, const FigureLook& look) {
      Piece(pen, {{-4, 70, true}, {4, 70, true}, {4, -74, true}, {-4, -74, true}}, {Rgb(0xA8734A), Rgb(0x5A3040)},
            {.Ink = 5});
      if (!pen.Margin) pen.Glow(0, -98, 56, look.Tone.Main, 0.9f);
      Piece(pen, {{0, -132, true}, {17, -110}, {20, -92}, {0, -72}, {-20, -92}, {-17, -110}},
            {Rgb(0xFFFFFF), look.Tone.Main}, {.Ink = 5});
    },
    [](Pen& pen, const FigureLook& look) {
      for (int i = 0; i < 7; i++) {
        pen.Push(0, 0, -66 + float(i) * 22);
        Piece(pen, {{-3, 0, true}, {-15, -72}, {0, -80, true}, {15, -72}, {3, 0, true}},
              i & 1 ? Tones{Paper, Rgb(0xE2CFAE)} : Tones{look.Tone.Light, look.Tone.Main}, {.Ink = 4});
        pen.Pop();
      }
    },
    [](Pen& pen, const FigureLook& look) {
      Piece(pen, {{-5, 40, true}, {5, 40, true}, {5, -70, true}, {-5, -70, true}}, {Rgb(0xA8734A), Rgb(0x5A3040)},
            {.Ink = 5});
      Piece(pen, {{-38, -108}, {38, -108}, {42, -88}, {38, -62}, {-38, -62}, {-42, -88}}, look.Under, {.Ink = 6});
      if (!pen.Margin)
        for (const auto& x : Numbers{-30, 24}) pen.Poly({{x, -109}, {x + 7, -109}, {x + 7, -61}, {x, -61}}, look.Trim);
    },
    [](Pen& pen, const FigureLook&) {
      Piece(pen, {{-4, 50, true}, {4, 50, true}, {4, -92, true}, {-4, -92, true}}, {Rgb(0xA8734A), Rgb(0x5A3040)},
            {.Ink = 5});
      Piece(pen, {{2, -96, true}, {30, -112}, {66, -92}, {82, -58, true}, {50, -76}, {20, -72}, {0, -64, true}},
            {Rgb(0xFFFFFF), Rgb(0x9DB4D8)}, {.Ink = 5});
    }};

void Hand(Pen& pen, const FigureLook& look, const Tones& sk) {
  Piece(pen,
        Map({{-9, -4}, {-12, 8}, {-6, 18}, {5, 19}, {12, 10}, {10, -3}},
            [&](const Knot& v) -> Knot { return {v.X * look.Build.Limbs, v.Y * (0.5f + look.Build.Limbs / 2)}; }),
        look.Sleeve == 1 ? sk : look.Glove);
  if (!pen.Margin) pen.Curve({{-4, 10}, {2, 8}, {8, 11}}, {}, {.Line = Ink, .Width = 2, .Alpha = 0.6f, .Open = true});
}

constexpr int WideSleeve = 1, BareArm = 2;

// The far arm and leg are darker.
Tones ClothOf(const FigureLook& look, bool far) { return far ? Mixed(look.Cloth, Ink, 0.28f) : look.Cloth; }
Tones SkinOf(const FigureLook& look, bool far) { return far ? Mixed(look.Skin, Rgb(0x5A3060), 0.2f) : look.Skin; }

// Scales an outline to the doll's legs.
Outline Leg(const FigureLook& look, Outline outline) {
  const float breadth = 0.4f + look.Build.Limbs * 0.6f;
  return Map(std::move(outline),
             [&](const Knot& v) -> Knot { return {v.X * breadth, v.Y * look.Build.Legs, v.Sharp}; });
}

void TrimLine(Pen& pen, Point a, Point b, const FigureLook& look) {
  if (pen.Margin) return;
  pen.Poly({{a.X + 1, a.Y - 1}, {b.X, b.Y - 1}, {b.X + 1, b.Y - 8}, {a.X + 4, a.Y - 9}}, look.Trim);
}

}  // namespace

void Pin(Pen& pen, float x, float y) {
  if (!pen.Margin) pen.Oval(x, y, 4, 4, Down(Rgb(0xFFE9A8), Rgb(0xC98A2A)), {.Line = Ink, .Width = 1.8f});
}

void UpperArm(Pen& pen, const FigureLook& look, bool far) {
  const float breadth = look.Build.Limbs;
  if (look.Sleeve == BareArm) return Piece(pen, Limb(42, 10, 8.5f, breadth), SkinOf(look, far));
  Piece(pen, Limb(42, 12, 10.5f, breadth), ClothOf(look, far));
}

void HeldTool(Pen& pen, const FigureLook& look) {
  if (look.Tool < int(std::size(Tools)) && !look.EmptyHanded) Tools[look.Tool](pen, look);
}

void Forearm(Pen& pen, const FigureLook& look, bool far) {
  const Tones cloth = ClothOf(look, far);
  const float breadth = look.Build.Limbs;
  pen.Push(0, 38);
  Hand(pen, look, SkinOf(look, far));
  pen.Pop();
  if (look.Sleeve == WideSleeve) {
    const auto broad = [&](const Knot& v) -> Knot { return {v.X * (0.5f + breadth / 2), v.Y, v.Sharp}; };
    Piece(pen,
          Map({{-12, -8}, {-17, 14}, {-26, 36, true}, {0, 41}, {21, 33, true}, {14, 10}, {11, -8}},
              [&](const Knot& v) -> Knot { return {v.X * (0.5f + breadth / 2), v.Y}; }),
          cloth);
    if (!pen.Margin)
      pen.Curve(Map({{-25, 33, true}, {0, 38}, {20, 30, true}, {18.6f, 24}, {0, 31}, {-22.6f, 26}}, broad), look.Trim);
  } else {
    const bool bare = look.Sleeve == BareArm;
    Piece(pen, Limb(36, bare ? 10 : 11, 8.5f, breadth), bare ? look.Glove : cloth);
    for (float y : bare ? std::vector<float>{8, 18, 28} : std::vector<float>{29}) {
      if (pen.Margin) break;
      pen.Poly({{-9.4f * breadth, y}, {9.4f * breadth, y - 4}, {9.2f * breadth, y + 1}, {-9.2f * breadth, y + 5}},
               look.Trim);
    }
  }
  Pin(pen, 0, 0);
}

void Thigh(Pen& pen, const FigureLook& look, bool far) {
  Piece(pen, Leg(look, Limb(56, 17, 13)), far ? Mixed(look.Under, Ink, 0.3f) : look.Under);
}

void Shin(Pen& pen, const FigureLook& look, bool far) {
  const Tones boot = far ? Mixed(look.Boot, Ink, 0.25f) : look.Boot;
  Piece(pen,
        Leg(look, {{-14, -8},
                   {-14, 14},
                   {-10, 40},
                   {-11, 58},
                   {-4, 64},
                   {22, 64},
                   {26, 58},
                   {18, 50},
                   {10, 42},
                   {13, 14},
                   {13, -8},
                   {0, -14}}),
        boot);
  if (pen.Margin) return;
  pen.Curve(Leg(look, {{-14.5f, -6, true}, {0, -1}, {13.5f, -6, true}, {13.5f, 2}, {0, 7}, {-14.5f, 2}}), look.Trim);
  pen.Curve(Leg(look, {{-11, 57, true}, {-3, 61}, {25, 59, true}, {22, 64}, {-4, 64}}), Mix(boot[1], Ink, 0.4f));
}

void Torso(Pen& pen, const FigureLook& look) {
  Piece(pen, {{-24, -72}, {-31, -56}, {-25, -30}, {-21, 2}, {0, 8}, {22, 2}, {25, -30}, {29, -56}, {21, -72}, {0, -78}},
        look.Cloth);
  if (pen.Margin) return;
  pen.Curve({{-13, -76, true}, {5, -40, true}, {19, -76, true}, {2, -80}}, Down(look.Under[0], look.Under[1]));
  pen.Curve({{-7, -80, true}, {3, -61, true}, {13, -80, true}}, Down(look.Skin[1], look.Skin[0]));
  pen.Poly({{-20, -76}, {-12, -78}, {8, -38}, {3, -30}}, look.Trim);
  pen.Poly({{24, -76}, {18, -78}, {4, -41}, {8, -32}}, Mix(look.Trim, Ink, 0.25f));
  pen.Curve({{-22.5f, -14, true}, {0, -9}, {23.5f, -14, true}, {22.4f, 1}, {0, 7}, {-21.4f, 1}},
            Down(look.Trim, Mix(look.Trim, Ink, 0.35f)), {.Line = Ink, .Width = 2});
  pen.Push(2, -3, 0, 0.16f);
  Crest(pen, look.Id, Rgb(0xFFFAF0), 0);
  pen.Pop();
}

void Skirt(Pen& pen, const FigureLook& look, float w) {
  const float k = w * 0.5f;
  const Tones c = look.Cloth;
  const Tones d = Mixed(c, Ink, 0.22f);
  if (look.Coat == 0) {
    Piece(pen, {{-21, -8}, {-30 - k * 0.5f, 24}, {-44 - k, 64, true}, {-16 - k * 0.8f, 56}, {-2, 4}}, c);
    Piece(pen, {{4, -4}, {10, 34}, {14 - k * 0.3f, 58, true}, {34 - k * 0.3f, 44}, {23, -8}}, d);
    TrimLine(pen, {-44 - k, 64}, {-16 - k * 0.8f, 56}, look);
  }
  if (look.Coat == 1)
    for (const auto& [x, r, q] : std::vector<std::tuple<float, float, Tones>>{{14, -20, d}, {-14, 24, c}, {0, 2, c}}) {
      pen.Push(x, -2, r + k * 0.4f);
      Piece(pen, {{-13, -6}, {-15, 22}, {0, 36, true}, {15, 22}, {13, -6}}, q);
      if (!pen.Margin)
        pen.Curve({{-14.6f, 20}, {0, 33, true}, {14.6f, 20}, {14, 14}, {0, 26, true}, {-14, 14}}, look.Trim);
      pen.Pop();
    }
  if (look.Coat == 2) {
    Piece(pen,
          {{-20, -6},
           {-34 - k * 0.4f, 28},
           {-48 - k, 72, true},
           {-20 - k * 0.6f, 80},
           {8 - k * 0.3f, 76},
           {36 - k * 0.2f, 68, true},
           {29, 28},
           {21, -6}},
          c);
    if (!pen.Margin)
      pen.Curve({{-47 - k, 69, true},
                 {-20 - k * 0.6f, 77},
                 {8 - k * 0.3f, 73},
                 {35.5f - k * 0.2f, 65, true},
                 {34.6f, 58},
                 {8 - k * 0.3f, 65},
                 {-19 - k * 0.6f, 68},
                 {-44 - k, 60}},
                look.Trim);
  }
}

void Scarf(Pen& pen, const FigureLook& look, float w) {
  if (!look.Scarf) return;
  const float k = w + 16;
  const Tones a = {look.Tone.Light, look.Tone.Main};
  const Tones b = {look.Tone.Main, look.Tone.Deep};
  if (look.Scarf == 1) {
    Piece(pen,
          {{-6, -74},
           {-46, -78 - k * 0.2f},
           {-86, -62 + 30 - k},
           {-132, -66 + 34 - k, true},
           {-118, -46 + 34 - k},
           {-138, -32 + 34 - k, true},
           {-88, -36 + 34 - k},
           {-44, -52},
           {-4, -62}},
          b);
    Piece(pen,
          {{-6, -72},
           {-40, -62},
           {-70, -30 + 14 - k * 0.6f},
           {-104, -20 + 20 - k * 0.6f, true},
           {-96, 0 + 20 - k * 0.6f, true},
           {-62, -6 + 14 - k * 0.5f},
           {-30, -42},
           {-2, -58}},
          a);
  } else {
    Piece(pen,
          {{14, -78},
           {-22, -76},
           {-50 - k * 0.6f, -20},
           {-74 - k, 52, true},
           {-46 - k * 0.9f, 44},
           {-30 - k * 0.7f, 58, true},
           {-8 - k * 0.3f, 42},
           {12, 50, true},
           {22, -20}},
          b);
  }
}

void Neckwear(Pen& pen, const FigureLook& look) {
  if (look.Scarf)
    Piece(pen, {{-24, -80}, {-22, -66}, {2, -58}, {24, -66}, {24, -80}, {2, -72}}, {look.Tone.Light, look.Tone.Main});
  else
    Piece(pen,
          {{-20, -80}, {-24, -64, true}, {-4, -66}, {2, -58, true}, {8, -66}, {26, -66, true}, {20, -80}, {0, -74}},
          look.Cloth);
}
