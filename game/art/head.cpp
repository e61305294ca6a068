/*
 * Draws a figure's head from the choices in its FigureLook: hair, skin, headgear, mood and
 * attitude. BackHair, Gear and Head are separate layers, and Gear must be called once for behind
 * and once for the front, as each kind belongs to one of them. Head paints the skin, the fringe's
 * shadow and the marks, then either a paper mask or Face with Keepsake, and at last the fringe
 * over them. Back, Fringe and Gear in the look are positions in tables, so reordering a table
 * changes existing figures. When pen.Margin is set, details are left out and mainly the large
 * Pieces remain.
 */
#include <algorithm>
#include <cmath>

#include "game/art/puppet.h"

// All coordinates are relative to the face's centre. The face looks right.
namespace {

// Hair at the back: short, wild mane, long straight, bob, blown back, long waves, flame, low tail, two tails.
const Outline Backs[] = {
    {{-60, -8},
     {-54, -46},
     {-24, -74},
     {16, -76},
     {50, -54},
     {62, -12},
     {60, 22},
     {50, 44, true},
     {34, 34},
     {10, 52, true},
     {-10, 40},
     {-34, 58, true},
     {-46, 40},
     {-66, 46, true},
     {-60, 18},
     {-74, 12, true}},
    {{-58, -30},      {-84, -50, true}, {-50, -58},      {-52, -90, true}, {-20, -74},      {2, -100, true},
     {20, -74},       {48, -84, true},  {52, -52},       {74, -44, true},  {62, -16},       {64, 20},
     {52, 46, true},  {20, 40},         {-12, 62, true}, {-34, 46},        {-66, 74, true}, {-64, 36},
     {-98, 42, true}, {-74, 10},        {-104, -4, true}},
    {{-58, -20},
     {-46, -56},
     {-14, -76},
     {24, -74},
     {54, -48},
     {64, 0},
     {64, 60},
     {70, 120},
     {56, 150, true},
     {38, 132},
     {16, 160, true},
     {-8, 138},
     {-34, 166, true},
     {-54, 138},
     {-82, 152, true},
     {-76, 100},
     {-66, 40}},
    {{-64, -4},
     {-54, -50},
     {-18, -78},
     {24, -76},
     {56, -48},
     {68, 0},
     {68, 38},
     {52, 60, true},
     {20, 52},
     {-16, 56},
     {-50, 66, true},
     {-74, 44},
     {-72, 18}},
    {{-50, -44},
     {-20, -72},
     {20, -74},
     {52, -50},
     {62, -10},
     {56, 30, true},
     {20, 44},
     {-20, 50},
     {-54, 62},
     {-104, 70, true},
     {-84, 44},
     {-128, 40, true},
     {-92, 14},
     {-134, 2, true},
     {-90, -14},
     {-112, -40, true},
     {-72, -34}},
    {{-56, -28},
     {-34, -68},
     {6, -80},
     {44, -62},
     {64, -18},
     {70, 26},
     {62, 62},
     {76, 96},
     {60, 134, true},
     {34, 120},
     {4, 142, true},
     {-26, 122},
     {-62, 150, true},
     {-66, 112},
     {-92, 92},
     {-72, 58},
     {-80, 20}},
    {{-62, 14},
     {-70, -24},
     {-96, -44, true},
     {-62, -56},
     {-70, -96, true},
     {-34, -84},
     {-22, -122, true},
     {8, -92},
     {34, -112, true},
     {42, -74},
     {66, -66, true},
     {62, -20},
     {60, 24},
     {40, 42, true},
     {0, 46},
     {-36, 48, true},
     {-56, 36}},
    {{-60, -8},
     {-52, -48},
     {-20, -74},
     {20, -76},
     {52, -52},
     {62, -8},
     {56, 34, true},
     {10, 46},
     {-26, 50},
     {-52, 70},
     {-70, 112},
     {-94, 160, true},
     {-104, 112},
     {-88, 66},
     {-66, 34}},
    {{-58, -16}, {-50, -50},        {-20, -74}, {20, -74},        {50, -52},  {62, -30},
     {96, -34},  {112, 10},         {104, 62},  {114, 108, true}, {86, 84},   {80, 40},
     {66, 6},    {56, 36, true},    {0, 48},    {-48, 38, true},  {-66, 8},   {-84, 42},
     {-92, 86},  {-122, 110, true}, {-112, 60}, {-118, 8},        {-98, -34}, {-64, -30}}};

// The tips of a fringe, from right to left. The cuts between them are `Gap` higher.
struct FringeShape {
  // Gap lifts each cut above the higher of its two tips, and Lean moves it sideways. Bend pushes
  // the middle of a lock's two sides the same way, so that the lock curves instead of being a
  // straight spike.
  float Gap, Lean, Bend;
  // The first tip must be the rightmost, because the crown in FringeOf ends at the right and the
  // outline goes on from there.
  std::vector<Point> Tips;
};
// Picked by FigureLook::Fringe, from 0 to 6. The first and last tips hang low at the temples,
// while those between end on or above the brow.
const FringeShape Fringes[] = {
    {26, 4, 5, {{54, 44}, {44, -6}, {26, -2}, {2, -8}, {-20, -10}, {-55, 46}}},
    {34, 8, 7, {{56, 30}, {45, 0}, {18, 2}, {-14, -14}, {-57, 34}}},
    {20, 0, 1.5f, {{58, 62}, {40, -11}, {25, -10}, {9, -10}, {-8, -10}, {-25, -10}, {-58, 64}}},
    {40, -7, -8, {{58, 38}, {36, -14}, {4, 18}, {-30, -8}, {-56, 36}}},
    {30, -6, -6, {{57, 50}, {44, -18}, {20, -32}, {-10, -14}, {-34, 0}, {-58, 52}}},
    {26, 0, 6, {{57, 54}, {46, 4}, {30, -22}, {-2, -30}, {-32, 0}, {-57, 56}}},
    {44, 5, 9, {{58, 22}, {38, 4}, {8, -4}, {-28, -12}, {-57, 26}}}};

// The outline of a fringe: the crown, then a curved lock to each tip.
Outline FringeOf(int index) {
  const FringeShape& shape = Fringes[index];
  // The crown runs from the left temple over the top to (61, 4), which is also the starting value
  // of `cut`.
  Outline out = {{-57, 10}, {-62, -16}, {-52, -48}, {-22, -71}, {14, -74}, {45, -59}, {61, -28}, {61, 4}};
  Point cut{61, 4};
  for (std::size_t i = 0; i < shape.Tips.size(); ++i) {
    const Point tip = shape.Tips[i];
    // The way down from a cut to its tip. The first lock has no cut before it and continues
    // directly from the crown.
    if (i) out.push_back({cut.X * 0.45f + tip.X * 0.55f + shape.Bend, cut.Y * 0.45f + tip.Y * 0.55f});
    out.push_back({tip.X, tip.Y, true});
    // After the last tip the outline closes by itself, back to the crown's first point.
    if (i + 1 == shape.Tips.size()) break;
    const Point next = shape.Tips[i + 1];
    // y grows downwards, so min picks the higher tip. In the first shape the tips (54, 44) and
    // (44, -6) give the cut (49 + 4, -6 - 26) = (53, -32), and the point between tip and cut
    // becomes (58.5, 6).
    cut = {(tip.X + next.X) / 2 + shape.Lean, std::min(tip.Y, next.Y) - shape.Gap};
    out.push_back({tip.X * 0.5f + cut.X * 0.5f + shape.Bend, tip.Y * 0.5f + cut.Y * 0.5f});
    out.push_back({cut.X, cut.Y, true});
  }
  return out;
}

// Thin dark strands that run from the tips back to the crown.
void Strands(Pen& pen, const Outline& hair, Point crown, Color color, float length, float alpha, float lowest = 999) {
  if (pen.Margin) return;
  for (const Knot& tip : hair) {
    // Cuts are sharp knots too, so strands start from them as well. Knots at -60 or higher belong
    // to the top of the hair, where a strand would have almost no room.
    if (!tip.Sharp || tip.Y <= -60 || tip.Y >= lowest) continue;
    const Point end{tip.X + (crown.X - tip.X) * length, tip.Y + (crown.Y - tip.Y) * length};
    // The middle is moved at a right angle to the strand by 6 percent of its length, which bends
    // long strands more than short ones.
    const Point middle{(tip.X + end.X) / 2 + (end.Y - tip.Y) * 0.06f, (tip.Y + end.Y) / 2 - (end.X - tip.X) * 0.06f};
    // The strand starts 3 percent inside the tip, so that it doesn't stick out of the hair. It is
    // a thin closed shape, 2.6 wide in the middle and pointed at both ends.
    pen.Curve({{tip.X * 0.97f + crown.X * 0.03f, tip.Y * 0.97f + crown.Y * 0.03f, true},
               {middle.X - 1.3f, middle.Y},
               {end.X, end.Y, true},
               {middle.X + 1.3f, middle.Y}},
              color, {.Alpha = alpha});
  }
}

// `m` is -1 for the mirrored eye.
void Eye(Pen& pen, float x, float y, float w, const FigureLook& look, float m) {
  // The angle's point is on the left and m mirrors it for the left eye, so both eyes point towards
  // the nose. This mood and the next return early: they have neither an iris nor a brow.
  if (look.Mood == Mood::Hurt) {
    pen.Push(x, y, 0, m * look.Build.Eyes, look.Build.Eyes);
    pen.Poly({{15, -11}, {-9, 1}, {15, 13}}, {}, {.Line = Ink, .Width = 6.5f, .Open = true});
    pen.Pop();
    return;
  }
  if (look.Mood == Mood::Blink || look.Mood == Mood::Spent) {
    pen.Push(x, y, 0, m * w * look.Build.Eyes, look.Build.Eyes);
    pen.Curve({{-13, 1}, {-2, 9}, {13, 2}, {18, -3}}, {}, {.Line = Ink, .Width = 5, .Open = true});
    pen.Pop();
    return;
  }
  const int att = look.Attitude;
  // The lists here and below are indexed by attitude. TakeFace sets 1 to 5, and 0 is the look
  // without any of these names. An open eye is 17 * 1 = 17 high from its middle, and that of
  // attitude 4 is 11.9.
  const auto open = Of<float>({1, 1, 0.92f, 1.04f, 0.7f, 0.78f}, att);
  // The sign follows m, so that both eyes slant symmetrically instead of turning the same way.
  const float tilt = Of<float>({0, 0, 5, 4, 2, 13}, att) * m;
  pen.Push(x, y, -tilt, m * w * look.Build.Eyes, look.Build.Eyes);
  const float h = 17 * open;
  // The layers go from the white over the iris, its lower glow, the pupil and the lights to the
  // upper lid. The lid comes late because it has to cover the top edges of the others.
  pen.Curve(
      {{-12.5f, 3}, {-9, -h * 0.8f}, {2, -h}, {12.5f, -h * 0.6f}, {13.5f, 2}, {8, h * 0.86f}, {-1, h}, {-10, h * 0.7f}},
      Down(Rgb(0xD3CBE6), Rgb(0xFFFFFF)));
  pen.Curve({{-9.5f, 0},
             {-7, -h * 0.84f},
             {1, -h},
             {8.5f, -h * 0.74f},
             {10.4f, 1},
             {7, h * 0.8f},
             {0, h * 0.97f},
             {-7, h * 0.76f}},
            Down(Mix(look.Eye, Ink, 0.8f), Mix(look.Eye, Ink, 0.05f)));
  pen.Oval(0.2f, h * 0.52f, 6.8f, h * 0.4f, Mix(look.Eye, Rgb(0xFFFFFF), 0.55f), {.Alpha = 0.8f});
  // Attitude 5 has a narrow upright pupil instead of an oval one.
  if (att == 5)
    pen.Curve({{0, -h * 0.8f, true}, {2.6f, 0}, {0, h * 0.7f, true}, {-2.6f, 0}}, Ink);
  else
    pen.Oval(0.3f, -h * 0.06f, 4, h * 0.42f, Mix(look.Eye, Ink, 0.88f));
  // Multiplying by m cancels the mirroring of Push: -3.8 * m * m is -3.8 for both eyes. The light
  // therefore falls from the same side on both.
  pen.Oval(-3.8f * m, -h * 0.42f, 3.9f, 4.6f, Rgb(0xFFFFFF));
  pen.Oval(4.2f * m, h * 0.42f, 1.9f, 2.2f, Rgb(0xFFFFFF), {.Alpha = 0.9f});
  // The lid of attitude 4 hangs lower and cuts across the eye: with h = 11.9 it lies at -8.3
  // instead of -11.9, which looks half closed.
  const float t = att == 4 ? -h * 0.7f : -h;
  pen.Curve({{-14.5f, 2, true},
             {-11, t * 0.8f},
             {1, t - 3},
             {13, t * 0.7f - 1},
             {20, t * 0.62f - 3, true},
             {16.4f, t * 0.3f},
             {15, 3, true},
             {12, t * 0.42f},
             {1, t + 3},
             {-9.4f, t * 0.62f}},
            Ink);
  pen.Curve({{8, h * 0.93f, true}, {1, h + 2}, {-6, h * 0.9f, true}, {1, h + 0.2f}}, Mix(Ink, look.Skin[1], 0.35f));
  pen.Pop();
  const float bt = Of<float>({0, -4, 9, 16, 3, 22}, att) * m;
  // Smaller eyes pull the brow closer. With Eyes at 0.5 the factor is 0.65, so -20 becomes -13.
  const float by = Of<float>({0, -27, -22, -21, -20, -20}, att) * (0.3f + 0.7f * look.Build.Eyes);
  const float bw = Of<float>({0, 1, 1.15f, 1.5f, 0.9f, 1.3f}, att) * (look.Build.Jaw > 5 ? 1.5f : 1);
  // The brow gets its own Push, as it has an angle of its own and must not shrink with Build.Eyes.
  // It follows the opening of the eye: 1.04 lifts it by about 1, and 0.7 lowers it by 0.4.
  pen.Push(x + m, y + by - 4 - (open - 0.8f) * 4, -bt, m * w, 1);
  pen.Curve({{-12, 1, true}, {-2, -3 * bw}, {13, 0, true}, {-1, 1.6f * bw}}, Mix(look.Hair[1], Ink, 0.45f));
  pen.Pop();
}

// `x` is the centre of the mouth.
void Mouth(Pen& pen, const FigureLook& look, float x) {
  constexpr Color inside = Rgb(0x7A1730), tooth = Rgb(0xFFFFFF);
  const Stroke lip{.Line = Mix(Ink, Rgb(0x7A2030), 0.4f), .Width = 2.8f, .Open = true};
  // Mood comes before attitude: hurt, gasping and spent faces look alike whatever the character.
  // Other moods that arrive here, such as Blink, change the eyes alone and keep the mouth of the
  // attitude.
  if (look.Mood == Mood::Hurt || look.Mood == Mood::Gasp) {
    pen.Curve({{x - 9, 38}, {x - 5, 31}, {x + 6, 31}, {x + 10, 38}, {x + 5, 46}, {x - 5, 46}}, inside,
              {.Line = Ink, .Width = 2.4f});
    return pen.Oval(x + 0.5f, 43, 5, 2.6f, Rgb(0xFF8A8A));
  }
  if (look.Mood == Mood::Spent) {  // a crooked smile, and a drop of sweat
    pen.Curve({{x - 9, 37}, {x - 3, 34}, {x + 2, 38}, {x + 10, 34}}, {}, lip);
    return pen.Curve({{x + 41, -22, true}, {x + 47, -9}, {x + 41, -3}, {x + 35, -9}},
                     Down(Rgb(0xFFFFFF), Rgb(0x7FD0FF)), {.Line = Ink, .Width = 2});
  }
  switch (look.Attitude) {
    case 1:
      return pen.Curve({{x - 6, 34}, {x, 37}, {x + 6, 34}}, {}, lip);
    case 2:
      return pen.Curve({{x - 6, 36}, {x, 35}, {x + 7, 35}}, {}, lip);
    case 3:
      pen.Curve({{x - 10, 32, true}, {x, 33}, {x + 10, 30, true}, {x + 7, 41}, {x, 44}, {x - 7, 41}}, inside,
                {.Line = Ink, .Width = 2.4f});
      return pen.Poly({{x - 8, 33.4f}, {x + 8, 32}, {x + 7, 35.6f}, {x - 7, 36.6f}}, tooth);
    case 4:
      return pen.Curve({{x - 4, 36}, {x + 5, 36}}, {}, lip);
    // Serves attitudes 0 and 5: a smile drawn up to one side, with a single tooth showing.
    default:
      pen.Curve({{x - 10, 36}, {x, 38}, {x + 10, 31}}, {}, lip);
      pen.Poly({{x + 3, 36.6f}, {x + 8, 33.6f}, {x + 7, 41}}, tooth, {.Line = Ink, .Width = 1.2f});
  }
}

// One distinctive feature of a face: a cloth mask, an eye patch, glasses, a scar or a beard.
void Keepsake(Pen& pen, const FigureLook& look, float k) {
  // At most one branch applies, and another value of Extra leaves the face bare. `k` shifts the
  // parts with the turned face, so that they stay on the features Face drew with the same k.
  if (look.Extra == 0) {
    pen.Curve({{-46, 22, true},
               {-10, 25},
               {6 + k, 20},
               {30, 25},
               {50, 18, true},
               {44, 38},
               {14 + k, 56},
               {-8 + k, 56},
               {-38, 42}},
              Down(look.Under[0], look.Under[1]), {.Line = Ink, .Width = 2.6f});
    pen.Curve({{-42, 33}, {-8, 36}, {10 + k, 33}, {44, 34}}, {}, {.Line = look.Trim, .Width = 3, .Open = true});
  }
  if (look.Extra == 1) {
    // The strap goes first, so that the patch covers its middle. The patch lies over the right
    // eye, which Face has already drawn.
    pen.Poly({{-52, -22}, {52, 12}, {52, 17}, {-52, -17}}, Ink);
    pen.Curve({{10 + k, -8}, {26 + k, -6}, {42, 2}, {38 + k * 0.4f, 20}, {25 + k, 27}, {12 + k, 18}}, look.Under[1],
              {.Line = Ink, .Width = 2.4f});
    pen.Oval(26 + k * 0.9f, 9, 5, 5, look.Trim);
  }
  // The build decides too: glasses need a Jaw of 0, the scar one that is not 0, and the beard one
  // above 5. Where it doesn't fit, nothing replaces the feature.
  if (look.Extra == 2 && !look.Build.Jaw) {
    // The centres repeat the x of the eyes in Face. The lens of the far eye is narrower, as that
    // eye is.
    for (const auto& [x, r] : Rows<2>{{-20 + k, 17}, {25 + k * 0.8f, 15.5f}})
      pen.Oval(x, 10, r, 16, Rgb(0xFFFFFF, 0.13f), {.Line = Mix(look.Trim, Ink, 0.3f), .Width = 3});
    pen.Poly({{-4 + k, 8}, {10 + k * 0.9f, 8}, {10 + k * 0.9f, 11}, {-4 + k, 11}}, Mix(look.Trim, Ink, 0.3f));
  }
  if (look.Extra == 3 && look.Build.Jaw)
    pen.Curve({{-26 + k, -20, true}, {-18 + k, 6}, {-20 + k, 34, true}, {-23 + k, 6}}, Rgb(0xB03A4A), {.Alpha = 0.8f});
  if (look.Extra == 4 && look.Build.Jaw > 5)
    Piece(pen,
          {{-40, 22, true},
           {-26, 30},
           {-12, 28},
           {4 + k, 31},
           {20 + k, 28},
           {34, 30},
           {48, 20, true},
           {42, 44},
           {22 + k, 66, true},
           {10 + k, 58},
           {2 + k, 74, true},
           {-8 + k, 58},
           {-22, 64, true},
           {-34, 44}},
          look.Hair, {.Ink = 5});
}

// Horns or ears: an outline, its inner part, and whether there is only one.
struct GearShape {
  // The value is used as an index into `colors` in Gear, so both must keep the same order.
  enum { Bone, Hair, Accent, Gold } Of;
  // An empty Inside means that there is no inner part to paint.
  Outline Shape, Inside = {};
  // Without this, Gear draws the shape a second time for the other side of the head.
  bool Once = false;
};
const GearShape Gears[] = {
    // tall horns, ram horns, fox ears, a single horn, long ears, antlers
    {GearShape::Bone, {{22, -58}, {30, -84}, {50, -104}, {66, -128, true}, {72, -98}, {58, -70}, {44, -52}}},
    {GearShape::Bone, {{40, -44}, {66, -58}, {88, -52}, {98, -26}, {84, -8, true}, {80, -30}, {64, -34}, {46, -26}}},
    {GearShape::Hair,
     {{18, -60}, {24, -92}, {46, -124, true}, {64, -88}, {56, -46}},
     {{30, -66}, {34, -90}, {46, -108, true}, {54, -84}, {48, -54}}},
    {GearShape::Bone, {{-2, -58}, {2, -86}, {14, -118, true}, {22, -84}, {22, -56}}, {}, true},
    {GearShape::Hair,
     {{50, -10}, {80, -30}, {112, -34, true}, {98, -8}, {72, 10}, {52, 10}},
     {{60, -8}, {82, -22}, {102, -28, true}, {88, -8}, {66, 4}}},
    {GearShape::Bone,
     {{26, -58},
      {30, -84},
      {24, -108, true},
      {40, -94},
      {48, -118, true},
      {54, -90},
      {74, -96, true},
      {60, -72},
      {42, -52}}},
    {},  // a halo
    // small wings, a crown, a ribbon
    {GearShape::Accent,
     {{44, -40},
      {70, -66},
      {102, -74, true},
      {94, -52},
      {108, -38, true},
      {88, -26},
      {92, -8, true},
      {64, -10},
      {48, -18}}},
    {GearShape::Gold,
     {{-40, -58},
      {-46, -88, true},
      {-24, -76},
      {-12, -100, true},
      {4, -80},
      {20, -102, true},
      {28, -78},
      {50, -90, true},
      {44, -56},
      {0, -66}},
     {},
     true},
    {GearShape::Accent,
     {{-34, -54},
      {-70, -88},
      {-84, -62},
      {-66, -38},
      {-38, -46},
      {-26, -20},
      {-10, -30},
      {-22, -50},
      {-2, -74},
      {-16, -96},
      {-40, -74}},
     {},
     true},
};
// SingleHorn to Ribbon are positions in Gears. The empty row for the halo exists to keep the later
// rows at their numbers. Wisps and above lie past the table's end and have functions of their own;
// every number above Flower is the hat.
constexpr int SingleHorn = 3, Halo = 6, Crown = 8, Ribbon = 9, Wisps = 10, Flower = 11;

void DrawHalo(Pen& pen, const FigureLook& look) {
  // A halo adds nothing to the margin, unlike the other gear.
  if (pen.Margin) return;
  // Three rings of falling width lie over each other: an ink rim, the tone, and a white core set
  // one unit higher.
  pen.Oval(-4, -84, 50, 13, {}, {.Line = Ink, .Width = 13});
  pen.Oval(-4, -84, 50, 13, {}, {.Line = look.Tone.Light, .Width = 7});
  pen.Oval(-4, -85, 50, 13, {}, {.Line = Rgb(0xFFFFFF), .Width = 2.4f});
}

void DrawWisps(Pen& pen, const FigureLook& look) {
  for (const auto& [x, y, k] : Rows<3>{{-52, -92, 1}, {54, -96, 0.8f}, {2, -116, 1.1f}}) {
    // The glow is drawn before Push, so its radius is scaled by hand: 34 * 0.8 = 27.2 for the
    // second flame.
    if (!pen.Margin) pen.Glow(x, y, 34 * k, look.Tone.Main, 0.9f);
    pen.Push(x, y, 0, k);
    Piece(pen, {{0, -24, true}, {9, -6}, {10, 8}, {0, 16}, {-10, 8}, {-6, -6}}, {look.Tone.Light, look.Tone.Main},
          {.Ink = 4});
    pen.Pop();
  }
}

void DrawHat(Pen& pen, const FigureLook& look) {
  Piece(pen, {{-78, -34}, {-40, -48}, {-4, -112, true}, {40, -50}, {80, -30}, {44, -22}, {0, -20}, {-44, -22}},
        {Rgb(0xE9C98A), Rgb(0xA8703C)});
  if (pen.Margin) return;
  pen.Curve({{-41, -47, true}, {0, -38}, {41, -49, true}, {38, -57}, {0, -48}, {-37, -55}}, look.Tone.Main);
  // The straws start at the brim at -38.4, 0 and 38.4 and run together towards the peak, where
  // they are about 3 units apart.
  for (float x : Numbers{-16, 0, 16}) {
    pen.Poly({{x * 2.4f, -26}, {x * 0.2f - 3, -98}, {x * 2.4f + 2, -26}}, Rgb(0x8A5A30), {.Alpha = 0.5f});
  }
}

void DrawFlower(Pen& pen, const FigureLook& look) {
  pen.Push(-44, -46, -12);
  for (int i = 0; i < 5; ++i) {
    // Five turns of 72 degrees make the full circle. Each petal starts near the middle, and the
    // yellow oval hides where they meet.
    pen.Push(0, 0, float(i) * 72);
    Piece(pen, {{0, -4, true}, {13, -16}, {8, -29}, {0, -25, true}, {-8, -29}, {-13, -16}},
          {Mix(look.Tone.Light, Rgb(0xFFFFFF), 0.4f), look.Tone.Light}, {.Ink = 4});
    pen.Pop();
  }
  if (!pen.Margin) pen.Oval(0, 0, 7, 7, Rgb(0xFFD34D), {.Line = Ink, .Width = 2});
  pen.Pop();
}

// Closed eyes: asleep or singing.
void ShutEye(Pen& pen, float x, float side) {
  pen.Curve({{x - 14, 7}, {x, 15}, {x + 14, 7}}, {}, {.Line = Ink, .Width = 4.4f, .Open = true});
  pen.Poly({{x + side * 13, 8}, {x + side * 19, 5}}, {}, {.Line = Ink, .Width = 3.4f, .Open = true});
}

// What remains of a face that a scene shows elsewhere (Mood::Lent).
void LentFace(Pen& pen, const FigureLook& look, float k) {
  // Just two faint lids in a shade of the skin, without nose or mouth, so that the place doesn't
  // look empty.
  for (const float x : Numbers{-20 + k, 25 + k})
    pen.Curve({{x - 11, 8}, {x, 12}, {x + 11, 8}}, {},
              {.Line = Mix(look.Skin[1], Ink, 0.12f), .Width = 3, .Alpha = 0.5f, .Open = true});
}

void Teeth(Pen& pen, float x) {
  pen.Curve({{x - 24, 26, true}, {x, 30}, {x + 25, 24, true}, {x + 20, 40}, {x + 1, 50}, {x - 18, 41}}, Rgb(0x7A1730),
            {.Line = Ink, .Width = 2.8f});
  const Stroke line{.Line = Ink, .Width = 1};
  // Six upper teeth at steps of 7.4 reach from x - 21 to x + 23.2, inside the mouth's corners at x
  // - 24 and x + 25. The sine lets their roots sag with the lip.
  for (int i = 0; i < 6; ++i) {
    const float at = x - 21 + 7.4f * float(i), y = 27 + 2.4f * std::sin(float(i) * 0.6f);
    pen.Poly({{at, y}, {at + 7.2f, y}, {at + 3.6f, y + 9}}, Rgb(0xFFFFFF), line);
  }
  // The lower teeth point upwards. Their roots follow the curve of the lower lip, deepest in the
  // middle at 47.
  for (int i = 0; i < 5; ++i) {
    const float at = x - 15 + 6.4f * float(i), y = Of<float>({41, 45, 47, 46, 42}, i);
    pen.Poly({{at, y}, {at + 6, y}, {at + 3, y - 8}}, Rgb(0xFFFFFF), line);
  }
}

// Draws the mouths that belong to a mood alone. The rest goes to Mouth, which also looks at the
// attitude.
void Lips(Pen& pen, const FigureLook& look, float x) {
  const Stroke thin{.Line = Ink, .Width = 2.4f}, lip{.Line = Mix(Ink, Rgb(0x7A2030), 0.4f), .Width = 3, .Open = true};
  switch (look.Mood) {
    case Mood::Sing:
      pen.Curve({{x - 7, 33}, {x, 28}, {x + 7, 33}, {x + 6, 42}, {x, 46}, {x - 6, 42}}, Rgb(0x7A1730), thin);
      return pen.Oval(x, 42, 4, 2.4f, Rgb(0xFF8A8A));
    case Mood::Blow:
      // A small round opening and a faint puff beside it, on the side to which the face looks.
      pen.Oval(x + 5, 35, 4.6f, 5, Rgb(0x7A1730), thin);
      return pen.Oval(x + 20, 33, 9, 8, Rgb(0xFF7A7A), {.Alpha = 0.25f});
    case Mood::Bite:
      return Teeth(pen, x);
    case Mood::Smile:
      return pen.Curve({{x - 8, 34}, {x, 39}, {x + 9, 33}}, {}, lip);
    case Mood::Sleep:
      return pen.Curve({{x - 4, 36}, {x + 4, 36}}, {}, lip);
    default:
      return Mouth(pen, look, x);
  }
}

// The head from behind: hair covers the face.
void HeadFromBehind(Pen& pen, const FigureLook& look) {
  Piece(pen,
        {{-50, -12}, {-44, -44}, {0, -58}, {46, -44}, {52, -10}, {49, 16}, {37, 40}, {0, 52}, {-33, 39}, {-48, 18}},
        look.Skin);
  // Drawn after the skin here, so that the long hair falls over the head instead of behind it.
  BackHair(pen, look);
  // The first eight points are the crown of FringeOf, so the head keeps its upper outline when the
  // figure turns away. Change both together.
  const Outline hair = {{-57, 10}, {-62, -16},     {-52, -48}, {-22, -71},     {14, -74}, {45, -59},       {61, -28},
                        {61, 4},   {54, 40, true}, {34, 30},   {14, 52, true}, {-6, 34},  {-28, 50, true}, {-42, 30}};
  Piece(pen, hair, look.Hair);
  if (pen.Margin) return;
  Strands(pen, hair, {4, -72}, Mix(look.Hair[1], Ink, 0.2f), 0.6f, 0.5f);
}

}  // namespace

