#include "engine/draw/blur.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <vector>

// The radii of three box blurs that together come close to a Gaussian blur: their variances add up.
static std::array<int, 3> BoxesFor(float strength) {
  const float ideal = std::sqrt(4 * strength * strength + 1);
  const int low = (int(ideal) - 1) / 2;
  const float size = float(2 * low + 1);
  const int lows = int(std::round((12 * strength * strength - 3 * size * size - 12 * size - 9) / (-4 * size - 4)));
  return {low + (lows < 1), low + (lows < 2), low + (lows < 3)};
}

template <int Channels>
void Blur(std::uint8_t* pixels, int width, int height, int pitch, float strength) {
  if (strength <= 0.2f || width <= 0 || height <= 0) return;  // too weak to see
  const std::array<int, 3> radii = BoxesFor(strength);
  const int most = std::max(width, height), edge = radii[2] + 1;
  // Padding with zeros on both ends saves a range check for each pixel.
  std::vector<std::uint32_t> line(std::size_t(most + 2 * edge) * Channels), out(line.size());
  const auto pass = [&](std::uint8_t* first, int count, int step) {
    const auto start = std::size_t(edge * Channels), end = start + std::size_t(count * Channels);
    std::fill(line.begin() + std::ptrdiff_t(end), line.end(), 0);
    std::fill(out.begin() + std::ptrdiff_t(end), out.end(), 0);
    for (int i = 0; i < count; ++i) {
      for (int c = 0; c < Channels; ++c) line[start + std::size_t(i * Channels + c)] = first[i * step + c] << 8;
    }
    for (const int radius : radii) {
      const std::uint64_t share = (1ull << 32) / std::uint64_t(2 * radius + 1);
      const auto reach = std::size_t(radius * Channels);
      std::uint64_t sum[Channels] = {};
      for (std::size_t i = start; i < start + reach; ++i) sum[(i - start) % Channels] += line[i];
      for (std::size_t i = start; i < end; i += Channels) {
        for (std::size_t c = 0; c < Channels; ++c) {
          sum[c] += line[i + c + reach];
          out[i + c] = std::uint32_t((sum[c] * share + (1ull << 31)) >> 32);
          sum[c] -= line[i + c - reach];
        }
      }
      line.swap(out);
    }
    for (int i = 0; i < count; ++i) {
      for (int c = 0; c < Channels; ++c)
        first[i * step + c] = std::uint8_t(std::min(255u, (line[start + std::size_t(i * Channels + c)] + 128) >> 8));
    }
  };
  for (int y = 0; y < height; ++y) pass(pixels + y * pitch, width, Channels);
  for (int x = 0; x < width; ++x) pass(pixels + x * Channels, height, pitch);
}

template void Blur<1>(std::uint8_t* pixels, int width, int height, int pitch, float strength);
template void Blur<4>(std::uint8_t* pixels, int width, int height, int pitch, float strength);
