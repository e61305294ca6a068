// A dot for each page. The current page's dot is lit.
#pragma once
#include <vector>

#include "engine/ui/image.h"

class PageDots : public Node {
 public:
  void ShowPage(int page, int count);

 private:
  std::vector<Image*> _dots;
};
