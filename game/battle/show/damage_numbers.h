// The damage of each blow, above the heads. A new number moves older ones up, so that all can be read.
#pragma once
#include <array>

#include "game/battle/show/paper_word.h"

class DamageNumbers {
 public:
  enum class Kind { Plain, Guarded, Broken };
  void Prepare();                                                                    // all digits
  void Show(int damage, Kind kind, float size, int side, float x, float lower = 0);  // `x`: on the screen
  void MakeRoom(int side, bool on) { _hasWords[std::size_t(side)] = on; }  // for words: below them, numbers stay
  void Advance(float seconds);
  void Clear() { _numbers.clear(); }
  void Draw(Painter& painter) const;

 private:
  struct Number {
    PaperWord Word;
    float Size, X, Turn;
    int Side;
    float Lower;
    float Age = 0, Row = 0;  // rows that it has been pushed up
    int Newer = 0;           // that came after it
  };
  std::vector<Number> _numbers;
  std::vector<PaperWord> _digits;
  std::array<bool, 2> _hasWords{};
};
