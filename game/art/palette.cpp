#include "game/art/palette.h"

#include <algorithm>

namespace {

constexpr AttributeTone Attributes[] = {
    {10, "力", Rgb(0xFFB08A), Rgb(0xF2452F), Rgb(0xA3142B), Rgb(0x3D0B24)},
    {20, "硬", Rgb(0xFFD98A), Rgb(0xD98A1F), Rgb(0x87480F), Rgb(0x33190F)},
    {30, "速", Rgb(0xA9F1FF), Rgb(0x1AA7E8), Rgb(0x0C5AA8), Rgb(0x0A2350)},
    {40, "気", Rgb(0xD9C2FF), Rgb(0x7C55E6), Rgb(0x42259E), Rgb(0x1C1150)},
    {50, "技", Rgb(0xB7F5C8), Rgb(0x18A873), Rgb(0x0A6457), Rgb(0x062F38)},
    {60, "無", Rgb(0xEEF2FA), Rgb(0x8390A8), Rgb(0x4A556F), Rgb(0x1B2338)},
    {70, "補", Rgb(0xFFD3E4), Rgb(0xEE6A9F), Rgb(0xA32F70), Rgb(0x3C1240)},
};

constexpr RarityMetal Rarities[] = {
    {100, "N", {Rgb(0xE9EDF5), Rgb(0xA9B3C6), Rgb(0x6A7690)}, 0.25f},
    {200, "R", {Rgb(0xFFD9B8), Rgb(0xD58A52), Rgb(0x8A4526)}, 0.4f},
    {210, "R+", {Rgb(0xFFFFFF), Rgb(0xA9CBE6), Rgb(0x52749E)}, 0.5f},
    {300, "SR", {Rgb(0xFFF3B8), Rgb(0xF5B92E), Rgb(0xA8600C)}, 0.75f},
    {310, "SR+", {Rgb(0xFFE27A), Rgb(0xFF7FB2), Rgb(0x6FB8FF)}, 1},
};

}  // namespace

const AttributeTone& ToneOf(int attribute) {
  const auto found = std::ranges::find(Attributes, attribute, &AttributeTone::Attribute);
  return found == std::end(Attributes) ? Attributes[5] : *found;
}

const RarityMetal& MetalOf(int rarity) {
  const auto found = std::ranges::find(Rarities, rarity, &RarityMetal::Rarity);
  return found == std::end(Rarities) ? Rarities[0] : *found;
}

Paint Metal(Paint::Way way, int rarity) {
  if (rarity == 310) {
    return {way, {Rgb(0xFFE88A), Rgb(0xFF9FC0), Rgb(0xC79BFF), Rgb(0x7FD8FF), Rgb(0xA8F5C8), Rgb(0xFFE88A)}};
  }
  const auto& metal = MetalOf(rarity).Metal;
  return {way, {metal[0], metal[1], metal[0], metal[2]}};
}
