// How many things wait behind a button, on its corner.
#pragma once
#include "engine/ui/text.h"

class CountBadge : public Text {
 public:
  void SetCount(int count);  // hidden while there is nothing; +99 for more than 99
  void Say(std::string sign, bool on);

 protected:
  void Created() override { Hide(); }

 private:
  Task<> Pop();
  Only _pop;
};
