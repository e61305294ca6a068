// The opening movie: lanterns are lit at dusk, five cards turn over, four characters step forward, and the game's name
// appears card by card. Everything happens on the beats of the title's music.
#include <array>
#include <cmath>

#include "engine/scene/ease.h"
#include "game/art/card.h"
#include "game/art/logo.h"
#include "game/art/scene.h"
#include "game/art/title.h"
#include "tools/movie_maker/film.h"

namespace {

// Draws the opening for any given second. DrawOpening picks the scene by beats: landscape and
// lanterns, the cards over them, the strips with characters, then the name. Scenes receive the
// time since their own start, so the times inside them are local, and flashes cover the cuts.
// Pictures given to studio.Put have a name, and what their lambdas draw does not depend on the
// time; movement belongs in the rectangle or in the pen's transformation.
constexpr float Beat = 60.f / 84;
constexpr SceneLook Evening{Hour::Dusk, Place::Shrine, 3, 0.66f, 0.5f};
constexpr Rect All{0, 0, FilmWidth, FilmHeight};

// The camera moves down from the sky to the hills. Near layers move more than far ones.
void DrawLandscape(Pen& pen, Studio& studio, float sunk) {
  studio.Put(pen, "sky", All, [](Pen& to) { DrawSky(to, Evening, FilmWidth, FilmHeight); });
  for (int layer = 0; layer < SceneLayers; ++layer) {
    // With sunk at 0 the farthest layer lies 90 too low and the nearest 510; at 1 all layers are
    // in place.
    const float near = float(layer) / (SceneLayers - 1), below = (1 - sunk) * (90 + 420 * near);
    studio.Put(pen, "layer" + std::to_string(layer), {0, below, FilmWidth, FilmHeight},
               [layer](Pen& to) { DrawLayer(to, Evening, layer, FilmWidth, FilmHeight); });
  }
}

// Hangs four ropes that drop in from 220 above, and lights their lanterns one after another.
// number runs on across the ropes, so the last of the 24 is fully lit at about 2.43 s, before the
// cards arrive at 2.86 s.
void LightLanterns(Pen& pen, float second) {
  struct Line {
    Point From, To;
    int Count;
    float Size;
  };
  constexpr Line lines[] = {{{-30, 40}, {667, 120}, 8, 1.4f},
                            {{667, 120}, {1364, 40}, 8, 1.4f},
                            {{-30, 300}, {380, 190}, 4, 1.1f},
                            {{954, 190}, {1364, 300}, 4, 1.1f}};
  int number = 0;
  for (const Line& line : lines) {
    const float come = At(Ease::OutCubic, Between(second, 0, 1.2f));
    pen.Push(0, -220 * (1 - come));
    // A straight line plus a parabola: the rope sags by 130 / 4 = 32.5 in its middle and by
    // nothing at its ends.
    const auto at = [&](float t) { return line.From + (line.To - line.From) * t + Point{0, 130 * t * (1 - t)}; };
    std::vector<Point> rope;
    for (int i = 0; i <= 16; ++i) rope.push_back(at(float(i) / 16));
    pen.Poly(rope, {}, {.Line = Ink, .Width = 2.4f * line.Size, .Open = true});
    for (int i = 0; i < line.Count; ++i, ++number) {
      // The half step keeps lanterns off the ends: with eight of them, t runs from 0.0625 to
      // 0.9375.
      const Point place = at((float(i) + 0.5f) / float(line.Count));
      const float lit = Between(second, 0.5f + 0.075f * float(number), 0.7f + 0.075f * float(number));
      pen.Push(place.X, place.Y, 4 * std::sin(second * 2.4f + float(i)));
      if (lit > 0) pen.Glow(0, 24 * line.Size, 90 * line.Size * lit, Rgb(0xFFB84A), 0.12f * lit);
      DrawLantern(pen, line.Size, i & 1, lit > 0.5f);
      // An unlit lantern is darkened by a veil, which goes at the same threshold that switches
      // DrawLantern to lit.
      if (lit <= 0.5f) pen.Oval(0, 24 * line.Size, 19 * line.Size, 19 * line.Size, Ink, {.Alpha = 0.55f});
      pen.Pop();
    }
    pen.Pop();
  }
}

// ---- cards

const std::array<Person, 5> Shown{
    {{.Id = 1001, .Race = 1, .Attribute = 10, .Rarity = 300, .Attitude = 3, .Style = 1},
     {.Id = 5013, .Race = 2, .Attribute = 30, .Rarity = 300, .Attitude = 3, .Appearance = 31},
     {.Id = 197194, .Race = 2, .Attribute = 70, .Rarity = 310, .Attitude = 1, .Appearance = 7810},
     {.Id = 3111, .Race = 1, .Attribute = 50, .Rarity = 300, .Attitude = 5, .Style = 2},
     {.Id = 4050, .Race = 1, .Attribute = 40, .Rarity = 300, .Attitude = 2, .Appearance = 8}}};

void TurnCards(Pen& pen, Studio& studio, float second) {
  Flash(pen, 0.5f * Between(second, 0, 0.4f), Rgb(0x0B1230));
  for (int i = 0; i < 16; ++i) {
    const float angle = (float(i) + second * 0.35f) * Pi / 8;
    pen.Poly(Wedge(667, 420, 1000, angle, angle + 0.16f), Rgb(0xFFDF9A), {.Alpha = 0.08f});
  }
  // Outer cards first and the middle one last, so that it lies on top where cards or their glow
  // meet.
  for (const int i : {0, 4, 1, 3, 2}) {
    const float side = float(i - 2),
                come = At(Ease::OutBack, Between(second, 0.07f * float(i), 0.6f + 0.07f * float(i)));
    // Cards turn from left to right, half a beat apart: the first after one beat, the last after
    // three. Each turn takes 0.3 s.
    const float turned = Between(second, Beat * (1 + 0.5f * float(i)), Beat * (1 + 0.5f * float(i)) + 0.3f);
    const float rise = std::sin(turned * Pi);
    // The turn is a horizontal squeeze: the cosine goes from 1 through 0 to -1, and its absolute
    // value is the breadth. Halfway the card stands on edge, and there the back is exchanged for
    // the face; 0.02 keeps the scale above zero. At a quarter of the turn the breadth is 0.71, the
    // card is 24 higher and its width is 243.
    const float breadth = std::max(0.02f, std::abs(std::cos(turned * Pi))), width = 236 + 10 * rise;
    const AttributeTone& tone = ToneOf(Shown[std::size_t(i)].Attribute);
    // The square of side makes a fan: the neighbours of the middle card lie 17 lower, the outer
    // ones 68.
    pen.Push(667 + side * 248, 392 + 17 * side * side + 700 * (1 - come) - 34 * rise, side * 5.5f, breadth, 1);
    if (turned > 0.5f) {
      pen.Glow(0, 0, 300, tone.Light, 0.5f * (1 - Between(second, Beat * 4 - 0.5f, Beat * 4)), 330);
      // The rectangle is a fifth wider than the card, centred on the pen. The 23.6 inside is the
      // left margin at width 236, so both must change together.
      studio.Put(
          pen, "card" + std::to_string(i), {-width * 0.6f, -width * 0.8f, width * 1.2f, width * 1.6f},
          [i](Pen& to) { DrawCard(to, Shown[std::size_t(i)], 23.6f, 31, 236, {.Bare = true}); }, 1, 1.1f);
    } else {
      studio.Put(pen, "back" + std::to_string(i), {-width / 2 - 2, -width * 2 / 3 - 2, width + 4, width * 4 / 3 + 4},
                 [&](Pen& to) {
                   to.Push(2, 2);
                   DrawCardBack(to, tone.Attribute, 300, 236);
                   to.Pop();
                 });
    }
    pen.Pop();
    // Sparkles begin 0.15 s into the turn, just when the face appears. Before and after their time
    // the loop's condition fails at once.
    const float spark = Between(second, Beat * (1 + 0.5f * float(i)) + 0.15f, Beat * (1 + 0.5f * float(i)) + 0.7f);
    for (int n = 0; n < 9 && spark > 0 && spark < 1; ++n) {
      const float angle = float(n) * 2 * Pi / 9 + float(i), way = 110 + 170 * At(Ease::OutCubic, spark);
      DrawSparkle(pen, 667 + side * 248 + std::cos(angle) * way, 380 + std::sin(angle) * way, 22 * (1 - spark),
                  tone.Light);
    }
  }
}

// ---- people

struct Strip {
  int Person;  // index in TitlePeople
  std::string_view Pose;
  // Scale replaces the size from TitlePeople. HeadY + 40 is where the head comes to lie below the
  // strip's top.
  float Scale, HeadY;
};
constexpr Strip Strips[] = {
    {2, "slash", 1.9f, 330}, {3, "cast", 1.9f, 340}, {0, "guard", 1.9f, 330}, {1, "raise", 1.9f, 350}};

// Lets one strip slide in on each beat, with a pattern, streaks and a character in it. Strips and
// attributes are both indexed by i, so their order and length must agree.
void StepForward(Pen& pen, Studio& studio, float second) {
  pen.Box(0, 0, FilmWidth, FilmHeight, 0, Rgb(0x0B1230));
  constexpr float width = 333.5f, slant = 110;
  constexpr int attributes[] = {30, 70, 10, 50};
  for (int i = 0; i < 4; ++i) {
    const float since = second - Beat * float(i);
    if (since <= 0) continue;
    const float come = At(Ease::OutCubic, Clamp01(since / 0.26f));
    const AttributeTone& tone = ToneOf(attributes[i]);
    // Even strips come from below, odd ones from above; the streaks inside run in the same
    // direction.
    const float left = width * float(i), off = (i % 2 ? -1 : 1) * 800 * (1 - come);
    // Neighbours share a slanted edge: strip 0 ends at 388.5 above and 278.5 below, which is where
    // strip 1 begins. The first and last strips reach past the picture's sides instead.
    const float lower = i == 0 ? left - slant : left - slant / 2, upper = left + slant / 2;
    const float lowerEnd = left + width - slant / 2,
                upperEnd = i == 3 ? left + width + slant : left + width + slant / 2;
    const std::vector<Point> strip{{i == 0 ? -5 : upper, off - 5},
                                   {upperEnd, off - 5},
                                   {lowerEnd + (i == 3 ? slant : 0), off + 755},
                                   {lower, off + 755}};
    // This Clip has no Push beside it; the Pop just before the two outlines ends it. The outlines
    // come after that, so their full width shows.
    pen.To.Clip(strip);
    pen.Box(left - slant, off, width + 2 * slant, 750, 0, Down(tone.Main, tone.Deep, tone.Ground));
    pen.Push(left - slant, off);
    DrawPattern(pen, attributes[i], width + 2 * slant, 750, 5 + i, 0.8f);
    pen.Pop();
    for (int n = 0; n < 12; ++n) {
      const float way = std::fmod(Share(n, i) + since * (0.9f + Share(n, 3)), 1.f);
      pen.Box(left - slant + Share(n, 40 + i) * (width + slant), off + 900 * (i % 2 ? way : 1 - way) - 150,
              5 + 8 * Share(n, 5), 150 + 130 * Share(n, 6), 4, tone.Light, {.Alpha = 0.28f});
    }
    pen.Glow(left + width / 2, off + 360, 300, tone.Light, 0.6f, 340);
    const Strip& who = Strips[i];
    const float drift = 14 * since, scale = 1 + 0.012f * since;
    pen.Push(left + width / 2 + (i % 2 ? drift : -drift), off + who.HeadY + 40, 0, scale);
    studio.Put(pen, "person" + std::to_string(i), {-420, -420, 840, 1080}, [&](Pen& to) {
      const TitlePerson& one = TitlePeople()[std::size_t(who.Person)];
      FigureLook look = LookOf(one.Who);
      if (one.Tool >= 0) look.Tool = one.Tool;
      const Pose& pose = PoseNamed(who.Pose);
      // Only the sign of the title's scale is used, to keep the direction in which the character
      // faces.
      const float side = one.Scale < 0 ? -1 : 1;
      // Moved down by the head's height, the figure has its head at (420, 420), which the
      // rectangle's corner of -420 puts on the pen's origin. So the slow growth is centred on the
      // head.
      to.Push(420, 420 + HeadHeight(look, pose) * who.Scale, 0, side * who.Scale, who.Scale);
      DrawFigure(to, look, pose);
      to.Pop();
    });
    pen.Pop();
    if (come < 1 || since < 0.4f)
      pen.Box(left - slant, off, width + 2 * slant, 750, 0, Rgb(0xFFFFFF),
              {.Alpha = 0.8f * (1 - Clamp01(since / 0.4f))});
    pen.Pop();
    pen.Poly(strip, {}, {.Line = Rgb(0xFFFAF0), .Width = 9});
    pen.Poly(strip, {}, {.Line = Ink, .Width = 2.5f});
  }
}

// ---- the name

void FallIntoPlace(Pen& pen, Studio& studio, float second, float fromEnd) {
  const float around = TitleRound + fromEnd;  // ends with the first picture of the title's movie
  // The lights, persons and shade use the same calls and numbers as DrawTitle, so that this scene
  // can run into that loop. Change both together.
  studio.Put(pen, "title landscape", All, DrawTitleLandscape);
  DrawTitleLights(pen, around);
  RisingLights(pen, around, TitleRound, 34);
  int number = 0;
  // Taken by value, because X is shifted: persons come in from the side on which they stand.
  for (TitlePerson one : TitlePeople()) {
    const float come = At(Ease::OutBack, Between(second, 0.05f * float(number), 0.55f + 0.05f * float(number)));
    one.X += (one.X < 667 ? -1 : 1) * 620 * (1 - come);
    DrawTitlePerson(pen, one, around);
    ++number;
  }
  RisingLights(pen, around + 3, TitleRound, 12, Rgb(0xFFB84A));
  DrawTitleShade(pen);
  for (int i = 0; i < 4; ++i) {
    // A letter starts at 0.75 beats (0.54 s) and falls for 0.2 s, so it lands close to the full
    // beat at 0.71 s. The others follow at half beats.
    const float since = second - Beat * (0.75f + 0.5f * float(i)), fall = Clamp01(since / 0.2f);
    if (since <= 0) continue;
    const float x = (float(i) - 1.5f) * 172, size = 1 + 1.6f * (1 - At(Ease::InQuad, fall));
    // The shake starts from zero at landing, so there is no jump, and has lost nine tenths of its
    // strength after about 0.25 s.
    const float shake = fall < 1 ? 0 : 7 * std::exp(-9 * (since - 0.2f)) * std::sin(40 * (since - 0.2f));
    // The letter turns and shrinks around its own middle. The second Push takes x back, since the
    // picture holds the letter at its place within the whole name.
    pen.Push(667 + x, 208 + shake, 14 * (1 - fall), size, size, fall);
    pen.Push(-x, 0);
    studio.Put(pen, "letter" + std::to_string(i), {-400, -150, 800, 300}, [i](Pen& to) {
      to.Push(400, 150);
      DrawLogo(to, "星影奇譚", 164, std::size_t(i));
      to.Pop();
    });
    pen.Pop();
    pen.Pop();
    const float ring = Between(since, 0.2f, 0.55f);
    if (ring > 0 && ring < 1)
      pen.Oval(667 + x, 208, 90 + 130 * ring, 90 + 130 * ring, {},
               {.Line = Rgb(0xFFF3C4), .Width = 12 * (1 - ring), .Alpha = 1 - ring});
  }
}

}  // namespace

void DrawOpening(Pen& pen, Studio& studio, float second) {
  // The scenes change at about 2.86, 5.71 and 8.57 s.
  constexpr float cards = Beat * 4, people = Beat * 8, name = Beat * 12, length = 12;
  if (second < people) {
    DrawLandscape(pen, studio, At(Ease::InOutCubic, Between(second, 0, cards)));
    LightLanterns(pen, second);
    RisingLights(pen, second, 8, 30);
    if (second >= cards) TurnCards(pen, studio, second - cards);
  } else if (second < name) {
    StepForward(pen, studio, second - people);
  } else {
    // The last argument is the time relative to the film's end, from about -3.43 up to 0.
    FallIntoPlace(pen, studio, second - name, second - length);
  }
  Flash(pen, 1 - Between(second, 0, 0.6f), Rgb(0x0B1230));
  // Each cut is hidden by a flash that rises in the 0.12 s before it and fades in the 0.35 s after
  // it.
  for (const float change : {people, name}) {
    if (second < change)
      Flash(pen, Between(second, change - 0.12f, change));
    else
      Flash(pen, 1 - Between(second, change, change + 0.35f));
  }
}
