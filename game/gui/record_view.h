// The base of screens and popups. It updates them when the player's data has changed.
#pragma once
#include "engine/scene/parts.h"

class RecordView : public Node {
 protected:
  // Shows the player's data. Called before the node is first visible, after each change of the data, and when it
  // becomes visible again. It must keep the player's selection as long as that still exists.
  virtual void ShowRecord() {}

 private:
  void LateFrame() final;
  int _shown = -1;
};
