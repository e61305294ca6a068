// A text that is laid out and measured, with tags, outline, shadow and gradient.
#pragma once
#include <memory>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/draw/canvas.h"
#include "engine/draw/text_style.h"

class TextBlock {
 public:
  // Wraps at `width` if that is above 0.
  TextBlock(std::string_view text, const TextStyle& style, float width = 0);
  ~TextBlock();
  Point Size() const;
  float Bleed() const;  // how far outline and shadow reach over the size
  void Draw(Canvas& canvas) const;

  // For text fields. Places are byte offsets between visible characters.
  Rect CaretAt(std::size_t place) const;  // a vertical line: its width is 0
  std::size_t Nearest(Point at) const;
  std::size_t Next(std::size_t place, int way) const;  // the next visible character, forwards or backwards
  std::pair<std::size_t, std::size_t> WordAt(std::size_t place) const;
  std::vector<Rect> Behind(std::size_t from, std::size_t to) const;  // the selection's background: a box for each line

 private:
  struct Impl;
  std::unique_ptr<Impl> _impl;
};
