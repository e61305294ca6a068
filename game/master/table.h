// Master data, the read-only numbers and texts of the game. A table is a constant that stands beside its rows:
//
//   inline constexpr Table<ItemModel, &ItemModel::ItemId> ItemMap{"m_item"};
//   if (const ItemModel* item = ItemMap.Find(id)) …
//   for (const LimitBreakModel& panel : LimitBreakMap.Find(id, sheet)) …
//
// Rows come in the order of their table. They stay where they are as long as the App, even when newer ones arrive.
#pragma once
#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string_view>
#include <tuple>
#include <vector>

#include "engine/base/record.h"
#include "engine/scene/app.h"

// A key of up to three numbers. A text counts by its hash.
using RowKey = std::array<std::int64_t, 3>;
template <class T>
std::int64_t KeyPart(const T& value) {
  if constexpr (std::is_convertible_v<const T&, std::string_view>) {
    return std::int64_t(std::hash<std::string_view>()(value));
  } else {
    return std::int64_t(value);
  }
}

// What the code that serves all tables knows of one: nothing of it is compiled again for each kind of row.
struct RowKind {
  std::size_t Size;
};
template <class Row>
inline constexpr RowKind RowKindOf{sizeof(Row)};
struct RowOrder {
  const RowKind* Kind;
  RowKey (*KeyOf)(const void* row);
};

// The rows that the current App holds of a kind.
struct HeldRows {
  const void* First = nullptr;
  std::size_t Count = 0;
  int Edition = 0;
};
const HeldRows& RowsOf(const RowKind& kind);
// Newer rows take the place of the old ones, which stay where they are.
void PublishRows(const RowKind& kind, std::shared_ptr<const void> owner, const void* first, std::size_t count);
// Rows with a key; `given`: so many parts of it count. Rows with equal keys keep their order.
std::span<const void* const> FindRows(const RowOrder& order, const RowKey& wanted, std::size_t given);

// Some rows, as a loop sees them.
template <class Row>
class FoundRows {
 public:
  explicit FoundRows(std::span<const void* const> rows) : _rows(rows) {}
  struct Iterator {
    using value_type = Row;
    using difference_type = std::ptrdiff_t;
    const void* const* At = nullptr;
    const Row& operator*() const { return *static_cast<const Row*>(*At); }
    Iterator& operator++() { return ++At, *this; }
    Iterator operator++(int) { return {At++}; }
    bool operator==(const Iterator&) const = default;
  };
  Iterator begin() const { return {_rows.data()}; }
  Iterator end() const { return {_rows.data() + _rows.size()}; }
  std::size_t size() const { return _rows.size(); }
  bool empty() const { return _rows.empty(); }
  const Row& operator[](std::size_t index) const { return *static_cast<const Row*>(_rows[index]); }

 private:
  std::span<const void* const> _rows;
};

// A table that is read as a whole.
template <class Row>
struct PlainTable {
  using RowType = Row;
  const char* Name;
  std::span<const Row> All() const {
    const HeldRows& held = RowsOf(RowKindOf<Row>);
    return {static_cast<const Row*>(held.First), held.Count};
  }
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

template <class Row, auto... Keys>
inline constexpr RowOrder OrderOf{&RowKindOf<Row>, [](const void* row) {
                                    return RowKey{KeyPart(std::invoke(Keys, *static_cast<const Row*>(row)))...};
                                  }};

// A table with a key for each row. The last one counts, should a key stand twice.
template <class Row, auto... Keys>
struct Table : PlainTable<Row> {
  template <class... Given>
    requires(sizeof...(Given) == sizeof...(Keys))
  const Row* Find(const Given&... keys) const {
    const auto found = FindRows(OrderOf<Row, Keys...>, {KeyPart(keys)...}, sizeof...(Given));
    return found.empty() ? nullptr : static_cast<const Row*>(found.back());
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
    return FoundRows<Row>(FindRows(OrderOf<Row, Keys...>, {KeyPart(keys)...}, sizeof...(Given)));
  }
  // The group, else the first of the table.
  template <class Given>
  FoundRows<Row> OrFirst(const Given& key) const {
    const FoundRows<Row> found = Find(key);
    return found.empty() && !this->empty() ? Find(std::invoke(std::get<0>(std::tuple(Keys...)), this->All().front()))
                                           : found;
  }
};
