// Master data, the read-only numbers and texts of the game. A table is a constant that stands beside its rows:
//
//   inline constexpr Table<ItemModel, &ItemModel::ItemId> ItemMap{"m_item"};
//   if (const ItemModel* item = ItemMap.Find(id)) …
//   for (const LimitBreakModel& panel : LimitBreakMap.Find(id, sheet)) …
//
// Rows come in the order of their table. They stay where they are as long as the App, even when newer ones arrive.
#pragma once
#include <algorithm>
#include <deque>
#include <functional>
#include <span>
#include <tuple>
#include <vector>

#include "engine/base/record.h"
#include "engine/scene/app.h"

// What an App holds of one table.
class TableStore {
 public:
  virtual ~TableStore() = default;
  // Reads newer rows, on any thread; false when they are damaged. Once accepted, they count from Publish on.
  virtual bool Read(std::string_view messagePack) = 0;
  virtual void Accept() = 0;
  virtual void Publish() = 0;
};

template <class Row>
class TableRows : public TableStore {
 public:
  bool Read(std::string_view messagePack) override {
    _read = FromMessagePack<std::vector<Row>>(messagePack);
    return _read.has_value();
  }
  void Accept() override { _accepted = std::exchange(_read, std::nullopt); }
  void Publish() override {
    if (!_accepted) return;
    _all.push_back(*std::exchange(_accepted, std::nullopt));
    ++Edition;
  }
  std::span<const Row> Now() const { return _all.empty() ? std::span<const Row>() : _all.back(); }
  int Edition = 0;

 private:
  std::deque<std::vector<Row>> _all;
  std::optional<std::vector<Row>> _read, _accepted;
};

// The rows of a table by key, sorted when they are first looked for. Rows with equal keys keep their order.
template <class Row, auto... Keys>
class RowOrder {
 public:
  template <class... Given>
  std::span<const Row* const> Find(const Given&... keys) {
    Renew();
    const auto part = [](const Key& key) {
      return [&]<std::size_t... I>(std::index_sequence<I...>) {
        return std::tie(std::get<I>(key)...);
      }(std::index_sequence_for<Given...>());
    };
    const auto wanted = std::tie(keys...);
    const auto first =
        std::partition_point(_keys.begin(), _keys.end(), [&](const Key& key) { return part(key) < wanted; });
    const auto last = std::partition_point(first, _keys.end(), [&](const Key& key) { return !(wanted < part(key)); });
    return std::span(_rows).subspan(first - _keys.begin(), last - first);
  }

 private:
  using Key = std::tuple<std::decay_t<std::invoke_result_t<decltype(Keys), const Row&>>...>;
  void Renew() {
    const TableRows<Row>& table = App::Get<TableRows<Row>>();
    if (_edition == table.Edition) return;
    _edition = table.Edition;
    std::vector<std::pair<Key, const Row*>> order;
    order.reserve(table.Now().size());
    for (const Row& row : table.Now()) order.emplace_back(Key(std::invoke(Keys, row)...), &row);
    constexpr auto byKey = [](const auto& entry) -> const Key& { return entry.first; };
    if (!std::ranges::is_sorted(order, {}, byKey)) std::ranges::stable_sort(order, {}, byKey);
    _keys.clear();
    _rows.clear();
    for (auto& [key, row] : order) _keys.push_back(std::move(key)), _rows.push_back(row);
  }
  int _edition = 0;
  std::vector<Key> _keys;
  std::vector<const Row*> _rows;
};

// Some rows, as a loop sees them.
template <class Row>
class FoundRows {
 public:
  explicit FoundRows(std::span<const Row* const> rows) : _rows(rows) {}
  struct Iterator {
    using value_type = Row;
    using difference_type = std::ptrdiff_t;
    const Row* const* At = nullptr;
    const Row& operator*() const { return **At; }
    Iterator& operator++() { return ++At, *this; }
    Iterator operator++(int) { return {At++}; }
    bool operator==(const Iterator&) const = default;
  };
  Iterator begin() const { return {_rows.data()}; }
  Iterator end() const { return {_rows.data() + _rows.size()}; }
  std::size_t size() const { return _rows.size(); }
  bool empty() const { return _rows.empty(); }
  const Row& operator[](std::size_t index) const { return *_rows[index]; }

 private:
  std::span<const Row* const> _rows;
};

// A table that is read as a whole.
template <class Row>
struct PlainTable {
  using RowType = Row;
  const char* Name;
  std::span<const Row> All() const { return App::Get<TableRows<Row>>().Now(); }
  auto begin() const { return All().begin(); }
  auto end() const { return All().end(); }
  bool empty() const { return All().empty(); }
};

// Stands in for a row that nobody knows.
template <class Row>
const Row& BlankRow() {
  static const Row blank;
  return blank;
}

// A table with a key for each row. The last one counts, should a key stand twice.
template <class Row, auto... Keys>
struct Table : PlainTable<Row> {
  template <class... Given>
    requires(sizeof...(Given) == sizeof...(Keys))
  const Row* Find(const Given&... keys) const {
    const auto found = App::Get<RowOrder<Row, Keys...>>().Find(keys...);
    return found.empty() ? nullptr : found.back();
  }
  // The row, else the first of the table, else a blank one.
  template <class... Given>
  const Row& OrFirst(const Given&... keys) const {
    const Row* row = Find(keys...);
    return row ? *row : this->empty() ? BlankRow<Row>() : this->All().front();
  }
};

// A table whose rows belong together by their first key; further keys divide a group.
template <class Row, auto... Keys>
struct Groups : PlainTable<Row> {
  template <class... Given>
    requires(sizeof...(Given) > 0 && sizeof...(Given) <= sizeof...(Keys))
  FoundRows<Row> Find(const Given&... keys) const {
    return FoundRows<Row>(App::Get<RowOrder<Row, Keys...>>().Find(keys...));
  }
  // The group, else the first of the table.
  template <class Given>
  FoundRows<Row> OrFirst(const Given& key) const {
    const FoundRows<Row> found = Find(key);
    return found.empty() && !this->empty() ? Find(std::invoke(std::get<0>(std::tuple(Keys...)), this->All().front()))
                                           : found;
  }
};
