// Pictures in tests: where they are written to, and how far two differ.
#pragma once
#include <filesystem>

class Canvas;

// The folder for pictures that people look at: build/shots.
std::filesystem::path Shots();

struct Difference {
  double Average = 255;  // of 255, over all pixels and colours
  double FarOff = 1;     // the share of pixels with a colour off by more than 48
};
Difference Compare(const Canvas& canvas, const std::filesystem::path& png);
