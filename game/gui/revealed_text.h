// A text that appears character by character. Several can follow each other as one text.
#pragma once
#include "engine/ui/text.h"

class RevealedText : public Text {
 public:
  int Begin(int first);  // hides it; `first` is the number of its first character. Returns the number for the next text
  void Reveal(float letters);  // shows so many characters, counted over all texts
  void Draw(Painter& painter) override;

 private:
  int _first = 0, _length = 0;
  float _share = 1;
};
