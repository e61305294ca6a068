#include "game/master/table.h"

#include <algorithm>

std::span<const void* const> RowIndex::Find(const RowKey& wanted, std::size_t given) const {
  const auto compare = [&](const RowKey& key) {
    return std::lexicographical_compare_three_way(key.begin(), key.begin() + given, wanted.begin(),
                                                  wanted.begin() + given);
  };
  const auto first = std::ranges::partition_point(_keys, [&](const RowKey& key) { return compare(key) < 0; });
  const auto last = std::partition_point(first, _keys.end(), [&](const RowKey& key) { return compare(key) == 0; });
  return std::span(_rows).subspan(first - _keys.begin(), last - first);
}

void RowIndex::Sort(std::vector<Entry> entries) {
  if (!std::ranges::is_sorted(entries, {}, &Entry::Key)) std::ranges::stable_sort(entries, {}, &Entry::Key);
  _keys.clear();
  _rows.clear();
  for (const Entry& entry : entries) _keys.push_back(entry.Key), _rows.push_back(entry.Row);
}
