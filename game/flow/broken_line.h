// One dialog for all calls that fail because the connection is lost.
#pragma once
#include "engine/scene/app.h"

class BrokenLine : public Manager {
 public:
  Task<bool> Ask();  // true: try again
  void Reset() override { _open = false; }

 private:
  // Ends with the dialog, also when that is closed by force. The other calls then try again.
  struct Opening {
    explicit Opening(BrokenLine& line) : Line(line) { Line._open = Line._answer = true; }
    ~Opening() { Line._open = false; }
    BrokenLine& Line;
  };

  bool _open = false, _answer = false;
};
