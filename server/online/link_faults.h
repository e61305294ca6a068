// What a poor connection does to datagrams, on purpose.
#pragma once
#include <random>
#include <string_view>
#include <vector>

struct LinkFaults {
  int Loss = 0, Doubled = 0;  // of a hundred
  int Delay = 0, Jitter = 0;  // milliseconds; what jitters also arrives in another order

  static LinkFaults From(std::string_view text);  // "loss=10,delay=80,jitter=80,doubled=5"
  // After how many milliseconds a datagram arrives: once, twice, or never.
  std::vector<int> Arrivals(std::mt19937& random) const;
};
