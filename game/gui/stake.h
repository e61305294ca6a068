// Warns before the player loses something by leaving, for instance the price of a match while choosing its fighters. As
// long as one exists, no other screen opens, and "back" and closing the window ask first.
#pragma once
#include <string>
#include <vector>

#include "engine/scene/app.h"

class Stake;

class Stakes : public Manager {
 public:
  bool IsHeld() const { return !_held.empty(); }
  Task<bool> MayLeave();  // asks the player if there is a warning

 private:
  friend class Stake;
  std::vector<const Stake*> _held;  // the newest last
};

class Stake {
 public:
  Stake(std::string title, std::string price, std::string stay);
  Stake(const Stake&) = delete;
  ~Stake();

 private:
  friend class Stakes;
  std::string _title, _price, _stay;
  Stakes& _all;
};
