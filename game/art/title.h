// The title: four people under lanterns at dusk. It stands still as a picture and moves in the title's movie.
#pragma once
#include <span>

#include "game/art/figure.h"

// After so many seconds everything is where it was.
inline constexpr float TitleRound = 8;

struct TitlePerson {
  Person Who;
  std::string_view Pose;
  float X, Y, Scale;  // a scale below 0 looks left
  int Tool = -1;      // in place of the usual one
};
std::span<const TitlePerson> TitlePeople();

// From back to front; without a time they stand still.
void DrawTitleLandscape(Pen& pen);
void DrawTitleLights(Pen& pen, std::optional<float> second = {});
void DrawTitlePerson(Pen& pen, const TitlePerson& one, std::optional<float> second = {});
void DrawTitleShade(Pen& pen);  // so that texts can be read on the lower edge
