// The choices for the home screen, each in a frame: characters, clothes, landscapes, music.
#include <algorithm>
#include <cmath>

#include "game/art/card.h"
#include "game/art/family.h"
#include "game/art/puppet.h"
#include "game/art/scene.h"
#include "game/art/widgets.h"

using namespace Colors;

namespace {

// Each painter here draws one kind of home screen picture from a Request, which carries the box
// size, the address, the character and the pen. The table at the end joins an address prefix and
// its default facts to a painter, and HomePictures hands that table out. Some painters measure
// from the requested size, while Dressed and Poster draw in a fixed design size and scale it. Clip
// and Push both open a level on the pen, so each needs its own Pop before the painter returns.
constexpr Color White = Rgb(0xFFFFFF), Cream = Rgb(0xFFE9A0);

// The frame. Its rim covers the corners of the picture.
void Frame(const Request& r) {
  const float w = r.Size.X, h = r.Size.Y;
  const bool isChosen = r.Address.Has("on");
  const Paint rim =
      isChosen ? Slanting(Rgb(0xFFF3B8), Rgb(0xF5B92E), Rgb(0xFFF3B8), Rgb(0xC87A16)) : Down(White, Rgb(0xE9DCC0));
  // Ink and rim follow the same path. The rim is 7 wide over 11 of ink, which leaves 2 units of
  // ink on either side, so the ink has to come first.
  r.To.Box(4, 4, w - 8, h - 8, 15, {}, {.Line = Ink, .Width = 11});
  r.To.Box(4, 4, w - 8, h - 8, 15, {}, {.Line = rim, .Width = 7});
}

// The shade starts 9 down but is only 2 shorter than the box, so it ends 7 below it and needs room
// outside.
void Shadow(const Request& r) { r.To.Soft(4, 9, r.Size.X - 8, r.Size.Y - 2, 18, 16, Ink, 0.6f); }

// The background of the label on the selected choice.
void Chosen(const Request& r) {
  // The radius is half the height of the inset box, which gives round ends: at a height of 42 the
  // box is 40 high and the radius 20.
  r.To.Box(1, 1, r.Size.X - 2, r.Size.Y - 2, r.Size.Y / 2 - 1, Rgb(0xE3F6EA), {.Line = Rgb(0x2FAE6A), .Width = 2.5f});
}

void Plate(const Request& r) {
  r.To.Box(0, 0, r.Size.X, r.Size.Y, 0, Paper0);
  r.To.Box(0, 0, r.Size.X, 3, 0, Ink);
}

// Changes its own look, not the person, to empty the hands. The point (x, y) is where the figure's
// origin lands.
void Doll(Pen& pen, const Person& who, float x, float y, float scale) {
  FigureLook look = LookOf(who);
  look.EmptyHanded = true;
  pen.Push(x, y, 0, scale);
  DrawFigure(pen, look, PoseNamed("stand"), 5);
  pen.Pop();
}

// dressed/1012: a character in these clothes. With "on": they are in use.
void Dressed(const Request& r) {
  const float w = 230, h = 180;
  // The larger ratio makes the design cover the whole box: at 460 by 180 the scale is 2 and the
  // design becomes 360 high. Poster takes the smaller ratio to fit inside instead.
  r.To.Push(0, 0, 0, std::max(r.Size.X / w, r.Size.Y / h));
  r.To.Clip(0, 0, w, h);
  r.To.Box(0, 0, w, h, 0,
           r.Address.Has("on") ? Down(Rgb(0x7C3FB0), Rgb(0xFFB98A)) : Down(Rgb(0x2C4AA8), Rgb(0xA9D8FF)));
  DrawRays(r.To, {w / 2, 96}, 300, 12, White, {.Alpha = 0.12f});
  // The origin lies 58 units below the design's lower edge, so the clip cuts the figure off there.
  Doll(r.To, r.Who, w / 2 - 6, 238, 0.68f);
  r.To.Pop();
  r.To.Pop();
}

// head/1042: head and shoulders, with the head's centre in the middle of the box.
void Head(const Request& r) {
  FigureLook look = LookOf(r.Who);
  look.EmptyHanded = true;
  const Pose& pose = PoseNamed("stand");
  const float scale = r.Size.Y / 300;
  // The clip begins 60 above the box and is 60 taller, so hair may rise out of the top while the
  // body still ends at the lower edge.
  r.To.Clip(0, -60, r.Size.X, r.Size.Y + 60);
  // HeadHeight must get the same look and pose that are drawn, and be scaled with them, or the
  // head leaves the centre.
  r.To.Push(r.Size.X / 2, r.Size.Y / 2 + HeadHeight(look, pose) * scale, 0, scale);
  DrawFigure(r.To, look, pose, 5);
  r.To.Pop();
  r.To.Pop();
}

void Worn(const Request& r) { Doll(r.To, r.Who, r.Size.X / 2, r.Size.Y * 0.98f, r.Size.Y / 430); }

void People(const Request& r) {
  r.To.Box(0, 0, r.Size.X, r.Size.Y, 0, Down(Rgb(0x3D1A6A), Rgb(0xB0508C)));
  r.To.Push(r.Size.X / 2, 108, 8, 1.7f);
  Crest(r.To, 20, Cream, true, {.Alpha = 0.2f});
  r.To.Pop();
}

void Wardrobe(const Request& r) {
  r.To.Box(0, 0, r.Size.X, r.Size.Y, 0, Down(Rgb(0x0C5AA8), Rgb(0xA9F1FF)));
  DrawRays(r.To, {r.Size.X / 2, 110}, 320, 12, White, {.Alpha = 0.14f});
  r.To.Box(20, 14, r.Size.X - 40, 8, 4, Down(Rgb(0xB5794A), Rgb(0x6E4230)), {.Line = Ink, .Width = 2});
}

void Album(const Request& r) {
  r.To.Box(0, 0, r.Size.X, r.Size.Y, 0, Down(Night1, Rgb(0x4A68D0)));
  DrawMistBand(r.To, 10, 40, 200, 14, White, 0.1f);
}

// photo/dusk/town/21: a landscape as a photo.
void Photo(const Request& r) {
  const float w = r.Size.X, h = r.Size.Y;
  r.To.Soft(7, 13, w - 14, h - 14, 10, 14, Ink, 0.7f);
  r.To.Box(0, 0, w, h, 10, Paper, {.Line = Ink, .Width = 2});
  // The clip leaves 7 units of paper as a border. The Push then moves the origin to its inner
  // corner, so the scene can be drawn from zero at the reduced size.
  r.To.Clip(7, 7, w - 14, h - 14, 5);
  r.To.Push(7, 7);
  SceneLook scene = SceneIn(r.Address);
  scene.Horizon = 0.56f;
  scene.Light = 0.3f;
  DrawScene(r.To, scene, w - 14, h - 14);
  r.To.Pop();
  r.To.Pop();
}

// tune/3: a piece of music, as paper lamps on five strings.
void Tune(const Request& r) {
  constexpr std::array<Color, 3> skies[] = {{Rgb(0x243474), Rgb(0x5A3F9C), Rgb(0xE0708A)},
                                            {Rgb(0x0B2A5C), Rgb(0x1C6A9A), Rgb(0x8FE0D0)},
                                            {Rgb(0x3A1440), Rgb(0xA32F50), Rgb(0xFFB98A)},
                                            {Rgb(0x101A4A), Rgb(0x2C4AA8), Rgb(0xB8A0F0)}};
  const int seed = r.Address.LastNumber();
  const float w = r.Size.X, h = r.Size.Y, gap = h * 0.085f, top = h * 0.3f;
  const auto& sky = skies[seed % std::ssize(skies)];
  // Strings and lamps share this curve, so the lamps follow the bend of the strings.
  const auto wave = [&](float x) { return std::sin(x / w * 5) * h * 0.05f; };
  r.To.Clip(0, 0, w, h);
  r.To.Box(0, 0, w, h, 0, Down(sky[0], sky[1], sky[2]));
  DrawMistBand(r.To, w * 0.05f, h * 0.2f, w * 0.5f, h * 0.04f, White, 0.1f);
  DrawMistBand(r.To, w * 0.5f, h * 0.8f, w * 0.45f, h * 0.04f, White, 0.12f);
  for (int string = 0; string < 5; ++string) {
    std::vector<Point> line;
    for (int i = 0; i <= 20; ++i) {
      const float x = float(i) * w / 20;
      line.push_back({x, top + float(string) * gap + wave(x)});
    }
    r.To.Poly(line, {}, {.Line = Cream, .Width = 2, .Alpha = 0.6f, .Open = true});
  }
  // About one lamp for every 62 units, but at least four: a width of 322 gives 5.
  const int count = std::max(4, int(std::lround(w / 62)));
  for (int i = 0; i < count; ++i) {
    const float x = w * (float(i) + 0.45f) / float(count), size = gap * 0.82f;
    // A pick of 0 lies 0.31 gaps below the first string and a pick of 6 lies 4.03 below, close to
    // the span of the five strings.
    const float y = top + (float(Pick(seed, i, 7)) + 0.5f) * gap * 0.62f + wave(x);
    r.To.Box(x + size * 0.74f, y - gap * 3, 3.5f, gap * 3, 1.5f, Ink);
    if (i % 2 == 1)
      r.To.Curve({{x + size * 0.74f + 2, y - gap * 3, true},
                  {x + size * 1.9f, y - gap * 2.2f},
                  {x + size * 1.7f, y - gap * 1.2f, true},
                  {x + size * 1.3f, y - gap * 2}},
                 Ink);
    r.To.Glow(x, y, size * 3, Rgb(0xFFB84A), 0.55f);
    r.To.Push(x, y, -12);
    r.To.Oval(0, 0, size * 1.1f, size * 0.86f, Down(Rgb(0xFFF6CF), i % 2 == 1 ? Rgb(0xFF9A3A) : Rgb(0xFF6A4A)),
              {.Line = Ink, .Width = 2.5f});
    r.To.Box(-size, -1, size * 2, 1.4f, 0, Ink, {.Alpha = 0.3f});
    r.To.Pop();
  }
  r.To.Pop();
}

// poster/dusk/town/12/1072/title/two lines/tag: a character invites the player to something.
void Poster(const Request& r) {
  const float w = 960, h = 590;
  r.To.Push(0, 0, 0, std::min(r.Size.X / w, r.Size.Y / h));
  r.To.Soft(6, 16, w - 12, h - 10, 24, 24, Ink, 0.7f);
  r.To.Box(0, 0, w, h, 24, Slanting(Rgb(0xFFF3B8), Rgb(0xF5B92E), Rgb(0xFFF3B8), Rgb(0xA8600C)),
           {.Line = Ink, .Width = 3});
  r.To.Clip(10, 10, w - 20, h - 20, 16);
  SceneLook scene = SceneIn(r.Address);
  scene.Horizon = 0.64f;
  scene.Light = 0.72f;
  DrawScene(r.To, scene, w, h);
  r.To.Push(690, 280, 10, 2.5f);
  Crest(r.To, r.Who.Id, Cream, true, {.Alpha = 0.3f});
  r.To.Pop();
  // Darkens the left side behind the text. It comes after the scene and crest but before the
  // lanterns and figure, which keep their full colour.
  r.To.Box(0, 0, w * 0.7f, h, 0, Across(Fade(Night0, 0.86f), Fade(Night0, 0.6f), Fade(Night0, 0)));
  DrawLanterns(r.To, {-20, 16}, {w + 20, 16}, 11, 26, 1);
  r.To.Push(752, 640, 0, 1.72f);
  DrawFigure(r.To, r.Who, PoseNamed("raise"), 5);
  r.To.Pop();
  r.To.Box(50, 108, 190, 42, 21, Red, {.Line = Paper, .Width = 3});
  // Address parts count from 0 at "poster", so the title is 5, the two lines are 6 and the tag is
  // 7.
  r.To.Text(r.Address.At(7), 145, 129, 23, {.Weight = 900, .Anchor = 'c', .Max = 166});
  r.To.Text(
      r.Address.At(5), 48, 222, 78,
      {.Weight = 900, .Fill = Down(Rgb(0xFFFBE0), Rgb(0xFFC23A)), .Line = Ink, .Width = 8, .Shadow = Ink, .Max = 500});
  const std::string_view text = r.Address.At(6), stop = "。";
  const std::size_t end = text.find(stop);
  // Splits after the first full stop, adding its size in bytes because it is longer than one char.
  // Without a stop, the first line takes all the text and the second is empty.
  const std::size_t first = end == text.npos ? text.size() : end + stop.size();
  float y = 318;
  for (const std::string_view line : {text.substr(0, first), text.substr(first)}) {
    r.To.Text(line, 52, y, 29, {.Weight = 900, .Line = Ink, .Width = 4, .Max = 470});
    y += 50;
  }
  r.To.Pop();
  r.To.Pop();
}

constexpr PictureFacts Room{{322, 298}};

// The number given to ::Worn matches the character's place in the address: 1 in dressed/1012, 4 in
// a poster. The leading colons are needed because the painter Worn above hides the global name.
constexpr Family Families[] = {
    {"home/frame", "", {{96, 96}, 2, 30}, Frame},
    {"home/shadow", "", {{96, 96}, 30, 36}, Shadow},
    {"home/worn", "", {{204, 42}, 2}, Chosen},
    {"home/plate", "", {{96, 96}}, Plate},
    {"home/people", "", Room, People},
    {"home/wardrobe", "", Room, Wardrobe},
    {"home/album", "", Room, Album},
    ::Worn(1, {"dressed/", "", {{230, 180}}, Dressed}),
    ::Worn(1, {"head/", "", {{300, 300}, 60}, Head}),
    ::Worn(1, {"worn/", "", {{500, 430}}, Worn}),
    ::Worn(4, {"poster/", "", {{960, 590}, 34}, Poster}),
    {"photo/", "", {{224, 170}, 16}, Photo},
    {"tune/", "", {{322, 226}}, Tune},
};

}  // namespace

// The span points into a constant table, so it stays valid for the whole run.
std::span<const Family> HomePictures() { return Families; }
