// A measured text: lines, markup, outline, shadow and gradient.
#pragma once
#include <memory>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/draw/canvas.h"
#include "engine/draw/text_style.h"

class TextBlock {
 public:
  // Wrapped at `width` when that is above 0.
  TextBlock(std::string_view text, const TextStyle& style, float width = 0);
  ~TextBlock();
  Point Size() const;
  float Bleed() const;  // how far outline and shadow reach over it
  void Draw(Canvas& canvas) const;

  // For whoever writes in it. Places in the text are bytes, and only those between letters as people see them.
  Rect CaretAt(std::size_t place) const;  // without breadth
  std::size_t Nearest(Point at) const;
  std::size_t Next(std::size_t place, int way) const;  // one letter on or back
  std::pair<std::size_t, std::size_t> WordAt(std::size_t place) const;
  std::vector<Rect> Behind(std::size_t from, std::size_t to) const;  // a box for each line that lies between the two

 private:
  struct Inside;
  std::unique_ptr<Inside> _inside;
};
