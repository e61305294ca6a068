// Tells whether an object still exists, without touching the object.
#pragma once
#include <utility>

// A shared flag of an object and everyone who refers to it. It is freed with the last of them.
class Life {
 public:
  Life() : _flag(new Flag) {}
  Life(const Life& other) : _flag(other._flag) { ++_flag->Holders; }
  Life(Life&& other) noexcept : _flag(std::exchange(other._flag, nullptr)) {}
  Life& operator=(Life other) noexcept {
    std::swap(_flag, other._flag);
    return *this;
  }
  ~Life() {
    if (_flag && --_flag->Holders == 0) delete _flag;
  }
  bool Over() const { return _flag->Over; }
  void End() { _flag->Over = true; }

 private:
  struct Flag {
    int Holders = 1;
    bool Over = false;
  };
  Flag* _flag;
};
