// Tells whether an object still exists, without touching the object.
#pragma once
#include <utility>

// A flag shared by an object and all references to it. It is freed with the last of them.
class LifetimeFlag {
 public:
  LifetimeFlag() : _flag(new Flag) {}
  LifetimeFlag(const LifetimeFlag& other) : _flag(other._flag) { ++_flag->Holders; }
  LifetimeFlag(LifetimeFlag&& other) noexcept : _flag(std::exchange(other._flag, nullptr)) {}
  LifetimeFlag& operator=(LifetimeFlag other) noexcept {
    std::swap(_flag, other._flag);
    return *this;
  }
  ~LifetimeFlag() {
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
