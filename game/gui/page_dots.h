// A dot for each page, lit for the one in view.
#pragma once
#include <vector>

#include "engine/ui/image.h"

class PageDots : public Node {
 public:
  void ShowPage(int page, int count);

 private:
  std::vector<Image*> _dots;
};
