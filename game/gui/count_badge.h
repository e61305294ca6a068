// The badge on a button's corner, with the number of new things.
#pragma once
#include "engine/ui/text.h"

class CountBadge : public Text {
 public:
  void SetCount(int count);  // 0 hides it; above 99 it shows "+99"
  void Say(std::string sign, bool on);

 protected:
  void Created() override { Hide(); }

 private:
  Task<> Pop();
  TaskSlot _pop;
};
