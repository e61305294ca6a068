// A panel that turns over like the page of a book.
#pragma once
#include <functional>

#include "engine/scene/parts.h"

class FlipPanel : public Node {
 public:
  // Calls `halfway` when the panel is seen edge-on: the caller shows the other side there.
  Task<> TurnOver(std::function<void()> halfway);

 protected:
  void Draw(Painter& painter) override;
  void DrawOver(Painter& painter) override;
  void Recycled() override { _angle = 0; }

 private:
  float _angle = 0;  // degrees around its vertical centre line
  bool _isTurning = false;
};
