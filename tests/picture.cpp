#include "tests/picture.h"

#include <cairo/cairo.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>

#include "engine/base/files.h"
#include "engine/draw/canvas.h"

std::filesystem::path Shots() {
  static const auto folder = ContentFolder().parent_path() / "build/shots";
  std::filesystem::create_directories(folder);
  static const FolderClaim claim(folder);
  if (claim.Granted()) return folder;
  const auto own = folder / std::to_string(getpid());  // two runs of the tests beside each other
  std::filesystem::create_directories(own);
  return own;
}

Difference Compare(const Canvas& canvas, const std::filesystem::path& png) {
  cairo_surface_t* other = cairo_image_surface_create_from_png(png.c_str());
  Difference difference;
  if (cairo_image_surface_get_width(other) == canvas.Width() &&
      cairo_image_surface_get_height(other) == canvas.Height()) {
    const std::uint8_t* pixels = cairo_image_surface_get_data(other);
    const int pitch = cairo_image_surface_get_stride(other);
    long sum = 0, far = 0;
    for (int y = 0; y < canvas.Height(); ++y) {
      for (int x = 0; x < canvas.Width(); ++x) {
        int most = 0;
        for (int c = 0; c < 3; ++c) {
          const int off = std::abs(canvas.Pixels()[y * canvas.Pitch() + x * 4 + c] - pixels[y * pitch + x * 4 + c]);
          sum += off;
          most = std::max(most, off);
        }
        far += most > 48;
      }
    }
    const double count = double(canvas.Width()) * canvas.Height();
    difference = {double(sum) / count / 3, double(far) / count};
  }
  cairo_surface_destroy(other);
  return difference;
}
