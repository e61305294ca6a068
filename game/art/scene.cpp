/*
 * Paints landscapes as stacked sheets of cut paper, along with stage props in the same style. A
 * SceneLook drives a landscape: the hour selects a row of colours, the place selects silhouettes
 * and roughness, and the seed feeds Share and Pick, which supply the variation. DrawScene paints
 * the sky and then the layers from far to near; the order matters because a nearer sheet covers
 * the lower parts of what lies behind it. SceneIn and LandscapeNamed turn text into a look and
 * draw nothing themselves.
 */
#include "game/art/scene.h"

#include <algorithm>
#include <cmath>

#include "game/art/family.h"

namespace {

struct HourTone {
  Color Top, Middle, Horizon;  // the sky
  Color Far, Near;             // paper layers
  Color Light;
};
// Rows stand in the order of the enum Hour, because DrawSky and DrawLayer use int(look.At) as the
// index. Swapping two rows compiles but swaps the colours of two hours.
constexpr HourTone Hours[] = {
    {Rgb(0x5672CF), Rgb(0xEAA0B9), Rgb(0xFFE6B8), Rgb(0xD99AB4), Rgb(0x3A2F66), Rgb(0xFFF4CF)},
    {Rgb(0x1F7FDC), Rgb(0x7FCAF5), Rgb(0xEAFCFF), Rgb(0x9FD0EA), Rgb(0x1C5570), Rgb(0xFFFFFF)},
    {Rgb(0x262A6E), Rgb(0xC64F72), Rgb(0xFFBC66), Rgb(0xC05F80), Rgb(0x1D1745), Rgb(0xFFE29A)},
    {Rgb(0x0A1130), Rgb(0x1D2F70), Rgb(0x5A72C4), Rgb(0x3C539F), Rgb(0x0A0F2A), Rgb(0xFFF2C4)},
    {Rgb(0x1A4A5C), Rgb(0x4FA39C), Rgb(0xD8F5D4), Rgb(0x7FC0B0), Rgb(0x0F3040), Rgb(0xF6FFE0)},
    {Rgb(0x26091F), Rgb(0xA5232F), Rgb(0xFFA247), Rgb(0xB53A3A), Rgb(0x22081D), Rgb(0xFFD98A)},
    {Rgb(0x5C7FB0), Rgb(0xB5CFE6), Rgb(0xFFFFFF), Rgb(0xC4D7EA), Rgb(0x3A5580), Rgb(0xFFFFFF)},
    {Rgb(0x120C33), Rgb(0x5A2F9C), Rgb(0xF08AC0), Rgb(0x7A48B0), Rgb(0x130C30), Rgb(0xFFD6F0)},
};
static_assert(std::size(Hours) == std::size_t(Hour::Void) + 1);

// Draws a silhouette about 100 high, with its foot at the origin. With a colour, its windows are lit.
using Lamp = std::optional<Color>;
using Stamp = void (*)(Pen&, Color, Lamp);

void Pine(Pen& pen, Color c, Lamp) {
  pen.Poly({{-3, 0},
            {-3, -18},
            {-27, -16},
            {-11, -42},
            {-21, -41},
            {-7, -68},
            {-14, -67},
            {0, -100},
            {14, -67},
            {7, -68},
            {21, -41},
            {11, -42},
            {27, -16},
            {3, -18},
            {3, 0}},
           c);
}

void Tree(Pen& pen, Color c, Lamp) {
  pen.Curve({{-5, 2, true},
             {-4, -34},
             {-32, -38},
             {-40, -62},
             {-20, -80},
             {0, -100},
             {22, -84},
             {40, -64},
             {30, -38},
             {5, -34},
             {6, 2, true}},
            c);
}

void House(Pen& pen, Color c, Lamp lamp) {
  pen.Poly({{-34, 0}, {-34, -34}, {34, -34}, {34, 0}}, c);
  pen.Curve({{-54, -30, true}, {-30, -42}, {-14, -64, true}, {14, -64, true}, {30, -42}, {54, -30, true}, {0, -36}}, c);
  for (float x : Numbers{-22, -6, 10}) {
    if (lamp) pen.Box(x, -24, 11, 15, 1, *lamp);
  }
}

// Stacks four storeys, 25 apart, narrowed by k to 1, 0.83, 0.66 and 0.49. A roof rises to y - 28,
// 3 above the foot of the next storey, so no gap opens between them.
void Tower(Pen& pen, Color c, Lamp lamp) {
  for (int i = 0; i < 4; ++i) {
    const float y = -float(i) * 25, k = 1 - float(i) * 0.17f;
    pen.Poly({{-17 * k, y}, {-17 * k, y - 18}, {17 * k, y - 18}, {17 * k, y}}, c);
    pen.Curve({{-36 * k, y - 13, true},
               {-20 * k, y - 19},
               {-10 * k, y - 28, true},
               {10 * k, y - 28, true},
               {20 * k, y - 19},
               {36 * k, y - 13, true},
               {0, y - 17}},
              c);
    if (lamp) pen.Box(-5 * k, y - 10, 10 * k, 8, 1, *lamp);
  }
  pen.Poly({{-1.5f, -100}, {0, -124}, {1.5f, -100}}, c);
}

void Gate(Pen& pen, Color c, Lamp) {
  pen.Poly({{-34, 0}, {-30, -84}, {-23, -84}, {-25, 0}}, c);
  pen.Poly({{34, 0}, {30, -84}, {23, -84}, {25, 0}}, c);
  pen.Curve({{-54, -98, true}, {0, -90}, {54, -98, true}, {50, -84, true}, {0, -80}, {-50, -84, true}}, c);
  pen.Box(-40, -70, 80, 8, 0, c);
}

// Stems are given as foot, height and lean. A leaf begins at the share k of both height and lean,
// which keeps it on the stem: x = -4, h = 120, b = 5 and k = 0.5 start it at (0.5, -60).
void Reed(Pen& pen, Color c, Lamp) {
  for (const auto& [x, h, b] : Rows<3>{{-18, 92, -6}, {-4, 120, 5}, {12, 100, 9}}) {
    pen.Curve(
        {{x, 2, true}, {x + b * 0.4f, -h * 0.5f}, {x + b, -h, true}, {x + b * 0.4f + 5, -h * 0.5f}, {x + 5, 2, true}},
        c);
    for (float k : Numbers{0.5f, 0.72f, 0.9f}) {
      pen.Curve({{x + b * k + 2, -h * k, true},
                 {x + b * k + 16, -h * k - 12},
                 {x + b * k + 32, -h * k - 8, true},
                 {x + b * k + 15, -h * k - 3}},
                c);
    }
  }
}

void Rock(Pen& pen, Color c, Lamp) {
  pen.Poly({{-40, 2}, {-30, -40}, {-16, -52}, {-8, -92}, {10, -100}, {18, -60}, {32, -44}, {42, 2}}, c);
}

void Spire(Pen& pen, Color c, Lamp lamp) {
  pen.Poly({{-12, 2}, {-9, -70}, {0, -118}, {9, -70}, {12, 2}}, c);
  pen.Poly({{8, 2}, {13, -40}, {20, -66}, {26, -40}, {30, 2}}, c);
  if (lamp) pen.Poly({{-3, -50}, {0, -66}, {3, -50}, {0, -40}}, *lamp);
}

// The silhouettes of a place, how rough its ridges are, and how many silhouettes stand there.
struct PlaceLook {
  // DrawLayer picks an entry by index, so a repeated one takes a larger part of the choice: House
  // fills three of the town's four slots.
  std::vector<Stamp> Stamps;
  float Rough, Many;
};
const PlaceLook Places[] = {
    {{Pine, Pine, Tree}, 60, 1},    {{House, House, Tower, House}, 16, 1.2f}, {{Pine, Gate, Tree, Tower}, 44, 0.8f},
    {{Reed, Reed, Tree}, 26, 1.3f}, {{Rock, Rock, Pine}, 90, 0.9f},           {{Spire, Rock, Spire}, 40, 1},
};
static_assert(std::size(Places) == std::size_t(Place::Ruins) + 1);

// Decides both whether DrawSky scatters stars and whether DrawLayer lights windows. Fire counts as
// dark; dawn, mist and snow do not.
bool IsDark(Hour hour) { return hour == Hour::Night || hour == Hour::Dusk || hour == Hour::Void || hour == Hour::Fire; }

// Adds a long, a middle and a short wave with weights of 0.6, 0.28 and 0.08, so the result stays
// within 0.96 of rough on either side of zero. Equal arguments give equal heights, which lets
// silhouettes and sheets follow one line.
float Ridge(int seed, int layer, float x, float rough) {
  const float i = float(layer);
  return rough * (std::sin(x * 0.0041f * (1 + i * 0.16f) + Share(seed, layer) * 7) * 0.6f +
                  std::sin(x * 0.0113f + Share(seed, layer + 9) * 7) * 0.28f + std::sin(x * 0.031f + i) * 0.08f);
}

}  // namespace

