// Pictures in tests: where they are saved, and how to compare them.
#pragma once
#include <filesystem>

class Canvas;

// The folder for pictures to look at: build/shots, or shots among the temporary files when build/ cannot be written.
std::filesystem::path Shots();

struct Difference {
  double Average = 255;  // from 0 to 255, over all pixels and colours
  double FarOff = 1;     // the share of pixels with a colour that differs by more than 48
};
Difference Compare(const Canvas& canvas, const std::filesystem::path& png);
