// Advice for players while they wait: another one every few seconds, for as long as it is shown.
#pragma once
#include "engine/ui/text.h"

class TipsViewController : public Node {
  PARTS(Text, title, description)

 protected:
  void Shown() override;
  void Hidden() override;

 private:
  Task<> Rotate();
  Only _rotation;
};
