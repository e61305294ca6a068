// Tips on the loading screen. They change every few seconds.
#pragma once
#include "engine/ui/text.h"

class TipsViewController : public Node {
  PARTS(Text, title, description)

 protected:
  void Shown() override;
  void Hidden() override;

 private:
  Task<> Rotate();
  TaskSlot _rotation;
};
