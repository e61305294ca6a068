// Decodes the rows of a table. Include this only in the sources beside the row types, so that the codecs are compiled
// once.
#pragma once
#include "game/master/master_data.h"

template <class Row>
class TableReader : public TableStore {
 public:
  bool Read(std::string_view messagePack) override {
    _read = FromMessagePack<std::vector<Row>>(messagePack);
    return _read.has_value();
  }
  void Accept() override { _accepted = std::exchange(_read, std::nullopt); }
  void Publish() override {
    if (!_accepted) return;
    const auto rows = std::make_shared<const std::vector<Row>>(*std::exchange(_accepted, std::nullopt));
    PublishRows(RowKindOf<Row>, rows, rows->data(), rows->size());
  }

 private:
  std::optional<std::vector<Row>> _read, _accepted;
};

// An entry of the list in tables.cpp.
template <class Row>
constexpr MasterTable TableOf(const PlainTable<Row>& rows, int placeInSet) {
  return {rows.Name, placeInSet, []() -> TableStore& { return App::Get<TableReader<Row>>(); },
          [](std::string_view json) -> std::optional<std::string> {
            const auto read = FromJson<std::vector<Row>>(json);
            return read ? std::optional(ToMessagePack(*read)) : std::nullopt;
          }};
}