// The strips sit at y - h, y and y + h and touch without overlapping, so their alpha does not add
// up. The whole band is 3h high.
void DrawMistBand(Pen& pen, float x, float y, float w, float h, Color color, float alpha) {
  pen.Box(x + w * 0.12f, y - h, w * 0.5f, h, h / 2, color, {.Alpha = alpha});
  pen.Box(x, y, w, h, h / 2, color, {.Alpha = alpha});
  pen.Box(x + w * 0.34f, y + h, w * 0.48f, h, h / 2, color, {.Alpha = alpha});
}

void DrawSky(Pen& pen, const SceneLook& look, float w, float h) {
  const HourTone& tone = Hours[int(look.At)];
  const int seed = look.Seed;
  const float horizon = look.Horizon * h;
  // The horizon colour is reached slightly below the horizon: at 0.58 the stops are 0, 0.418, 0.64
  // and 1. The cap of 0.98 keeps the third stop before the last.
  pen.Box(0, 0, w, h, 0,
          {Paint::Down, std::vector<Paint::Stop>{{tone.Top, 0},
                                                 {tone.Middle, look.Horizon * 0.72f},
                                                 {tone.Horizon, std::min(0.98f, look.Horizon + 0.06f)},
                                                 {tone.Horizon, 1}}});
  // The hour is part of the loop condition, so light hours draw no stars. The indices for Share
  // start 100 apart, which keeps the 60 stars from sharing a draw.
  for (int i = 0; IsDark(look.At) && i < 60; ++i) {
    const float r = 0.8f + Share(seed, 500 + i) * 1.5f;
    pen.Oval(Share(seed, 300 + i) * w, Share(seed, 400 + i) * horizon * 0.7f, r, r, Rgb(0xFFFFFF),
             {.Alpha = 0.25f + 0.6f * Share(seed, 600 + i)});
  }
  // Sun or moon, made of three paper discs.
  const float x = w * (look.Light >= 0 ? look.Light : 0.2f + 0.6f * Share(seed, 5)),
              y = horizon * (0.3f + 0.25f * Share(seed, 6)), r = h * 0.1f;
  pen.Glow(x, y, r * 4.6f, tone.Light, 0.55f);
  pen.Oval(x, y, r * 1.7f, r * 1.7f, tone.Light, {.Alpha = 0.16f});
  pen.Oval(x, y, r * 1.3f, r * 1.3f, tone.Light, {.Alpha = 0.25f});
  pen.Oval(x, y, r, r, Down(Rgb(0xFFFFFF), tone.Light));
  for (int i = 0; i < 4; ++i) {
    const float n = float(i);
    DrawMistBand(pen, Share(seed, 20 + i) * w - 160, horizon * (0.12f + 0.2f * n) + 20, 260 + 240 * Share(seed, 30 + i),
                 13 + n * 2, tone.Light, 0.2f + n * 0.05f);
  }
}

