#include "server/online/link_faults.h"

#include <stdexcept>
#include <string>

#include "engine/base/format.h"

LinkFaults LinkFaults::From(std::string_view text) {
  LinkFaults line;
  while (!text.empty()) {
    const std::string_view part = text.substr(0, text.find(','));
    text.remove_prefix(std::min(part.size() + 1, text.size()));
    const std::size_t equals = std::min(part.find('='), part.size());
    const std::string_view name = part.substr(0, equals), value = part.substr(std::min(equals + 1, part.size()));
    int* to = name == "loss"      ? &line.Loss
              : name == "doubled" ? &line.Doubled
              : name == "delay"   ? &line.Delay
              : name == "jitter"  ? &line.Jitter
                                  : nullptr;
    if (!to || !ReadNumber(value, *to) || *to < 0)
      throw std::invalid_argument("what is " + std::string(part) + "? A line has loss, doubled, delay and jitter.");
  }
  return line;
}

std::vector<int> LinkFaults::Arrivals(std::mt19937& random) const {
  const auto below = [&](int most) { return int(random() % unsigned(most)); };
  std::vector<int> arrivals;
  for (int copies = below(100) < Loss ? 0 : below(100) < Doubled ? 2 : 1; copies > 0; --copies)
    arrivals.push_back(Delay + (Jitter > 0 ? below(Jitter + 1) : 0));
  return arrivals;
}
