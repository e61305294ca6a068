// Facts about this computer, for support requests.
#pragma once
#include <string>

struct Machine {
  std::string System, Version;  // "Linux", "6.1.0"
  std::string Model, Processor;
  int MemoryMegabytes = 0;
};
Machine ThisMachine();
