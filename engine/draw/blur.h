#pragma once
#include <cstdint>

// `strength` is the standard deviation in pixels. With four channels the pixels are premultiplied colours, with one
// they are a mask.
template <int Channels>
void Blur(std::uint8_t* pixels, int width, int height, int pitch, float strength);