// A name sets either the mood or the attitude and leaves the other as it was, so two calls can
// combine them, such as "blink" and then "sly". An unknown name changes nothing. "grin" and "glad"
// mean the same.
void TakeFace(FigureLook& look, std::string_view face) {
  constexpr std::pair<std::string_view, Mood> moods[] = {
      {"hurt", Mood::Hurt},   {"blink", Mood::Blink}, {"spent", Mood::Spent}, {"gasp", Mood::Gasp},
      {"sleep", Mood::Sleep}, {"sing", Mood::Sing},   {"blow", Mood::Blow},   {"bite", Mood::Bite},
      {"smile", Mood::Smile}, {"lent", Mood::Lent},   {"away", Mood::Away}};
  constexpr std::pair<std::string_view, int> attitudes[] = {{"plain", 1}, {"firm", 2}, {"grin", 3},
                                                            {"glad", 3},  {"cool", 4}, {"sly", 5}};
  for (const auto& [name, mood] : moods)
    if (name == face) look.Mood = mood;
  for (const auto& [name, attitude] : attitudes)
    if (name == face) look.Attitude = attitude;
}

// Chooses between the faint face, closed eyes and open eyes. `k` moves each part by its own share,
// which makes the head look turned: with k = 7 the eyes are at -13 and 30.6, the nose starts at
// 13.4 and the mouth's middle is at 11.35. The far eye moves less and the nose most.
void Face(Pen& pen, const FigureLook& look, float k) {
  if (look.Mood == Mood::Lent) return LentFace(pen, look, k);
  if (look.Mood == Mood::Sleep || look.Mood == Mood::Sing) {
    ShutEye(pen, -20 + k, -1);
    ShutEye(pen, 25 + k * 0.8f, 1);
    pen.Poly({{5 + k * 1.2f, 19}, {9 + k * 1.2f, 25}, {4 + k * 1.2f, 25}}, Mix(look.Skin[1], Rgb(0xA03A50), 0.3f),
             {.Alpha = 0.8f});
    return Lips(pen, look, 4 + k * 1.05f);
  }
  Eye(pen, -20 + k, 9, 1, look, -1);
  // The far eye is narrowed to 0.88 of its width, as it is seen more from the side.
  Eye(pen, 25 + k * 0.8f, 9, 0.88f, look, 1);
  pen.Poly({{5 + k * 1.2f, 19}, {9 + k * 1.2f, 25}, {4 + k * 1.2f, 25}}, Mix(look.Skin[1], Rgb(0xA03A50), 0.3f),
           {.Alpha = 0.8f});
  Lips(pen, look, 4 + k * 1.05f);
}

