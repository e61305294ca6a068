// The title's scene: four characters under lanterns at dusk. A still picture, or animated in the title's movie.
#pragma once
#include <span>

#include "game/art/figure.h"

// Seconds after which the animation repeats.
inline constexpr float TitleRound = 8;

struct TitlePerson {
  Person Who;
  std::string_view Pose;
  float X, Y, Scale;  // a negative scale looks left
  int Tool = -1;      // instead of the character's own; -1: none
};
std::span<const TitlePerson> TitlePeople();

// From back to front. Without a time they stand still.
void DrawTitleLandscape(Pen& pen);
void DrawTitleLights(Pen& pen, std::optional<float> second = {});
void DrawTitlePerson(Pen& pen, const TitlePerson& one, std::optional<float> second = {});
void DrawTitleShade(Pen& pen);  // darkens the lower edge, for the texts there
