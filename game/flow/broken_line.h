// One dialog for all whose line broke.
#pragma once
#include "engine/scene/app.h"

class BrokenLine : public Manager {
 public:
  Task<bool> Ask();  // true: try again
  void Reset() override { _open = false; }

 private:
  bool _open = false, _answer = false;
};
