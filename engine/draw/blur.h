// Blurs pictures in memory.
#pragma once
#include <cstdint>

// `strength` is the standard deviation in pixels. Four channels: premultiplied colours; one: a mask.
template <int Channels>
void Blur(std::uint8_t* pixels, int width, int height, int pitch, float strength);
