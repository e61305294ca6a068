// The colours of attributes and rarities.
#pragma once
#include "game/art/pen.h"

struct AttributeTone {
  int Attribute;
  const char* Letter;
  Color Light, Main, Deep, Ground;
};
// Numbers as in the master data: Power 10 ... Support 70. An unknown number gives "none".
const AttributeTone& ToneOf(int attribute);

struct RarityMetal {
  int Rarity;
  const char* Letters;
  std::array<Color, 3> Metal;  // light, middle, dark
  float Glow;
};
const RarityMetal& MetalOf(int rarity);
// The rarity's metal as a gradient in this direction.
Paint Metal(Paint::Way way, int rarity);
