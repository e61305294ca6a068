// Limits how often a single sender, such as an address, may ask for something costly, so that others are still served.
//
//   Allowance letters(20, std::chrono::hours(1));  // 20 at once, and one more each hour
//   if (!letters.Take(address, now)) refuse();
#pragma once
#include <algorithm>
#include <chrono>
#include <cstdint>
#include <string>
#include <unordered_map>

class Allowance {
 public:
  Allowance(int most, std::chrono::seconds pause) : _pause(pause.count()), _span(most * pause.count()) {}

  // False when the sender has used up everything. `now` is in seconds, by any clock; it may be set back.
  bool Take(const std::string& sender, std::int64_t now) {
    if (_whole.size() > MostSenders) std::erase_if(_whole, [&](const auto& one) { return one.second <= now; });
    std::int64_t& whole = _whole[sender];
    whole = std::clamp(whole, now, now + _span);
    if (whole + _pause > now + _span) return false;
    whole += _pause;
    return true;
  }

 private:
  static constexpr std::size_t MostSenders = 1000;
  std::int64_t _pause, _span;
  std::unordered_map<std::string, std::int64_t> _whole;  // the time at which a sender has everything again
};
