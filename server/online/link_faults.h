// Simulates a poor connection for datagrams.
#pragma once
#include <random>
#include <string_view>
#include <vector>

struct LinkFaults {
  int Loss = 0, Doubled = 0;  // percent
  int Delay = 0, Jitter = 0;  // milliseconds; jitter also changes the order

  static LinkFaults From(std::string_view text);  // "loss=10,delay=80,jitter=80,doubled=5"
  // The delays in milliseconds after which a datagram arrives: one, two or none.
  std::vector<int> Arrivals(std::mt19937& random) const;
};
