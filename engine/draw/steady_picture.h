// A picture that can change without flicker: the old one stays visible until the new one is drawn.
#pragma once
#include <utility>

#include "engine/draw/painter.h"

class SteadyPicture {
 public:
  // Null removes the current picture at once.
  void Load(PicturePtr next) {
    Ready();  // the last picture may be ready by now; then it is the one that stays
    _next = std::move(next);
    if (!_next) _shown = nullptr;
  }
  // True when the newest picture is drawn.
  bool Ready() {
    if (_next && _next->Ready()) _shown = std::exchange(_next, nullptr);
    return !_next;
  }
  // The visible picture. Null until the first one is drawn.
  const PicturePtr& Shown() {
    Ready();
    return _shown;
  }
  bool IsEmpty() const { return !_next && !_shown; }
  void Draw(Painter& painter, const Rect& box, Color tint = {}) {
    if (!Ready()) painter.Draw(*_next, {});  // tells the painter that a picture is missing
    if (_shown) painter.Draw(*_shown, box, tint);
  }

 private:
  PicturePtr _next, _shown;
};
