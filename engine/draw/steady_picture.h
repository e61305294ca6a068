// What stands in one place and may change: the picture before stays in view until the next one is drawn.
#pragma once
#include <utility>

#include "engine/draw/painter.h"

class SteadyPicture {
 public:
  // Nothing takes the one before away at once.
  void Load(PicturePtr next) {
    Ready();  // what is drawn by now stays, though nobody may have seen it yet
    _next = std::move(next);
    if (!_next) _shown = nullptr;
  }
  // Nothing more is to come.
  bool Ready() {
    if (_next && _next->Ready()) _shown = std::exchange(_next, nullptr);
    return !_next;
  }
  // What is in view: nothing, too, while the first one is being drawn.
  const PicturePtr& Shown() {
    Ready();
    return _shown;
  }
  bool IsEmpty() const { return !_next && !_shown; }
  void Draw(Painter& painter, const Rect& box, Color tint = {}) {
    if (!Ready()) painter.Draw(*_next, {});  // which tells the frame that something is missing
    if (_shown) painter.Draw(*_shown, box, tint);
  }

 private:
  PicturePtr _next, _shown;
};
