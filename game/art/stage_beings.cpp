/*
 * Paints cut-paper figures: a mask, a constellation and a lamp bearer made from a character's
 * looks, several creatures, and a firework. The table at the end ties each function to an address
 * prefix, and StageBeings hands out that table. The first three receive the whole request, read
 * parts of its address themselves and place their own origin; the rest are template arguments of
 * Piece and get a pen and a state number, which some ignore. Nothing is kept between calls. Shapes
 * are painted from back to front, so the order of the calls decides what covers what.
 */
#include <algorithm>
#include <cmath>

#include "game/art/cut_paper.h"
#include "game/art/puppet.h"
#include "game/art/scene.h"

namespace {

constexpr Color White = Rgb(0xFFFFFF), Gold = Rgb(0xFFC23A), Red = Rgb(0xE8432F);

// ---- Lent faces

// The decoration of a festival mask: none, fox ears, small horns, a spotted cloth, a flower, cat ears.
void Trimming(Pen& pen, int kind) {
  // Kind 0 draws nothing. The 3 added to each x shifts ears and horns to the right to match the
  // face, whose outline runs from -50 to 54.
  const Stroke line{.Line = Ink, .Width = 4};
  for (const float side : Numbers{-1, 1}) {
    if (kind == 1)
      pen.Curve({{side * 16 + 3, -54, true}, {side * 30 + 3, -104, true}, {side * 52 + 3, -40, true}}, Paper, line);
    if (kind == 1) pen.Curve({{side * 26 + 3, -58, true}, {side * 32 + 3, -88, true}, {side * 44 + 3, -50, true}}, Red);
    if (kind == 2)
      pen.Curve({{side * 18 + 3, -52, true}, {side * 34 + 3, -96, true}, {side * 42 + 3, -46, true}},
                Down(Rgb(0xFFF3B8), Rgb(0xE8962A)), line);
    if (kind == 5) pen.Poly({{side * 14 + 3, -56}, {side * 40 + 3, -90}, {side * 54 + 3, -36}}, Paper, line);
  }
  if (kind == 4) {
    // Five petals: 1.257 is a fifth of a full circle in radians.
    for (int i = 0; i < 5; ++i)
      pen.Oval(-36 + 12 * std::cos(float(i) * 1.257f), -46 + 12 * std::sin(float(i) * 1.257f), 9, 9, Rgb(0xFF9AC0),
               {.Line = Ink, .Width = 2.5f});
    pen.Oval(-36, -46, 7, 7, Rgb(0xFFD34D), {.Line = Ink, .Width = 2});
  }
  if (kind != 3) return;
  pen.Curve({{-56, -22, true}, {-50, -56}, {0, -70}, {52, -56}, {60, -22, true}, {0, -34}},
            Down(Rgb(0x4A70D8), Rgb(0x24357F)), line);
  // 0.63 times 5 is about pi, so the six dots follow one arc of the cloth: y -44 at both ends and
  // about -51 in the middle.
  for (int i = 0; i < 6; ++i) pen.Oval(-40 + 17 * float(i), -44 - 7 * std::sin(float(i) * 0.63f), 4, 4, Paper);
}

// stage/mask/KIND/APPEARANCE/FACE: a character's eyes and mouth on white paper.
void Mask(const Request& r) {
  // The remainder folds larger numbers into the six kinds: 8 becomes 2, the horns.
  const int kind = r.Address.Number(2) % 6;
  FigureLook look = LookOf(r.Who);
  look.Masked = false, look.Mark = look.Extra = 99, look.Skin = {Rgb(0xFFFDF8), Rgb(0xE8D8D0)};
  TakeFace(look, r.Address.At(4));
  const Outline face = {{-50, -14}, {-44, -44}, {0, -57}, {48, -44}, {54, -12}, {48, 20},
                        {37, 40},   {12, 56},   {0, 56},  {-30, 41}, {-49, 20}};
  r.To.Push(r.Size.X / 2, r.Size.Y / 2 - 4);
  // Two ribbons, each painted twice: ink 5.4 wide, then red 3 wide, which leaves an ink edge of
  // 1.2 on both sides. Multiplying x moves them outwards left and right alike, since -47 is
  // negative. They come before the face, which hides their upper ends.
  for (const float x : Numbers{-47, 51})
    for (const bool ink : {true, false})
      Line(r.To, {{x, 0}, {x * 1.14f, 30}, {x * 1.04f, 62}, {x * 1.18f, 88}}, ink ? Ink : Red, ink ? 5.4f : 3);
  // The cloth, kind 3, lies over the finished face and waits until after the features; the other
  // trimmings go first and stand behind the paper.
  if (kind != 3) Trimming(r.To, kind);
  CutPaper(r.To, face, Down(White, Rgb(0xECDCD4), Rgb(0xC9B4BC)), 5);
  for (const auto& [x, radius] : Rows<2>{{-20, 11}, {36, 9}})
    r.To.Oval(x, 27, radius, 7, Rgb(0xFF5A5A), {.Alpha = 0.6f});
  Face(r.To, look, 7);
  if (kind == 3)
    Trimming(r.To, kind);
  else
    r.To.Curve({{10, -44, true}, {17, -34}, {10, -22, true}, {3, -34}}, kind == 2 ? Red : look.Tone.Main);
  r.To.Pop();
}

// stage/starfigure/POSE/APPEARANCE: a character as a constellation, with joints as stars and bones as lines.
void StarFigure(const Request& r) {
  const Pose& pose = PoseNamed(HasPose(r.Address.At(2)) ? r.Address.At(2) : "cast");
  const Color light = Rgb(0xFFF3C4);
  r.To.Push(r.Size.X / 2, r.Size.Y - 20);
  // One place for each doll part, filled with the spot where that piece's own origin lands, which
  // serves as its joint. The part's number is the index and has to stay below 20; a part that the
  // doll lacks stays at (0, 0).
  std::array<Point, 20> joints{};
  for (const DollPiece& piece : PiecesOf(LookOf(r.Who), pose)) joints[std::size_t(piece.Part)] = piece.At({0, 0});
  const auto at = [&](DollPart part) { return joints[std::size_t(part)]; };
  const auto end = [&](DollPart part, DollPart) { return at(part); };
  const Point hip = at(DollPart::Torso), head = at(DollPart::Head);
  std::vector<std::vector<Point>> bones = {{hip, head}};
  for (const auto& [upper, lower] : {std::pair{DollPart::NearUpperArm, DollPart::NearForearm},
                                     {DollPart::FarUpperArm, DollPart::FarForearm},
                                     {DollPart::NearThigh, DollPart::NearShin},
                                     {DollPart::FarThigh, DollPart::FarShin}}) {
    // The tips of hands and feet are not looked up but reached by going on in a straight line from
    // the upper joint through the lower one, 0.95 times as far. From (0, 0) with a joint at (10,
    // 20) the tip is (19.5, 39).
    const Point from = at(upper), joint = end(lower, upper), tip = joint + (joint - from) * 0.95f;
    // Legs start at the hip; arms start 62% of the way from hip to head, which stands for the
    // shoulders.
    bones.push_back({upper == DollPart::NearThigh || upper == DollPart::FarThigh ? hip : (hip + (head - hip) * 0.62f),
                     from, joint, tip});
  }
  for (const auto& bone : bones) r.To.Poly(bone, {}, {.Line = light, .Width = 2.5f, .Alpha = 0.75f, .Open = true});
  // The stars follow in a second pass so that they lie over the bone lines. A joint shared by
  // several bones is painted again for each: the hip is in three of them, so its glow builds up.
  for (const auto& bone : bones)
    for (const Point& star : bone) {
      r.To.Glow(star.X, star.Y, 20, Rgb(0x9FC4FF), 0.9f);
      r.To.Poly(Star(4, 11, 3.4f, 0, star), White);
    }
  r.To.Oval(head.X, head.Y, 44, 46, {}, {.Line = light, .Width = 2.5f, .Alpha = 0.7f});
  r.To.Pop();
}

// stage/parade/0/APPEARANCE: a character walking, with a lamp on a stick.
void Parade(const Request& r) {
  r.To.Push(r.Size.X / 2, r.Size.Y - 12);
  Line(r.To, {{40, -150}, {96, -330}}, Ink, 9);
  r.To.Push(96, -330, 0, 1.9f);
  DrawLantern(r.To, 1, r.Address.Number(3) % 20 == 1);
  r.To.Pop();
  FigureLook look = LookOf(r.Who);
  look.EmptyHanded = true;
  DrawFigure(r.To, look, PoseNamed("run"), 5);
  r.To.Pop();
}

// ---- Animals

// The curve along which a paper whale leaps. Its tail is at 0, its head at 1.
struct Arch {
  static constexpr float Rx = 520, Ry = 330, Thick = 112;
  // Maps a place on the whale to the picture. The angle runs from -182 degrees at the tail over
  // the top of an ellipse to -26 at the head. The aside is measured along the ellipse's outward
  // normal in units of Thick: positive lies towards the back, negative towards the belly. At 0.59
  // the angle is about -90, so aside 0 gives (0, -330) and aside 1 gives (0, -442).
  static Point At(float along, float aside) {
    const float angle = (-182 + 156 * along) * Pi / 180, c = std::cos(angle), s = std::sin(angle),
                n = std::hypot(c / Rx, s / Ry);
    return {Rx * c + aside * Thick * (c / Rx) / n, Ry * s + aside * Thick * (s / Ry) / n};
  }
  // Half the thickness at t, in units of Thick: 0.05 at the tail, a peak of 1.13 at 0.6, where
  // both branches meet, and 0 from 1.01 on. The max calls keep negative values away from pow and
  // sqrt, which would return NaN.
  static float Body(float t) {
    return t < 0.6f ? 0.05f + 1.08f * std::pow(std::sin(std::max(0.0f, t) / 0.6f * Pi / 2), 1.3f)
                    : 1.13f * std::sqrt(std::max(0.0f, 1 - std::pow((t - 0.6f) / 0.41f, 2.5f)));
  }
  static float Up(float t) { return Body(t) * 1.02f; }
  // The belly is deeper towards the head: its factor stays at 0.88 up to t 0.3 and climbs to 1.04
  // at 0.7 and beyond.
  static float Low(float t) { return -Body(t) * (0.88f + 0.16f * std::min(1.0f, std::max(0.0f, t - 0.3f) * 2.5f)); }
  static float Angle(float t, float aside) {
    const Point way = At(t + 0.01f, aside) - At(t - 0.01f, aside);
    return std::atan2(way.Y, way.X) * 180 / Pi;
  }
  // Appends steps + 1 smooth knots and does not clear the outline first. The start may be larger
  // than the end: a closed shape is made by running one edge forwards and the other back into the
  // same outline. The number of steps must be above zero because it is a divisor.
  template <class Function>
  static void Run(Outline& to, Function aside, float from, float end, int steps) {
    for (int i = 0; i <= steps; ++i) {
      const float t = from + (end - from) * float(i) / float(steps);
      const Point p = At(t, aside(t));
      to.push_back({p.X, p.Y});
    }
  }
  // Sets a part drawn around (0, 0) on the body, turned with the curve there plus a turn of its
  // own. The part's origin lands on At(t, aside), so it has to be its joint. Sharp is copied with
  // each knot; without it the tips of the tail would be rounded.
  static Outline Put(const Outline& part, float t, float aside, float turn, float size = 1) {
    const Matrix to =
        Matrix::Move(At(t, aside).X, At(t, aside).Y) * Matrix::Turn(Angle(t, aside) + turn) * Matrix::Scale(size, size);
    return Map(part, [&](const Knot& v) -> Knot {
      const Point p = to({v.X, v.Y});
      return {p.X, p.Y, v.Sharp};
    });
  }
};

void Whale(Pen& pen, int) {
  pen.Push(0, 150);
  const Paint skin = Down(Rgb(0x4A5FD0), Rgb(0x2A2F8C), Rgb(0x161650));
  Outline body, belly, back, sea;
  Arch::Run(body, Arch::Up, 0.02f, 1.005f, 34);
  Arch::Run(body, Arch::Low, 1.005f, 0.02f, 34);
  Arch::Run(belly, [](float t) { return -0.28f - 0.14f * std::sin(t * 5); }, 0.3f, 0.985f, 18);
  Arch::Run(belly, [](float t) { return Arch::Low(t) + 0.02f; }, 0.97f, 0.3f, 18);
  Arch::Run(back, [](float t) { return Arch::Up(t) - 0.06f; }, 0.1f, 0.9f, 14);
  Arch::Run(back, [](float t) { return Arch::Up(t) - 0.2f; }, 0.9f, 0.1f, 14);
  for (int i = 0; i <= 12; ++i) {  // the sea on its back
    // Thirteen waves between t 0.14 and 0.74, each a sharp crest and a round dip. The smallest of
    // the three terms sets the height, so they swell from a third at the tail end to full and
    // shrink to 0.6 / 3.4, about 0.18, at the other.
    const float t = 0.14f + 0.05f * float(i),
                high = 0.42f * std::min({1.0f, (float(i) + 0.8f) / 2.4f, (12.6f - float(i)) / 3.4f});
    const Point crest = Arch::At(t + 0.012f, Arch::Up(t) + 0.1f + high * (0.8f + 0.4f * Share(7, i))),
                dip = Arch::At(t + 0.034f, Arch::Up(t) + 0.05f + high * 0.3f);
    sea.push_back({crest.X, crest.Y, true});
    sea.push_back({dip.X, dip.Y});
  }
  Arch::Run(sea, [](float t) { return Arch::Up(t) - 0.3f; }, 0.8f, 0.12f, 14);
  const Outline tail = Arch::Put({{6, -10, true},
                                  {-30, -26},
                                  {-70, -74},
                                  {-128, -92, true},
                                  {-112, -46},
                                  {-74, -6},
                                  {-112, 40},
                                  {-126, 88, true},
                                  {-70, 72},
                                  {-30, 26},
                                  {6, 10, true}},
                                 0.03f, 0, 0);
  // One outline serves twice: first in dark paper behind the body, and at the end in lighter paper
  // over it.
  const Outline fin = {{-30, 0}, {-24, 60}, {-44, 120}, {-92, 168, true}, {-16, 150}, {32, 90}, {34, 4}};
  CutPaper(pen, Arch::Put(fin, 0.7f, -0.72f, -26, 0.9f), Down(Rgb(0x2A2F8C), Rgb(0x14124A)));
  CutPaper(pen, sea, Down(Rgb(0xD8F0FF), Rgb(0x6FB0F0), Rgb(0x2F5CC0)), 4);
  for (const auto& [t, size] :
       Rows<2>{{0.33f, 0.8f}, {0.42f, 1.2f}, {0.5f, 1}, {0.58f, 0.8f}}) {  // the port on its back
    const Point at = Arch::At(t, Arch::Up(t) + 0.4f);
    pen.Push(at.X, at.Y, Arch::Angle(t, 1), size);
    pen.Glow(0, -30, 70, Rgb(0xFFB84A), 0.6f);
    CutPaper(pen, SharpPaper({{-24, 8}, {-24, -34}, {-36, -34}, {0, -70}, {36, -34}, {24, -34}, {24, 8}}),
             Down(Rgb(0x5A3A90), Rgb(0x2A1C5A)), 3);
    pen.Box(-9, -26, 18, 20, 2, Rgb(0xFFD34D));
    pen.Pop();
  }
  CutPaper(pen, tail, skin);
  CutPaper(pen, body, skin);
  Glue(pen, belly, Down(Rgb(0xFFFAF0), Rgb(0xE0D8F4), Rgb(0xB0A0DC)));
  // Pleat i lies i sevenths of the way towards the belly's lower edge. Each starts a bit later and
  // ends a bit earlier than the one before: the first runs from 0.372 to 0.961, the sixth from
  // 0.432 to 0.941.
  for (int i = 1; i < 7; ++i) {
    Outline pleat;
    Arch::Run(
        pleat, [i](float t) { return -0.34f - 0.1f * std::sin(t * 5) + (Arch::Low(t) + 0.34f) * float(i) / 7; },
        0.36f + 0.012f * float(i), 0.965f - 0.004f * float(i), 14);
    Line(pen, pleat, Rgb(0x7A68B8), 3, 0.75f);
  }
  pen.Curve(back, Rgb(0x9FB4FF), {.Alpha = 0.5f});
  const Point eye = Arch::At(0.845f, 0.02f);
  pen.Push(eye.X, eye.Y, Arch::Angle(0.845f, 0));
  pen.Oval(0, 0, 17, 17, Paper, {.Line = Ink, .Width = 3});
  pen.Oval(2, 1, 11, 12, Down(Rgb(0x2A1A6A), Rgb(0x7C55E6)));
  pen.Oval(-2, -4, 4.5f, 5, White);
  pen.Curve({{-24, -2, true}, {-4, -23}, {22, -8, true}, {0, -17}}, Ink);
  pen.Oval(-20, 28, 17, 9, Rgb(0xFF9AC0), {.Alpha = 0.7f});
  pen.Pop();
  CutPaper(pen, Arch::Put(fin, 0.63f, -0.62f, 8, 1.05f), Down(Rgb(0x5A70E0), Rgb(0x2A2F8C), Rgb(0x1A1860)));
  pen.Pop();
}

void TigerFace(Pen& pen, bool isPainted) {
  const Outline head = {{0, -112},        {52, -106},  {98, -74},        {118, -20}, {142, 22, true},  {116, 32},
                        {132, 68, true},  {98, 70},    {96, 106, true},  {58, 108},  {30, 136},        {0, 142},
                        {-30, 136},       {-58, 108},  {-96, 106, true}, {-98, 70},  {-132, 68, true}, {-116, 32},
                        {-142, 22, true}, {-118, -20}, {-98, -74},       {-52, -106}};
  for (const float side : Numbers{-1, 1}) {
    CutPaper(pen, SideOf({{52, -84}, {62, -134}, {104, -142}, {124, -100}, {104, -52}}, side),
             Down(Rgb(0xE0A050), Rgb(0xF2C98A)), 6);
    pen.Curve(SideOf({{72, -88}, {76, -118}, {100, -122}, {108, -96}, {96, -70}}, side), Ink);
  }
  CutPaper(pen, head, Down(Rgb(0xEAB066), Rgb(0xF8DCA8), Rgb(0xFFFAF0), White), 7);
  for (const float side : Numbers{-1, 1}) {
    pen.Curve(SideOf({{16, -46}, {44, -70}, {78, -48}, {62, -30}, {26, -26}}, side), White, {.Alpha = 0.92f});
    pen.Curve(SideOf({{34, 26}, {84, 2}, {112, 34}, {92, 78}, {48, 92}}, side), White, {.Alpha = 0.9f});
    for (const auto& [stripe, width] :
         std::initializer_list<std::pair<Outline, float>>{{{{112, -30}, {88, -26}, {70, -10}}, 17},
                                                          {{{122, 4}, {96, 4}, {78, 14}}, 17},
                                                          {{{122, 42}, {100, 36}, {82, 38}}, 15},
                                                          {{{108, 78}, {92, 66}, {78, 62}}, 13},
                                                          {{{88, -88}, {74, -74}, {62, -76}}, 15},
                                                          {{{24, -106}, {34, -88}, {54, -84}}, 14}})
      BrushStroke(pen, SideOf(stripe, side), width);
    BrushStroke(pen, SideOf({{14, -34}, {42, -62}, {88, -44}}, side), 17);
    pen.Curve(SideOf({{18, -10, true}, {42, -36}, {76, -32, true}, {62, -6}, {38, 2}}, side), Ink);
    pen.Curve(SideOf({{27, -11, true}, {44, -28}, {68, -27, true}, {58, -9}, {40, -4}}, side),
              isPainted ? Down(White, White) : Down(White, Rgb(0xFFD34D), Rgb(0xF08A1F)));
    pen.Oval(side * 47, -17, 5, 9, Ink);
  }
  for (const auto& [y, width] : Rows<2>{{-92, 54}, {-72, 44}, {-52, 30}})
    BrushStroke(pen, {{-width / 2, y + 4}, {0, y - 3}, {width / 2, y + 4}}, 12);
  Glue(pen, {{-52, 60, true}, {0, 52}, {52, 60, true}, {46, 104}, {22, 126}, {0, 130}, {-22, 126}, {-46, 104}},
       Down(Rgb(0x5A0C26), Rgb(0xA3142B)), 6);
  Glue(pen, {{-24, 122}, {-18, 98}, {0, 92}, {18, 98}, {24, 122}, {0, 128}}, Down(Rgb(0xFF9AB0), Rgb(0xEE5A7A)));
  for (const float side : Numbers{-1, 1}) {
    // The fangs start at y 58 and the muzzle, glued on next, reaches down to 70, so it hides their
    // roots.
    Glue(pen, SideOf({{22, 58, true}, {30, 92, true}, {40, 58, true}}, side), White, 3.5f);
    Glue(pen, SideOf({{0, 34, true}, {20, 32}, {50, 44}, {54, 62}, {28, 70}, {0, 58, true}}, side),
         Down(White, Rgb(0xF3E6D4)), 4.5f);
  }
  Glue(pen, {{-23, 18}, {0, 12}, {23, 18}, {11, 36}, {0, 42}, {-11, 36}}, Down(Rgb(0xFF8A8A), Rgb(0xC23A55)), 4.5f);
}

// 1: painted; 2: moves its eyes; 3: comes out of the picture, paws first.
void Tiger(Pen& pen, int state) {
  // A state other than 1 and 2 shows the paws, 0 included. They are painted before the head, which
  // overlaps them. The paw is described once: side -1 makes the horizontal scale negative and so
  // mirrors it.
  if (state != 1 && state != 2)
    for (const float side : Numbers{-1, 1}) {
      pen.Push(side * 150, 130, side * -14, side * 0.95f, 0.95f);
      CutPaper(pen,
               {{-30, -150},
                {-46, -70},
                {-66, -16},
                {-64, 30},
                {-34, 56},
                {4, 62},
                {44, 54},
                {68, 26},
                {64, -18},
                {44, -72},
                {34, -150}},
               Down(Rgb(0xF2C98A), Rgb(0xFFF2D8), White), 6);
      for (const float y : Numbers{-112, -82, -50}) BrushStroke(pen, {{-44, y + 8}, {-20, y + 18}, {6, y + 12}}, 15);
      for (const float x : Numbers{-38, 0, 38})
        Glue(pen, {{x - 9, 40, true}, {x - 4, 66}, {x + 3, 84, true}, {x + 9, 62}, {x + 9, 40, true}}, White, 4);
      pen.Pop();
    }
  pen.Push(0, -40);
  TigerFace(pen, state == 1);
  pen.Pop();
}

void Kitten(Pen& pen, int) {  // unfinished: only an outline
  const Stroke line{.Line = Ink, .Width = 7};
  pen.Curve({{-60, 40}, {-74, 96}, {70, 96}, {60, 36}}, Rgb(0xFFFFFF, 0.92f), line);
  for (const float side : Numbers{-1, 1})
    pen.Curve({{side * 28, -58, true}, {side * 62, -106, true}, {side * 74, -30, true}}, Rgb(0xFFFFFF, 0.92f), line);
  pen.Oval(0, -14, 84, 70, Rgb(0xFFFFFF, 0.95f), line);
  for (const float side : Numbers{-1, 1}) {
    pen.Oval(side * 30, -18, 11, 15, Ink);
    pen.Oval(side * 30 - 4, -24, 4, 4, White);
    for (const float y : Numbers{4, 16}) Line(pen, {{side * 50, y}, {side * 108, y - 6}}, Ink, 4);
  }
  Line(pen, {{-12, 14}, {-4, 22}, {0, 14}, {4, 22}, {12, 14}}, Ink, 5);
  pen.Oval(58, 76, 26, 18, Rgb(0xFFFFFF), line);
}
void PawPrint(Pen& pen, int) {
  pen.Oval(0, 18, 40, 32, Ink, {.Alpha = 0.85f});
  for (const auto& [x, y] : Rows<2>{{-44, -14}, {-16, -38}, {16, -38}, {44, -14}})
    pen.Oval(x, y, 13, 17, Ink, {.Alpha = 0.85f});
}
void InkStroke(Pen& pen, int) { BrushStroke(pen, {{-240, 10}, {-120, -14}, {40, 12}, {240, -6}}, 44); }

void Crane(Pen& pen, int state) {
  constexpr Color papers[] = {Rgb(0x18A873), Rgb(0xFFFAF0), Rgb(0xE8432F), Rgb(0xFFC23A), Rgb(0x9FD4FF)};
  const Color color = papers[state % 5];
  pen.Push(0, 40, 0, 0.19f);
  struct Facet {
    std::array<Point, 3> At;
    float Shade;
  };
  // Shade says how the paper's colour changes: below zero it is mixed with ink, above zero with
  // white. -0.3 gives 27% ink and 0.12 gives 24% white. Later facets cover earlier ones.
  for (const auto& [at, shade] : std::initializer_list<Facet>{{{{{-20, 0}, {146, -4}, {214, -392}}}, -0.3f},
                                                              {{{{-20, -24}, {-112, 84}, {-470, -150}}}, -0.2f},
                                                              {{{{24, -24}, {112, 84}, {392, -262}}}, 0.12f},
                                                              {{{{392, -262}, {330, -186}, {474, -150}}}, -0.34f},
                                                              {{{{-134, 0}, {0, 178}, {134, 0}}}, -0.18f},
                                                              {{{{-134, 2}, {104, 34}, {-226, -372}}}, 0.1f}})
    pen.Poly({at[0], at[1], at[2]}, shade < 0 ? Mix(color, Ink, -shade * 0.9f) : Mix(color, White, shade * 2),
             {.Line = Ink, .Width = 11});
  pen.Pop();
}

void Giant(Pen& pen, int state) {  // a cloud of sugar; 2: sleepy, 3: looks for a place to sit, 4: a bite is missing
  // The same five ovals in three passes. All the ink is down before the paper and all the paper
  // before the fill, so the double outline, 4 of ink and 9 of paper, runs around the whole cloud
  // and not through it. The three lists have to stay equal.
  for (const auto& [x, y, rx, ry] :
       Rows<4>{{-190, 40, 130, 110}, {190, 44, 134, 108}, {-90, -90, 150, 130}, {96, -84, 150, 126}, {0, 40, 240, 150}})
    pen.Oval(x, y, rx + 9, ry + 9, Ink);
  for (const auto& [x, y, rx, ry] :
       Rows<4>{{-190, 40, 130, 110}, {190, 44, 134, 108}, {-90, -90, 150, 130}, {96, -84, 150, 126}, {0, 40, 240, 150}})
    pen.Oval(x, y, rx + 5, ry + 5, Paper);
  for (const auto& [x, y, rx, ry] :
       Rows<4>{{-190, 40, 130, 110}, {190, 44, 134, 108}, {-90, -90, 150, 130}, {96, -84, 150, 126}, {0, 40, 240, 150}})
    pen.Oval(x, y, rx - 4, ry - 4, Down(White, Rgb(0xFFE0EE), Rgb(0xF0C0E0)));
  for (const float side : Numbers{-1, 1}) {
    if (state == 2)
      Line(pen, {{side * 62 - 26, -10}, {side * 62, 4}, {side * 62 + 26, -10}}, Ink, 9);
    else
      pen.Oval(side * 62, -10, 13, 19, Ink), pen.Oval(side * 62 - 4, -18, 5, 6, White);
    pen.Oval(side * 112, 34, 26, 15, Rgb(0xFF8AB0), {.Alpha = 0.6f});
  }
  if (state == 2)
    pen.Oval(0, 44, 17, 22, Rgb(0x7A1730), {.Line = Ink, .Width = 5});
  else
    Line(pen, {{-20, 32}, {0, 44}, {20, 32}}, Ink, 7);
}

void SteamDragon(Pen& pen, int) {  // with rosy cheeks
  const Rows<3> body = {{-250, 120, 62}, {-180, 60, 74}, {-100, 90, 84}, {-20, 40, 92}, {60, 60, 98}, {130, -20, 112}};
  for (const auto& [x, y, radius] : body) pen.Oval(x, y, radius + 12, radius + 8, Ink);
  for (const auto& [x, y, radius] : body) pen.Oval(x, y, radius + 8, radius + 4, Paper);
  for (const auto& [x, y, radius] : body) pen.Oval(x, y, radius, radius - 4, Down(White, Rgb(0xE4E8F8)));
  for (const float side : Numbers{-1, 1}) {
    Line(pen, {{130 + side * 40, -116}, {130 + side * 70, -160}, {130 + side * 60, -190}}, Ink, 20);
    Line(pen, {{130 + side * 40, -116}, {130 + side * 70, -160}, {130 + side * 60, -190}}, Gold, 11);
    pen.Oval(140 + side * 42, -40, 12, 17, Ink);
    pen.Oval(140 + side * 74, 0, 22, 13, Rgb(0xFF7A8A), {.Alpha = 0.75f});
    Line(pen, {{150 + side * 50, 30}, {150 + side * 130, 10}, {150 + side * 150, 50}}, Rgb(0xA8B0D0), 9);
  }
  Line(pen, {{104, 22}, {144, 44}, {186, 20}}, Ink, 8);
}

// A firework that opens around a word: paper strips with a dot at each end.
void Bloom(Pen& pen, int state) {
  const AttributeTone& tone = ToneOf(10 * (1 + state % 7));
  // One ring of strips: From and To are parts of the radius 190, Half is half a strip's width, and
  // Shift turns the ring by parts of a step. The middle ring's 0.5 puts its strips between those
  // of the others.
  struct Ring {
    float From, To, Half;
    Color Of;
    float Shift;
  };
  pen.Glow(0, 0, 250, tone.Main, 0.55f);
  for (const auto& [from, to, half, color, shift] :
       {Ring{0.44f, 1, 5, tone.Main, 0}, Ring{0.4f, 0.8f, 4.2f, tone.Light, 0.5f},
        Ring{0.36f, 0.6f, 3.2f, Rgb(0xFFFDF0), 0}})
    for (int i = 0; i < 26; ++i) {
      // 26 strips at pi / 13 make a full circle. int(7 * to) gives 7, 5 and 4, so the rings ask
      // Share for different numbers at the same i.
      const float angle = (float(i) + shift) * Pi / 13,
                  far = 190 * to * (0.92f + 0.14f * Share(state, i + int(7 * to)));
      // Turns a point of a strip into its direction and lets it sag with the square of the radius:
      // 1.4 at 95 but 5.8 at 190, so the ends seem to fall.
      const auto at = [&](float radius, float aside) {
        return Point{radius * std::cos(angle) - aside * std::sin(angle),
                     radius * std::sin(angle) + aside * std::cos(angle) + radius * radius * 0.00016f};
      };
      pen.Poly({at(190 * from, 0), at(far * 0.96f, -half), at(far * 1.02f, 0), at(far * 0.96f, half)}, color,
               {.Alpha = 0.95f});
      pen.Oval(at(far * 1.05f, 0).X, at(far * 1.05f, 0).Y, half * 1.15f, half * 1.15f,
               i & 1 ? Rgb(0xFFFDF0) : tone.Light);
    }
}

// APPEARANCE is part 3 of the first three addresses, counted from 0, and 3 is the number given to
// Worn; the two have to change together.
constexpr Family Families[] = {
    Fixed(Worn(3, {"stage/mask/", "", {{150, 210}, 4}, Mask})),
    Fixed(Worn(3, {"stage/starfigure/", "", {{360, 400}}, StarFigure})),
    Fixed(Worn(3, {"stage/parade/", "", {{380, 440}}, Parade})),
    Piece<Whale>("stage/whale/", 1420, 1000),
    Piece<Tiger>("stage/tiger/", 460, 430),
    Piece<Kitten>("stage/kitten/", 250, 240),
    Piece<PawPrint>("stage/pawprint/", 130, 120),
    Piece<InkStroke>("stage/stroke/", 500, 80),
    Piece<Crane>("stage/crane/", 190, 130),
    Piece<Giant>("stage/giant/", 680, 470),
    Piece<SteamDragon>("stage/steamdragon/", 680, 440),
    Piece<Bloom>("stage/bloom/", 500, 500),
};

}  // namespace

std::span<const Family> StageBeings() { return Families; }