// The colours are moved towards Hair[1] and ink, which sets this hair off from the fringe in plain
// look.Hair. Back must be from 0 to 8. The strands run halfway to a point inside the head, not up
// to the crown as in the fringe.
void BackHair(Pen& pen, const FigureLook& look) {
  const Color c = Mix(look.Hair[1], Ink, 0.25f);
  Piece(pen, Backs[look.Back], {Mix(look.Hair[0], look.Hair[1], 0.55f), c});
  Strands(pen, Backs[look.Back], {0, -20}, Mix(c, Ink, 0.55f), 0.5f, 0.55f);
}

// Each kind is drawn for one value of `behind` and ignored for the other, so a caller can pass
// both without knowing the kind. No value here stands for a bare head; the caller has to leave out
// the call then.
void Gear(Pen& pen, const FigureLook& look, bool behind) {
  const int kind = look.Gear;
  if (kind == Halo) return behind ? DrawHalo(pen, look) : void();
  if (kind == Wisps) return behind ? DrawWisps(pen, look) : void();
  // This must come before the table is read, because these kinds have no row in it.
  if (kind >= Flower) return behind ? void() : kind == Flower ? DrawFlower(pen, look) : DrawHat(pen, look);
  // A crown, a ribbon and the single horn sit on the hair. The horns, ears, antlers and wings that
  // come in pairs grow from behind it.
  const bool back = kind != Crown && kind != Ribbon && kind != SingleHorn;
  if (back != behind) return;
  const GearShape& gear = Gears[kind];
  const Tones colors[] = {
      {Rgb(0xFFF3D8), Rgb(0xC08A6A)}, look.Hair, {look.Tone.Light, look.Tone.Main}, {Rgb(0xFFE08A), Rgb(0xD98A1F)}};
  const auto put = [&](const Outline& shape, const Outline& inside) {
    Piece(pen, shape, colors[gear.Of]);
    // The inner part is a detail within the outline, so the margin doesn't need it.
    if (!inside.empty() && !pen.Margin) pen.Curve(inside, Down(look.Tone.Light, look.Tone.Main));
  };
  put(gear.Shape, gear.Inside);
  // The second copy is mirrored and also moved by 6, because the head is turned and its two sides
  // are not equally far from the centre. An empty inner part stays empty and is skipped by `put`.
  if (!gear.Once) put(Shifted(Mirrored(gear.Shape), -6), Shifted(Mirrored(gear.Inside), -6));
}

