// Holds what can be turned over like the page of a book.
#pragma once
#include <functional>

#include "engine/scene/parts.h"

class FlipPanel : public Node {
 public:
  // Halfway, when it is seen from the side, the other side is put in place.
  Task<> TurnOver(std::function<void()> halfway);

 protected:
  void Draw(Painter& painter) override;
  void DrawOver(Painter& painter) override;
  void Recycled() override { _angle = 0; }

 private:
  float _angle = 0;  // degrees around its upright middle
  bool _isTurning = false;
};
