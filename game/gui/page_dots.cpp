#include "game/gui/page_dots.h"

void PageDots::ShowPage(int page, int count) {
  for (; int(_dots.size()) > count; _dots.pop_back()) _dots.back()->Destroy();
  while (int(_dots.size()) < count) _dots.push_back(&Add<Image>());
  for (int i = 0; i < count; ++i) _dots[std::size_t(i)]->Load(i == page ? "ui/dot/on" : "ui/dot/off");
}
