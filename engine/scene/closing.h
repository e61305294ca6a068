// Raised when the player closes the window. A listener can set the argument to false to keep it open.
#pragma once
#include <limits>

#include "engine/scene/app.h"

class Closing : public Signal<bool&> {
 public:
  // Whether the window closes. A double click is one attempt.
  bool Attempt() {
    constexpr double DoubleClickSeconds = 0.4;
    const double now = App::Current().Now();
    if (now - _keptAt < DoubleClickSeconds) return false;
    bool closes = true;
    Raise(closes);
    if (!closes) _keptAt = now;
    return closes;
  }

 private:
  double _keptAt = -std::numeric_limits<double>::infinity();
};