// Paints one sheet and the silhouettes that stand on it. Expects a layer from 0 to SceneLayers -
// 1, so that t runs from 0 for the farthest to 1 for the nearest. The sheet comes after the
// silhouettes, because it has to hide their feet.
void DrawLayer(Pen& pen, const SceneLook& look, int layer, float w, float h) {
  const HourTone& tone = Hours[int(look.At)];
  const PlaceLook& place = Places[int(look.Where)];
  const int seed = look.Seed, last = SceneLayers - 1;
  const float t = float(layer) / float(last), horizon = look.Horizon * h;
  const Color paper = Mix(tone.Far, tone.Near, t), lower = Mix(paper, tone.Horizon, 0.34f * (1 - t));
  // The square of t crowds far ridges near the horizon. With h = 750 and a horizon at 435, layers
  // 0, 2 and 4 lie at about 405, 500 and 737.
  const float middle = horizon + (h - horizon) * (t * t * 0.9f + t * 0.06f) - 30 * (1 - t);
  const float scale = (0.5f + 1.5f * t * t + 0.25f * t) * h / 750, rough = place.Rough * (1.5f - t * 1.1f) * h / 750;
  // Ridge gets x in the units of a picture 750 high, so the ridge keeps its shape at other sizes.
  const auto top = [&](float x) { return middle - Ridge(seed, layer, x / h * 750, rough); };

  // Rounds to the nearest whole number: in the nearest layer the hills get 5 silhouettes, from
  // 5.4.
  const int count = int(std::floor((15 - float(layer) * 2.4f) * place.Many + 0.5f));
  const Lamp lamp =
      IsDark(look.At) && layer > 0 && layer < last ? Lamp(Mix(tone.Light, Rgb(0xFFB347), 0.45f)) : std::nullopt;
  for (int j = 0; j < count; ++j) {
    const float x = (float(j) + 0.15f + 0.7f * Share(seed, layer * 50 + j)) * w / float(count);
    if (layer == last && x > w * 0.16f && x < w * 0.84f) continue;  // the nearest layer stays empty in the middle
    const float k = scale * (0.6f + 0.55f * Share(seed, layer * 70 + j + 1));
    // Sinks the foot 4 below the ridge, where the sheet covers it. The negative horizontal scale
    // mirrors a silhouette.
    pen.Push(x, top(x) + 4, 0, k * (Share(seed, j) < 0.5f ? -1.0f : 1.0f), k);
    place.Stamps[std::size_t(Pick(seed, layer * 90 + j, int(place.Stamps.size())))](pen, Mix(paper, Ink, 0.06f), lamp);
    pen.Pop();
  }
  // Follows the ridge in steps of 22 and closes below the picture, with an overhang at the sides.
  // The parameter hides the colour also named lower, which the last Poly call below uses outside
  // this lambda.
  const auto sheet = [&](float lower) {
    std::vector<Point> points;
    for (float x = -20; x <= w + 20; x += 22) points.push_back({x, top(x) + lower});
    points.push_back({w + 20, h + 10});
    points.push_back({-20, h + 10});
    return points;
  };
  // A negative offset lifts the outline above the ridge. The opaque sheets cover the rest, so the
  // two shadows remain as a fringe 7 high, darker in its lower 3.
  pen.Poly(sheet(-7), Ink, {.Alpha = 0.05f + 0.05f * t});  // shadow on the layer behind
  pen.Poly(sheet(-3), Ink, {.Alpha = 0.08f + 0.05f * t});
  pen.Poly(sheet(0), Mix(paper, tone.Light, 0.3f));  // a lit edge, then the sheet
  pen.Poly(sheet(2), Down(paper, lower));
  if (layer == last) return;
  const float n = float(layer);
  DrawMistBand(pen, Share(seed, 80 + layer) * w * 0.8f - 80, middle + 34 + n * 12, 340 + n * 120, 12 + n * 3,
               Mix(tone.Horizon, paper, 0.25f), 0.34f);
}