// Marks painted on the cheeks or the brow. `k`: how far the head is turned to the side.
static void PaintMarks(Pen& pen, const FigureLook& look, float k) {
  const Color M = look.Tone.Main;
  // Mark 0 paints both cheeks, 1 the brow, and 2 a streak under each eye. Other values leave the
  // skin bare. On the far side `k` counts for less, as in Face.
  if (look.Mark == 0) {
    pen.Curve({{-40 + k, 16, true}, {-30 + k, 22}, {-22 + k, 34, true}, {-32 + k, 28}}, M);
    pen.Curve({{42 + k * 0.5f, 16, true}, {36 + k * 0.5f, 22}, {30 + k * 0.5f, 34, true}, {40 + k * 0.4f, 27}}, M);
  }
  if (look.Mark == 1) {
    pen.Curve({{3 + k, -34, true}, {9 + k, -22}, {3 + k, -8, true}, {-3 + k, -22}}, M);
  }
  if (look.Mark == 2) {
    pen.Curve({{-24 + k, 22, true}, {-19 + k, 25}, {-20 + k, 44, true}, {-26 + k, 30}}, M);
    pen.Curve({{29 + k * 0.7f, 22, true}, {34 + k * 0.7f, 25}, {27 + k * 0.7f, 42, true}, {27 + k * 0.7f, 30}}, M);
  }
}

