// What the standard algorithms lack. The second argument names a member or is a function of an element:
// Sum(cards, &CardModel::Level).
#pragma once
#include <algorithm>
#include <functional>
#include <iterator>
#include <set>
#include <vector>

// In the order of the elements.
template <class Range, class Selector>
auto Sum(const Range& range, Selector selector) {
  std::decay_t<std::invoke_result_t<Selector, decltype(*std::begin(range))>> sum{};
  for (const auto& element : range) sum += std::invoke(selector, element);
  return sum;
}

// The first element of each key.
template <class Range, class Selector>
auto Distinct(const Range& range, Selector keyOf) {
  std::set<std::decay_t<std::invoke_result_t<Selector, decltype(*std::begin(range))>>> seen;
  std::vector<std::decay_t<decltype(*std::begin(range))>> distinct;
  for (const auto& element : range) {
    if (seen.insert(std::invoke(keyOf, element)).second) distinct.push_back(element);
  }
  return distinct;
}

template <class Map>
typename Map::mapped_type GetOrDefault(const Map& map, const typename Map::key_type& key,
                                       typename Map::mapped_type otherwise = {}) {
  const auto found = map.find(key);
  return found == map.end() ? otherwise : found->second;
}

// The element whose member is this: FindBy(shops, &ShopModel::Id, 7). A pointer, or null; of shared entries, the entry.
template <class Range, class Selector, class T>
auto FindBy(Range&& range, Selector selector, const T& wanted) {
  const auto found = std::ranges::find(range, wanted, selector);
  using Element = std::remove_reference_t<decltype(*found)>;
  if constexpr (requires(Element entry) { entry.use_count(); }) {
    return found == std::ranges::end(range) ? std::remove_const_t<Element>() : *found;
  } else {
    return found == std::ranges::end(range) ? static_cast<Element*>(nullptr) : &*found;
  }
}
