// Counts itself while it lives, so the count is right however a function or task ends.
#pragma once

class Counted {
 public:
  explicit Counted(int& count) : _count(count) { ++_count; }
  Counted(const Counted&) = delete;
  ~Counted() { --_count; }

 private:
  int& _count;
};
