// For developers: frames a second, and memory. `./play --rate` shows it.
#pragma once
#include <vector>

#include "engine/ui/text.h"

class PerfHUD : public Node {
  PARTS(Text, fps, memory)

 protected:
  void Created() override;
  void Frame(float) override { ++_frames; }

 private:
  void ShowRate();
  void ShowMemory();

  int _frames = 0;
  double _since = 0;
  std::vector<int> _samples;  // the latest hundred
  int _lowest = -1, _highest = -1;
};
