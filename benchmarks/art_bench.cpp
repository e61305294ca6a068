#include <benchmark/benchmark.h>

#include "game/art/game_pictures.h"

// The time that a worker thread needs for a new picture. A page of 32 card icons should be complete within 150 ms on 8
// cores.

namespace {

void Bake(benchmark::State& state, std::string_view address, Point size) {
  const GamePictures pictures;
  const int bleed = int(pictures.Find(address)->Bleed);
  for (auto _ : state) {
    Canvas canvas(int(size.X) + 2 * bleed, int(size.Y) + 2 * bleed);
    canvas.Push(float(bleed), float(bleed));
    pictures.Draw(address, canvas, size);
    canvas.Pop();
    benchmark::DoNotOptimize(canvas.Pixels());
  }
}

void WriteTitle(benchmark::State& state) {
  for (auto _ : state) {
    Canvas canvas(320, 60);
    canvas.Text("炎舞の宴 開催中", 4, 30, 34, {.Weight = 900, .Line = Ink, .Width = 4, .Shadow = Ink});
    benchmark::DoNotOptimize(canvas.Pixels());
  }
}

BENCHMARK_CAPTURE(Bake, Icon, "1101_Icon/icon_chara_sr_1101", Point{148, 148})->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Bake, Card, "1101_Card/card_sr_1101", Point{300, 400})->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Bake, Landscape, "bg_ing_bt_00101", Point{1334, 750})->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Bake, Window, "ui/window", Point{680, 440})->Unit(benchmark::kMillisecond);
BENCHMARK(WriteTitle)->Unit(benchmark::kMillisecond);

}  // namespace