static void PaperMask(Pen& pen, const FigureLook& look, float k) {
  Piece(pen,
        {{-44, -20}, {0, -36}, {46, -18}, {49, 8}, {34 + k * 0.5f, 38}, {6 + k, 60}, {-24 + k * 0.3f, 42}, {-46, 10}},
        {Paper, Rgb(0xDCCFC6)}, {.Ink = 5});
  // The pattern is drawn for the left eye and mirrored for the right one, so m has the opposite
  // sign of that in Eye. The far half is narrowed by the same 0.88.
  for (const auto& [x, m, w] : Rows<3>{{-19 + k, 1, 1}, {25 + k * 0.8f, -1, 0.88f}}) {
    pen.Push(x, 6, 0, m * w, 1);
    pen.Curve({{-19, -9, true}, {-2, -6}, {12, 6, true}, {-6, 7}}, Ink);
    pen.Oval(-3, 0, 4, 4, look.Eye);
    pen.Curve({{-21, -20, true}, {-6, -19}, {12, -6, true}, {-8, -13}}, look.Tone.Main);
    pen.Curve({{-20, 18, true}, {-4, 20}, {4, 30, true}, {-10, 26}}, look.Tone.Main);
    pen.Pop();
  }
  pen.Curve({{2 + k * 1.1f, 22, true}, {9 + k * 1.1f, 26}, {4 + k * 1.1f, 30, true}, {0 + k, 27}}, Ink);
  pen.Curve({{-10 + k, 38}, {6 + k, 44}, {22 + k, 36}}, {}, {.Line = look.Tone.Deep, .Width = 3.4f, .Open = true});
  pen.Curve({{5 + k, -32, true}, {12 + k, -22}, {6 + k, -10, true}, {-1 + k, -22}}, look.Tone.Main);
}

