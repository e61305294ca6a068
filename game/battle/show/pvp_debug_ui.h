// For those who build the game: how the line of a match does, and what both players did last. F3 shows it.
#pragma once
#include "engine/ui/text.h"
#include "game/pvp/online/input_data.h"

class PvpDebugUI : public Node {
  PARTS(Text, ms, frame1, frame2, cmd1, cmd2)

 public:
  void SetMS(double milliseconds);  // of the last way there and back
  void SetInputs(const GestureData& first, const GestureData& second);
};
