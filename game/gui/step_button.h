// A button that counts up or down. While it is held, it clicks again and again.
#pragma once
#include "game/gui/orbel_button.h"

class StepButton : public OrbelButton {
 protected:
  void Pressed(const Touch& touch) override;
  void Released(const Touch& touch, bool tapped) override;
  void DragBegan(const Touch& touch) override;

 private:
  Task<> Repeat();
  TaskSlot _repeating;
  bool _hasRepeated = false;
};
