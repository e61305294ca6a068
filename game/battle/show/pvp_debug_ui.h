// For developers: the connection of a match and the last commands of both players. F3 shows it.
#pragma once
#include "engine/ui/text.h"
#include "game/pvp/online/input_data.h"

class PvpDebugUI : public Node {
  PARTS(Text, ms, frame1, frame2, cmd1, cmd2)

 public:
  void SetMS(double milliseconds);  // of the last way there and back
  void SetInputs(const GestureData& first, const GestureData& second);
};
