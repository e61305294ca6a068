// How a box finds its place among others.
#pragma once
#include <string_view>

#include "engine/draw/geometry.h"

// A length in canvas units, a share of the room, or whatever the content needs.
struct Length {
  enum Kind { Content, Units, Share } Is = Content;
  float Value = 0;
  float In(float room, float content) const { return Is == Units ? Value : Is == Share ? room * Value / 100 : content; }
  bool operator==(const Length&) const = default;
};

enum class Flow { Stack, Row, Column, Grid };
enum class Side { None, Start, Center, End };

struct Edges {
  float Left = 0, Top = 0, Right = 0, Bottom = 0;
  bool operator==(const Edges&) const = default;
};

struct BoxRules {
  Length Width, Height;
  float Grow = 0;                                       // its share of what a row or column leaves
  Side AlignX = Side::None, AlignY = Side::None;        // its own place; None fills a stack and the breadth of a column
  Length AtX{Length::Units, 0}, AtY{Length::Units, 0};  // moved from there
  bool Floats = false;                                  // lies over the edge of its parent, which gives it no room

  Flow Children = Flow::Column;
  float Gap = 0;
  Edges Pad;
  Side Pack = Side::Start;  // where a row or column gathers its children
  int Columns = 1;          // of a grid
};

// Reads "120", "50%" or "-" (as the content needs). False when it is none of them.
bool ReadLength(std::string_view text, Length& length);
