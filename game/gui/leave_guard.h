// Warns before the player loses something by leaving, for instance the price of a match while choosing its fighters. As
// long as one exists, no other screen opens, and "back" and closing the window ask first.
#pragma once
#include <string>
#include <vector>

#include "engine/scene/app.h"

class LeaveGuard;

class LeaveGuards : public Manager {
 public:
  bool IsHeld() const { return !_held.empty(); }
  Task<bool> MayLeave();  // asks the player if there is a warning

 private:
  friend class LeaveGuard;
  std::vector<const LeaveGuard*> _held;  // the newest last
};

class LeaveGuard {
 public:
  LeaveGuard(std::string title, std::string price, std::string stay);
  LeaveGuard(const LeaveGuard&) = delete;
  ~LeaveGuard();

 private:
  friend class LeaveGuards;
  std::string _title, _price, _stay;
  LeaveGuards& _all;
};
