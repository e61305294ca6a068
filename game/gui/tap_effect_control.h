// Sparks for the first finger: a burst where it touches and a trail while it moves.
#pragma once
#include <optional>

#include "engine/draw/window.h"
#include "engine/scene/node.h"
#include "game/gui/sparks.h"

class TapEffectControl : public Node {
 protected:
  void Created() override;
  void Frame(float seconds) override { _sparks.Step(seconds); }
  void Draw(Painter& painter) override { _sparks.Draw(painter); }

 private:
  void Hear(const PointerEvent& event);
  void PlayTapEffect(Point at);
  void MoveSwipeEffect(Point to);

  Sparks _sparks;
  std::optional<int> _finger;  // the finger with the trail
  Point _last;                 // the end of its trail
};