void DrawScene(Pen& pen, const SceneLook& look, float w, float h) {
  pen.Clip(0, 0, w, h);
  DrawSky(pen, look, w, h);
  for (int layer = 0; layer < SceneLayers; ++layer) DrawLayer(pen, look, layer, w, h);
  pen.Pop();
}

void DrawLantern(Pen& pen, float k, bool pale, bool lit) {
  if (lit) pen.Glow(0, 24 * k, 62 * k, pale ? Rgb(0xFFB84A) : Rgb(0xFF6A3C), 0.5f);
  pen.Box(-8 * k, 3 * k, 16 * k, 6 * k, 2 * k, Ink);
  pen.Box(-8 * k, 39 * k, 16 * k, 6 * k, 2 * k, Ink);
  pen.Oval(0, 24 * k, 18 * k, 18 * k, pale ? Down(Rgb(0xFFF3CF), Rgb(0xFFC65C)) : Down(Rgb(0xFF9A6A), Rgb(0xE8432F)),
           {.Line = Ink, .Width = 2 * k});
  for (float q : Numbers{-8, 0, 8}) pen.Box(-16.5f * k, (24 + q) * k, 33 * k, 1.3f * k, 0, Ink, {.Alpha = 0.22f});
}

void DrawBoards(Pen& pen, Rect place, int count) {
  const auto [x, y, w, h] = place;
  pen.Box(x, y, w, h, 0, Down(Rgb(0xC07A52), Rgb(0x7A3A38), Rgb(0x4A2034)));
  for (int i = 1; i < count; ++i) {
    // The lower end lies 1.25 times as far from the centre, so the boards widen towards the
    // viewer. With x = 0, w = 400 and count = 4, the first seam runs from 100 to 75.
    const float a = x + w * float(i) / float(count), b = x + w / 2 + (a - x - w / 2) * 1.25f;
    pen.Poly({{a, y}, {a + 1.5f, y}, {b + 2, y + h}, {b, y + h}}, Ink, {.Alpha = 0.3f});
  }
  pen.Box(x, y - 3, w, 5, 0, Rgb(0xFFD9A0));
  pen.Box(x, y + 2, w, 6, 0, Ink, {.Alpha = 0.28f});
}

