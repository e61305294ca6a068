#include "game/gui/revealed_text.h"

#include <algorithm>

#include "engine/draw/painter.h"

int RevealedText::Begin(int first) {
  _first = first;
  _length = TextLength(Get());
  _share = 0;
  return _first + _length;
}

void RevealedText::Reveal(float letters) {
  _share = std::clamp((letters - float(_first)) / float(std::max(_length, 1)), 0.0f, 1.0f);
}

void RevealedText::Draw(Painter& painter) {
  if (_share <= 0) return;
  painter.PushClip({-4, -8, (Box().W + 8) * _share, Box().H + 16});
  Text::Draw(painter);
  painter.Pop();
}
