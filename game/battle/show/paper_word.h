// A word cut from paper, each letter a little turned. Its letters are pictures of their own, so they can come one by
// one and numbers need no drawing during a fight.
#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/picture.h"

class Painter;

class PaperWord {
 public:
  PaperWord() = default;
  // Colours: gold, red, grey, an attribute's number; number, numberblue, numberred for digits.
  PaperWord(std::string_view text, const std::string& colors, float gap = 1);

  std::size_t Letters() const { return _letters.size(); }
  float Width(float size) const { return _width * size; }
  // `grown` gives the size of each letter now; 1 when it rests, 0 before it comes.
  void Draw(Painter& painter, Point center, float size, float turn = 0,
            const std::function<float(std::size_t)>& grown = {}) const;

 private:
  struct Letter {
    PicturePtr Back, Face;
    Point At;  // in shares of the size, from the word's middle
    float Turn = 0;
  };
  std::vector<Letter> _letters;
  float _width = 0;
};
