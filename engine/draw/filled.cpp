#include "engine/draw/filled.h"

#include <algorithm>
#include <cstdint>
#include <span>
#include <vector>

#include "engine/draw/canvas.h"

namespace {

// The smallest box around all pixels that are not empty. Light has colour without alpha.
SDL_Rect SeenOf(const Canvas& canvas) {
  const auto at = [pixels = canvas.Pixels(), pitch = canvas.Pitch()](int x, int y) {
    return reinterpret_cast<const std::uint32_t*>(pixels + std::ptrdiff_t(y) * pitch)[x];
  };
  int left = 0, top = 0, right = canvas.Width(), bottom = canvas.Height();
  const auto emptyRow = [&](int y) {
    for (int x = left; x < right; ++x) {
      if (at(x, y)) return false;
    }
    return true;
  };
  const auto emptyColumn = [&](int x) {
    for (int y = top; y < bottom; ++y) {
      if (at(x, y)) return false;
    }
    return true;
  };
  while (top < bottom && emptyRow(top)) ++top;
  while (top < bottom && emptyRow(bottom - 1)) --bottom;
  if (top == bottom) return {};
  while (emptyColumn(left)) ++left;
  while (emptyColumn(right - 1)) --right;
  return {left, top, right - left, bottom - top};
}

// The size of the triangle that can be cut off each corner of the box because it is empty. Clockwise from the upper
// left.
std::array<SDL_FPoint, 4> EmptyCornersOf(const Canvas& canvas, const SDL_Rect& seen) {
  std::array<SDL_FPoint, 4> corners{};
  std::vector<std::array<int, 2>> empty;  // for each row: empty pixels on the left and on the right
  for (int y = seen.y; y < seen.y + seen.h; ++y) {
    const auto* row = reinterpret_cast<const std::uint32_t*>(canvas.Pixels() + std::ptrdiff_t(y) * canvas.Pitch());
    const std::span line(row + seen.x, std::size_t(seen.w));
    const auto isFull = [](std::uint32_t pixel) { return pixel != 0; };
    const auto left = std::ranges::find_if(line, isFull) - line.begin(),
               right = std::ranges::find_if(line.rbegin(), line.rend(), isFull) - line.rbegin();
    empty.push_back({int(left), int(right)});
  }
  for (std::size_t corner = 0; corner < 4; ++corner) {
    const bool isRight = corner == 1 || corner == 2, isLow = corner > 1;
    for (const float slope : {0.25f, 0.5f, 1.0f, 2.0f, 4.0f}) {
      float down = float(seen.h);
      for (std::size_t y = 0; y < empty.size(); ++y)
        down = std::min(down, float(empty[isLow ? empty.size() - 1 - y : y][isRight]) * slope + float(y));
      SDL_FPoint& best = corners[corner];
      if (down * down / slope > best.x * best.y) best = {down / slope, down};
    }
  }
  return corners;
}

// The first line from which on all pixels are opaque: 0 for a landscape, beyond the height when the last line is not.
// The first opaque line itself does not count, as scaling mixes it with the one above.
int SolidFrom(const Canvas& canvas) {
  for (int y = canvas.Height(); y > 0; --y) {
    const std::uint8_t* row = canvas.Pixels() + std::ptrdiff_t(y - 1) * canvas.Pitch();
    for (int x = 0; x < canvas.Width(); ++x) {
      if (row[x * 4 + 3] != 255) return y + 1;
    }
  }
  return 0;
}

}  // namespace

Filled FilledOf(const Canvas& canvas) {
  const SDL_Rect seen = SeenOf(canvas);
  return {seen, EmptyCornersOf(canvas, seen), SolidFrom(canvas)};
}