void Head(Pen& pen, const FigureLook& look) {
  if (look.Mood == Mood::Away) return HeadFromBehind(pen, look);
  constexpr float k = 7;  // how far the head is turned to the side
  // A larger Jaw moves the two chin points apart: from 4 and 16 at j = 0, 12 units, to -2 and 22
  // at j = 6, 24 units. The chin gets just a little lower, and the cheeks widen by 0.7 of j.
  const float j = float(look.Build.Jaw);
  // The ear goes first, so that the head covers its inner edge. The other one is hidden, as the
  // face looks right.
  Piece(pen, {{-46, -4}, {-58, -8}, {-62, 8}, {-52, 22}, {-42, 18}}, look.Skin);
  Piece(pen,
        {{-50, -12},
         {-44, -44},
         {0, -58},
         {46, -44},
         {52, -10},
         {49, 16},
         {37 + k * 0.4f + j * 0.7f, 37},
         {9 + k + j, 52 + j * 0.2f},
         {-3 + k - j, 52 + j * 0.2f},
         {-33 - j * 0.7f, 39},
         {-48, 18}},
        look.Skin, {.ShiftX = 0, .ShiftY = 0});
  // The margin needs the outer shape alone. What follows lies within the head and would cost time
  // without changing it.
  if (pen.Margin) {
    Piece(pen, FringeOf(look.Fringe), look.Hair);
    return;
  }
  // The shadow of the fringe on the skin: the same outline, a little narrower and 6 lower, so the
  // tip (44, -6) falls on (41.4, 0.1). It comes before the face, so that it doesn't dim the eyes.
  pen.Curve(Map(FringeOf(look.Fringe), [&](const Knot& v) -> Knot { return {v.X * 0.94f, v.Y * 0.98f + 6, v.Sharp}; }),
            Mix(look.Skin[1], Rgb(0xC0506A), 0.25f), {.Alpha = 0.55f});
  pen.Oval(-27 + k, 26, 9, 5, Rgb(0xFF7A7A), {.Alpha = 0.38f});
  pen.Oval(32 + k * 0.7f, 26, 7, 5, Rgb(0xFF7A7A), {.Alpha = 0.38f});
  PaintMarks(pen, look, k);
  // The mask brings its own eyes and mouth and covers the marks and cheeks painted so far. Face
  // and Keepsake would show on top of it, so they are left out.
  if (look.Masked) {
    PaperMask(pen, look, k);
  } else {
    Face(pen, look, k);
    Keepsake(pen, look, k);
  }
  const Outline fr = FringeOf(look.Fringe);
  // The fringe comes after the face, so that its locks fall over brows and eyes.
  Piece(pen, fr, look.Hair);
  // The limit of 25 leaves out the low tips at the temples, such as (54, 44) and (-55, 46) in the
  // first fringe, whose strands would run down the sides of the face.
  Strands(pen, fr, {4, -72}, Mix(look.Hair[1], Ink, 0.2f), 0.55f, 0.5f, 25);
  // The shine on the hair: a smooth upper edge and a jagged lower one, the same for each fringe.
  // It is last, as it must lie over the strands.
  pen.Curve({{-46, -30},
             {-28, -48},
             {0, -54},
             {30, -46},
             {48, -26, true},
             {36, -34},
             {28, -28, true},
             {18, -40},
             {6, -34, true},
             {-6, -42},
             {-18, -34, true},
             {-30, -38},
             {-40, -22, true}},
            Mix(look.Hair[0], Rgb(0xFFFFFF), 0.62f), {.Alpha = 0.6f});
}
