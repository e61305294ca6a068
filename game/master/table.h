// Master data: the read-only numbers and texts of the game. A table is a constant beside its row type:
//
//   inline constexpr Table<ItemModel, &ItemModel::ItemId> ItemMap{"m_item"};
//   if (const ItemModel* item = ItemMap.Find(id)) …
//   for (const LimitBreakModel& panel : LimitBreakMap.Find(id, sheet)) …
//
// Rows keep the order of their table. Pointers to them stay valid until the App ends, even when newer rows arrive.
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

// A key of up to three numbers. Texts are represented by their hash.
using RowKey = std::array<std::int64_t, 3>;
template <class T>
std::int64_t KeyPart(const T& value) {
  if constexpr (std::is_convertible_v<const T&, std::string_view>) {
    return std::int64_t(std::hash<std::string_view>()(value));
  } else {
    return std::int64_t(value);
  }
}

// The facts about a row type that the common code needs. It is compiled once for all types.
struct RowKind {
  std::size_t Size;
};
template <class Row>
inline constexpr RowKind RowKindOf{sizeof(Row)};
struct RowOrder {
  const RowKind* Kind;
  RowKey (*KeyOf)(const void* row);
};

// The current App's rows of one type.
struct HeldRows {
  const void* First = nullptr;
  std::size_t Count = 0;
  int Edition = 0;
};
const HeldRows& RowsOf(const RowKind& kind);
// Replaces the rows. The old ones stay in memory, so pointers to them stay valid.
void PublishRows(const RowKind& kind, std::shared_ptr<const void> owner, const void* first, std::size_t count);
// The rows with this key, of which the first `given` parts are compared. Rows with equal keys keep their order.
std::span<const void* const> FindRows(const RowOrder& order, const RowKey& wanted, std::size_t given);

// A range of rows for loops.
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

// A table without keys.
template <class Row>
struct PlainTable {
  const char* Name;
  std::span<const Row> All() const {
    const HeldRows& held = RowsOf(RowKindOf<Row>);
    return {static_cast<const Row*>(held.First), held.Count};
  }
  auto begin() const { return All().begin(); }
  auto end() const { return All().end(); }
  bool empty() const { return All().empty(); }
};

// A default-constructed row, returned when nothing is found.
template <class Row>
const Row& BlankRow() {
  static const Row blank;
  return blank;
}

template <class Row, auto... Keys>
inline constexpr RowOrder OrderOf{&RowKindOf<Row>, [](const void* row) {
                                    return RowKey{KeyPart(std::invoke(Keys, *static_cast<const Row*>(row)))...};
                                  }};

// A table with a unique key. When a key occurs twice, the last row counts.
template <class Row, auto... Keys>
struct Table : PlainTable<Row> {
  template <class... Given>
    requires(sizeof...(Given) == sizeof...(Keys))
  const Row* Find(const Given&... keys) const {
    const auto found = FindRows(OrderOf<Row, Keys...>, {KeyPart(keys)...}, sizeof...(Given));
    return found.empty() ? nullptr : static_cast<const Row*>(found.back());
  }
  // The row with this key, or the first row, or a blank one.
  template <class... Given>
  const Row& OrFirst(const Given&... keys) const {
    const Row* row = Find(keys...);
    return row ? *row : this->empty() ? BlankRow<Row>() : this->All().front();
  }
};

// A table whose rows form groups by their first key. Further keys select a part of a group.
template <class Row, auto... Keys>
struct Groups : PlainTable<Row> {
  template <class... Given>
    requires(sizeof...(Given) > 0 && sizeof...(Given) <= sizeof...(Keys))
  FoundRows<Row> Find(const Given&... keys) const {
    return FoundRows<Row>(FindRows(OrderOf<Row, Keys...>, {KeyPart(keys)...}, sizeof...(Given)));
  }
  // The rows with this key, or the first group of the table.
  template <class Given>
  FoundRows<Row> OrFirst(const Given& key) const {
    const FoundRows<Row> found = Find(key);
    return found.empty() && !this->empty() ? Find(std::invoke(std::get<0>(std::tuple(Keys...)), this->All().front()))
                                           : found;
  }
};