void DrawCurtain(Pen& pen, Point size) {
  const float w = size.X, h = size.Y;
  // out moves the right side alone; the left side stays at -10. One shape thus serves the cloth
  // and, 9 further right, its shadow.
  const auto outline = [&](float out) -> Outline {
    return {{-10, -10, true},
            {w + out, -10, true},
            {w - 14 + out, h * 0.3f},
            {w * 0.44f + out, h * 0.62f},
            {w * 0.42f + out, h * 0.68f, true},
            {w * 0.66f + out, h * 0.84f},
            {w * 0.7f + out, h + 10, true},
            {-10, h + 10, true}};
  };
  pen.Curve(outline(9), Ink, {.Alpha = 0.4f});
  pen.Curve(outline(0), Across(Rgb(0x6A1028), Rgb(0xB8262E), Rgb(0xE8502F)), {.Line = Ink, .Width = 3});
  for (const float q : Numbers{0.22f, 0.44f, 0.66f, 0.86f}) {
    pen.Curve({{w * q, -6, true},
               {w * (q - 0.03f), h * 0.3f},
               {w * q * 0.46f, h * 0.63f, true},
               {w * (q + 0.05f) * 0.5f, h * 0.63f, true},
               {w * (q + 0.05f), h * 0.3f},
               {w * (q + 0.08f), -6, true}},
              Rgb(0x5A0C26), {.Alpha = 0.34f});
  }
  pen.Curve({{-10, h * 0.62f, true},
             {w * 0.2f, h * 0.655f},
             {w * 0.47f, h * 0.62f, true},
             {w * 0.47f, h * 0.675f, true},
             {w * 0.2f, h * 0.71f},
             {-10, h * 0.675f, true}},
            Down(Rgb(0xFFE9A0), Rgb(0xE8962A)), {.Line = Ink, .Width = 2.5f});
  pen.Curve({{w * 0.42f, h * 0.665f, true},
             {w * 0.36f, h * 0.76f, true},
             {w * 0.5f, h * 0.76f, true},
             {w * 0.46f, h * 0.665f, true}},
            Down(Rgb(0xF5A52A), Rgb(0xC06A16)), {.Line = Ink, .Width = 2.5f});
  pen.Oval(w * 0.44f, h * 0.65f, 12, 14, Down(Rgb(0xFFF3B8), Rgb(0xE8962A)), {.Line = Ink, .Width = 2.5f});
}

