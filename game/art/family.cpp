#include "game/art/family.h"

#include <algorithm>
#include <charconv>

namespace {

int NumberOf(std::string_view word) {
  int number = 0;
  std::from_chars(word.data(), word.data() + word.size(), number);
  return number;
}

}  // namespace

Words::Words(std::string_view address) : Whole(address) {
  while (!address.empty()) {
    const std::size_t end = std::min(address.find_first_of("_/@"), address.size());
    All.push_back(address.substr(0, end));
    address.remove_prefix(std::min(end + 1, address.size()));
  }
}

int Words::Number(std::size_t index) const { return NumberOf(At(index)); }
int Words::LastNumber() const { return All.empty() ? 0 : NumberOf(All.back()); }
bool Words::Has(std::string_view word) const { return std::ranges::find(All, word) != All.end(); }

bool Family::Takes(const Words& address) const {
  if (!address.Whole.starts_with(Start)) return false;
  if (Holds == "#") return address.Whole.find_first_not_of("0123456789") == std::string_view::npos;
  return Holds.empty() || address.Has(Holds);
}

int RarityIn(const Words& words) {
  constexpr std::pair<std::string_view, int> names[] = {{"sr", 300}, {"sr+", 310}, {"R", 200},     {"R+", 210},
                                                        {"SR", 300}, {"SR+", 310}, {"RPlus", 210}, {"SRPlus", 310}};
  for (const auto& [name, rarity] : names) {
    if (words.Has(name)) return rarity;
  }
  return 100;
}

int AttributeIn(const Words& words) {
  constexpr std::string_view names[] = {"Power", "Hard", "Speed", "Soul", "Technique", "None", "Support"};
  for (int i = 0; i < 7; ++i) {
    if (words.Has(names[i])) return (i + 1) * 10;
  }
  return 60;
}
