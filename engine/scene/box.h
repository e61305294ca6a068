// How a layout places a box.
#pragma once
#include <string_view>

#include "engine/draw/geometry.h"

// A length: in canvas units, in percent of the available space, or as long as the content.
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
  float Grow = 0;                                       // its share of the free space in a row or column
  Side AlignX = Side::None, AlignY = Side::None;        // None: fills a stack, or the width of a column
  Length AtX{Length::Units, 0}, AtY{Length::Units, 0};  // offset from the aligned place
  bool Floats = false;                                  // may lie over its parent's edge and takes no space there

  Flow Children = Flow::Column;
  float Gap = 0;
  Edges Pad;
  Side Pack = Side::Start;  // where a row or column puts its children when space is left
  int Columns = 1;          // for a grid
};

// Reads "120", "50%" or "-" (as long as the content). False for anything else.
bool ReadLength(std::string_view text, Length& length);
