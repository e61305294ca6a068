#include "engine/base/record.h"

#include <benchmark/benchmark.h>
#include <msgpack.hpp>

// Reads 100,000 rows of a card table, with our records and with the MessagePack library's own macro.

namespace {

struct Row {
  RECORD((int, CardId, "card_id"), (int, CharacterId, "character_id"), (int, Rarity, "rarity"), (int, Race, "race"),
         (int, Style, "style"), (int, Attribute, "attribute"), (std::int64_t, Release, "release"),
         (std::string, Name, "name"), (std::string, Nickname, "nickname"), (std::string, Description, "description"),
         (int, Scale, "scale"), (int, HpMin, "hp_min"), (int, HpMax, "hp_max"), (int, AtkMin, "atk_min"),
         (int, AtkMax, "atk_max"))
};

struct PeerRow {
  int card_id, character_id, rarity, race, style, attribute;
  std::int64_t release;
  std::string name, nickname, description;
  int scale, hp_min, hp_max, atk_min, atk_max;
  MSGPACK_DEFINE_MAP(card_id, character_id, rarity, race, style, attribute, release, name, nickname, description, scale,
                     hp_min, hp_max, atk_min, atk_max)
};

const std::string& Table() {
  static const std::string bytes = [] {
    std::vector<Row> rows;
    for (int i = 0; i < 100'000; ++i) {
      rows.push_back({i, i / 7, 300, 2, 1, 4, 20260101000000, "カード" + std::to_string(i), "火の剣士",
                      "炎をまとった剣で敵全体にダメージを与える。", 100, 1200, 5400, 300, 1900});
    }
    return ToMessagePack(rows);
  }();
  return bytes;
}

void RecordRead(benchmark::State& state) {
  for (auto _ : state) benchmark::DoNotOptimize(FromMessagePack<std::vector<Row>>(Table()));
}

void RecordReadPeer(benchmark::State& state) {
  for (auto _ : state) {
    const auto handle = msgpack::unpack(Table().data(), Table().size());
    benchmark::DoNotOptimize(handle.get().as<std::vector<PeerRow>>());
  }
}

BENCHMARK(RecordRead)->Unit(benchmark::kMillisecond);
BENCHMARK(RecordReadPeer)->Name("RecordRead/peer")->Unit(benchmark::kMillisecond);

}  // namespace
