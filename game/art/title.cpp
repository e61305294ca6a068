/*
 * Paints the title picture in layers, in a space of 1334 by 750 units. The layers that move take
 * an optional time; without one they are drawn at rest. Motion is a function of that time alone,
 * with no state kept between frames, so frames can be drawn in any order. Whatever moves completes
 * whole cycles, or steps on to an identical position, within TitleRound, which lets the end join
 * the beginning.
 */
#include "game/art/title.h"

#include <cmath>

#include "game/art/scene.h"

namespace {

// Rarity is the same for everyone here, and a tool of -1 leaves the choice to LookOf.
constexpr TitlePerson MakePerson(int id, int race, int attribute, int attitude, int clothes, std::string_view pose,
                                 Point at, float scale, int tool = -1) {
  return {{.Id = id, .Race = race, .Attribute = attribute, .Rarity = 310, .Attitude = attitude, .Appearance = clothes},
          pose,
          at.X,
          at.Y,
          scale,
          tool};
}

// A wave that returns to its start after TitleRound seconds.
float Wave(float second, int rounds, float late = 0) {
  // Only a whole number of rounds closes the loop. The delay is a fraction of one cycle: 0.25 is a
  // quarter of a wave.
  return std::sin(2 * Pi * (second / TitleRound * float(rounds) - late));
}

// Adds breathing, and wind in hair and scarves.
Pose Alive(Pose pose, float second, float late) {
  // Three breaths in 8 seconds take about 2.7 seconds each, and two gusts take 4. The pose is a
  // copy, so the named pose stays as it was.
  const float breath = Wave(second, 3, late), wind = Wave(second, 2, late * 1.7f);
  pose.Torso += 1.3f * breath;
  // Head and hand trail the torso by 0.1 and 0.15 of a breath, about 0.27 and 0.4 seconds, so the
  // body doesn't move as one block.
  pose.Head -= 1.8f * Wave(second, 3, late + 0.1f);
  pose.NearArm += 2.5f * breath;
  pose.NearHand -= 3 * Wave(second, 3, late + 0.15f);
  pose.FarArm -= 2 * breath;
  pose.Wind += 9 * wind;
  return pose;
}

}  // namespace

std::span<const TitlePerson> TitlePeople() {
  // The later pair is larger and is drawn over the earlier one when the list is painted in order.
  // All four origins lie below the picture's lower edge at 750.
  static const TitlePerson people[] = {MakePerson(4050, 1, 10, 5, 8, "stand", {112, 776}, 1.4f, 7),
                                       MakePerson(4012, 2, 30, 3, 6, "point", {1240, 780}, -1.4f),
                                       MakePerson(5013, 2, 30, 3, 31, "lunge", {352, 838}, 1.66f),
                                       MakePerson(197194, 2, 70, 1, 7810, "point", {988, 838}, -1.66f)};
  return people;
}

void DrawTitleLandscape(Pen& pen) { DrawScene(pen, {Hour::Dusk, Place::Shrine, 3, 0.66f, 0.5f}); }

void DrawTitleLights(Pen& pen, std::optional<float> second) {
  constexpr int crest = 1000, rays = 16;
  const float round = second.value_or(0) / TitleRound;
  // One round turns the crest by a single petal, such as 60 degrees for six. That looks unchanged
  // at the end only while this count matches the petals Crest draws for the same number.
  const int petals = 3 + Pick(crest, 20, 6);
  pen.Push(667, 300, 12 + round * 360 / float(petals), 2.5f);
  Crest(pen, crest, Rgb(0xFFF0C0), true, {.Alpha = 0.16f});
  pen.Pop();
  for (int i = 0; i < rays; ++i) {
    // Over one round each ray moves on by one sixteenth of a circle, to where its neighbour began,
    // so the fan repeats without a jump.
    const float angle = (float(i) + round) * 2 * Pi / rays;
    pen.Poly(Wedge(667, 320, 900, angle, angle + 0.16f), Rgb(0xFFDF9A), {.Alpha = 0.07f});
  }
  // Three full swings in a round. An empty value, not a phase of 0, tells DrawLanterns that there
  // is no time.
  const auto sway = second ? std::optional(round * 3 * 2 * Pi) : std::nullopt;
  DrawLanterns(pen, {-20, 40}, {500, 18}, 7, 30, 1.15f, true, sway);
  DrawLanterns(pen, {834, 18}, {1354, 40}, 7, 30, 1.15f, true, sway);
}

void DrawTitlePerson(Pen& pen, const TitlePerson& one, std::optional<float> second) {
  FigureLook look = LookOf(one.Who);
  if (one.Tool >= 0) look.Tool = one.Tool;
  const Pose& pose = PoseNamed(one.Pose);
  // The sign of the scale mirrors only the width; the height takes the absolute value, or figures
  // looking left would stand on their heads.
  pen.Push(one.X, one.Y, 0, one.Scale, std::abs(one.Scale));
  // The place across the picture serves as the delay, about 0.08 at X = 112 and 0.93 at X = 1240,
  // so that the four don't breathe in step. Because of it, second 0 is not the same as the still
  // pose.
  DrawFigure(pen, look, second ? Alive(pose, *second, one.X / 1334) : pose);
  pen.Pop();
}

void DrawTitleShade(Pen& pen) { pen.Box(0, 560, 1334, 190, 0, Down(Fade(Ink, 0), Fade(Ink, 0.85f))); }
