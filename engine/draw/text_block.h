// A measured text: lines, markup, outline, shadow and gradient.
#pragma once
#include <memory>
#include <string_view>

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

 private:
  struct Inside;
  std::unique_ptr<Inside> _inside;
};
