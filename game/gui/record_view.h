// The base of screens and popups: what they show of the player is true whenever it can be seen.
#pragma once
#include "engine/scene/parts.h"

class RecordView : public Node {
 protected:
  // How it shows what belongs to the player. Asked before it is first seen, when the player's record has changed, and
  // when it is seen again: so it keeps what the player has chosen here, as long as that is still there.
  virtual void ShowRecord() {}

 private:
  void LateFrame() final;
  int _shown = -1;
};
