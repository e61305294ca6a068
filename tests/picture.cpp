#include "tests/picture.h"

#include <unistd.h>

#include <algorithm>
#include <cstdlib>

#include "engine/base/files.h"
#include "engine/draw/canvas.h"

std::filesystem::path Shots() {
  const auto build = ContentFolder().parent_path() / "build";
  const bool isOurs = access(build.c_str(), W_OK) == 0;  // else another user has built
  static const auto folder = (isOurs ? build : std::filesystem::temp_directory_path()) / "shots";
  std::filesystem::create_directories(folder);
  static const FolderClaim claim(folder);
  if (claim.Granted()) return folder;
  const auto own = folder / std::to_string(getpid());  // so that several test processes can run at the same time
  std::filesystem::create_directories(own);
  return own;
}

Difference Compare(const Canvas& canvas, const std::filesystem::path& png) {
  const auto other = Canvas::ReadPng(png.string());
  if (!other || other->Width() != canvas.Width() || other->Height() != canvas.Height()) return {};
  const std::uint8_t *here = canvas.Pixels(), *there = other->Pixels();
  long sum = 0, far = 0;
  for (int y = 0; y < canvas.Height(); ++y) {
    for (int x = 0; x < canvas.Width(); ++x) {
      int most = 0;
      for (int c = 0; c < 3; ++c) {
        const int off = std::abs(here[y * canvas.Pitch() + x * 4 + c] - there[y * other->Pitch() + x * 4 + c]);
        sum += off;
        most = std::max(most, off);
      }
      far += most > 48;
    }
  }
  const double count = double(canvas.Width()) * canvas.Height();
  return {double(sum) / count / 3, double(far) / count};
}
