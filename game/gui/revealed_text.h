// A line whose words appear letter by letter. It may be one of several that are read one after another.
#pragma once
#include "engine/ui/text.h"

class RevealedText : public Text {
 public:
  int Begin(int first);        // hides it; its first letter has this number. Gives the number of the next line's
  void Reveal(float letters);  // so many of all lines
  void Draw(Painter& painter) override;

 private:
  int _first = 0, _length = 0;
  float _share = 1;
};
