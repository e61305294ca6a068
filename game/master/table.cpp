#include "game/master/table.h"

#include <algorithm>
#include <unordered_map>

#include "game/master/derived.h"

namespace {

// Pointers to rows, sorted by their keys.
struct Sorted {
  int Edition = 0;
  std::vector<RowKey> Keys;
  std::vector<const void*> Rows;
};

struct LoadedTables {
  std::unordered_map<const RowKind*, HeldRows> Tables;
  std::unordered_map<const RowOrder*, Sorted> Orders;
  std::vector<std::shared_ptr<const void>> Editions;
};

void Sort(Sorted& sorted, const HeldRows& table, const RowOrder& order) {
  std::vector<std::pair<RowKey, const void*>> entries;
  entries.reserve(table.Count);
  for (std::size_t i = 0; i < table.Count; ++i) {
    const void* row = static_cast<const char*>(table.First) + i * order.Kind->Size;
    entries.emplace_back(order.KeyOf(row), row);
  }
  const auto key = &std::pair<RowKey, const void*>::first;
  if (!std::ranges::is_sorted(entries, {}, key)) std::ranges::stable_sort(entries, {}, key);
  sorted = {table.Edition};
  for (const auto& [at, row] : entries) sorted.Keys.push_back(at), sorted.Rows.push_back(row);
}

}  // namespace

int TablesEdition() { return int(App::Get<LoadedTables>().Editions.size()); }

const HeldRows& RowsOf(const RowKind& kind) { return App::Get<LoadedTables>().Tables[&kind]; }

void PublishRows(const RowKind& kind, std::shared_ptr<const void> owner, const void* first, std::size_t count) {
  LoadedTables& held = App::Get<LoadedTables>();
  held.Editions.push_back(std::move(owner));
  HeldRows& rows = held.Tables[&kind];
  rows = {first, count, rows.Edition + 1};
}

std::span<const void* const> FindRows(const RowOrder& order, const RowKey& wanted, std::size_t given) {
  const HeldRows& table = RowsOf(*order.Kind);
  Sorted& sorted = App::Get<LoadedTables>().Orders[&order];
  if (sorted.Edition != table.Edition) Sort(sorted, table, order);
  const auto compare = [&](const RowKey& key) {
    return std::lexicographical_compare_three_way(key.begin(), key.begin() + given, wanted.begin(),
                                                  wanted.begin() + given);
  };
  const auto first = std::ranges::partition_point(sorted.Keys, [&](const RowKey& key) { return compare(key) < 0; });
  const auto last =
      std::partition_point(first, sorted.Keys.end(), [&](const RowKey& key) { return compare(key) == 0; });
  return std::span(sorted.Rows).subspan(first - sorted.Keys.begin(), last - first);
}