void DrawLanterns(Pen& pen, Point from, Point to, int count, float sag, float k, bool lit, std::optional<float> sway) {
  // A straight line plus a parabola that is 0 at both ends and equals sag in the middle; at t =
  // 0.25 it is three quarters of sag.
  const auto at = [&](float t) { return from + (to - from) * t + Point{0, sag * 4 * t * (1 - t)}; };
  std::vector<Point> rope;
  for (int i = 0; i <= 16; ++i) rope.push_back(at(float(i) / 16));
  pen.Poly(rope, {}, {.Line = Ink, .Width = 2.4f * k, .Open = true});
  for (int i = 0; i < count; ++i) {
    // Lamps hang in the middle of equal parts, four of them at 0.125, 0.375, 0.625 and 0.875. A
    // count of 0 leaves the bare rope.
    const auto [x, y] = at((float(i) + 0.5f) / float(count));
    pen.Push(x, y, sway ? 3 * std::sin(*sway + float(i) * 0.8f) : 0);
    DrawLantern(pen, k, i & 1, lit);
    pen.Pop();
  }
}

namespace {

// Gives the enum value at the position of the name, so the names must follow the enum's order. An
// unknown name gives the value 0, here Dawn or Hills.
template <class T, std::size_t N>
T Named(std::string_view name, const std::string_view (&names)[N]) {
  const auto found = std::ranges::find(names, name);
  return found == std::end(names) ? T(0) : T(found - std::begin(names));
}

}  // namespace

// The horizon and the position of the light may follow, in percent: scene/dusk/town/21/56/30.
SceneLook SceneIn(const Words& address) {
  constexpr std::string_view hours[] = {"dawn", "day", "dusk", "night", "mist", "fire", "snow", "void"};
  constexpr std::string_view places[] = {"hills", "town", "shrine", "grove", "cliffs", "ruins"};
  SceneLook look{Named<Hour>(address.At(1), hours), Named<Place>(address.At(2), places),
                 std::max(1, address.Number(3))};
  // Zero counts as not given and keeps the default of 0.58. The light below works the same way,
  // where the default leaves its position to the seed.
  if (const int horizon = address.Number(4)) look.Horizon = float(horizon) / 100;
  if (const int light = address.Number(5)) look.Light = float(light) / 100;
  return look;
}

// Tries a full scene address, the night prefix, the table of fights and finally a hash of the
// name. The prefix also works before an address or a name from the table.
SceneLook LandscapeNamed(std::string_view name) {
  if (name.starts_with("scene/")) return SceneIn(Words(name));
  if (constexpr std::string_view night = "night/"; name.starts_with(night)) {  // the same landscape at night
    SceneLook look = LandscapeNamed(name.substr(night.size()));
    look.At = Hour::Night;
    return look;
  }
  // The places of the story's fights.
  static const std::pair<std::string_view, SceneLook> known[] = {
      {"bg_ing_bt_00101", {Hour::Dusk, Place::Town, 33, 0.5f, 0.5f}},
      {"bg_ing_bt_00201", {Hour::Night, Place::Town, 12, 0.5f, 0.62f}},
      {"bg_ing_bt_00301", {Hour::Night, Place::Shrine, 27, 0.5f, 0.34f}},
      {"bg_ing_bt_01101", {Hour::Fire, Place::Cliffs, 18, 0.5f, 0.5f}},
      {"bg_ing_bt_01201", {Hour::Day, Place::Ruins, 41, 0.52f, 0.3f}},
      {"bg_ing_bt_01301", {Hour::Dawn, Place::Hills, 9, 0.52f, 0.7f}},
      {"bg_ing_bt_01401", {Hour::Void, Place::Ruins, 52, 0.5f, 0.5f}},
      {"bg_ing_bt_01501", {Hour::Mist, Place::Grove, 64, 0.5f, 0.4f}},
  };
  const auto found = std::ranges::find(known, name, [](const auto& one) { return one.first; });
  if (found != std::end(known)) return found->second;
  std::uint32_t hash = 2166136261u;
  for (const char c : name) hash = (hash ^ std::uint8_t(c)) * 16777619u;
  // Drops the top bit, so the int cannot be negative.
  const int id = int(hash & 0x7FFFFFFF);
  // 8 and 6 are the numbers of hours and places and have to change with the enums. Light is left
  // at its default, so the seed places it.
  return {Hour(Pick(id, 1, 8)), Place(Pick(id, 2, 6)), Pick(id, 3, 1000), 0.5f + 0.12f * Share(id, 4)};
}
