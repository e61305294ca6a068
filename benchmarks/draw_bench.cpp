#include <benchmark/benchmark.h>

#include "engine/base/format.h"
#include "engine/draw/text_block.h"
#include "engine/draw/window.h"
#include "game/art/game_pictures.h"

namespace {

const TextStyle Label{.Size = 22, .Weight = 900, .Outline = Color::Hex(0x1A1433), .OutlineWidth = 2};

// A short text that is not cached. At 0.1 ms, a frame can afford a hundred of them.
void MeasureText(benchmark::State& state) {
  int number = 0;
  for (auto _ : state) {
    const TextBlock block(Format("残り{0}個", ++number), Label);
    benchmark::DoNotOptimize(block.Size());
  }
}
void DrawText(benchmark::State& state) {
  for (auto _ : state) {
    Canvas canvas(200, 40);
    TextBlock("残り123個の贈り物", Label).Draw(canvas);
    benchmark::DoNotOptimize(canvas.Pixels());
  }
}

// The time from requesting 32 new icons with names until they are visible. At most 150 ms.
void ShowPageOfIcons(benchmark::State& state) {
  const GamePictures source;
  const auto window = Window::Open(Window::Kind::Hidden, "Bench", source);
  int number = 1000;
  for (auto _ : state) {
    std::vector<PicturePtr> page;
    for (int i = 0; i < 32; ++i) {
      ++number;
      page.push_back(window->GetPictures().Load(Format("{0}_Icon/icon_chara_sr_{0}", number), Point{148, 148}));
      page.push_back(window->GetPictures().Write(Format("Lv.{0}", number), Label));
    }
    window->GetPictures().Finish();
    window->Frame([&](Painter& painter) {
      for (const PicturePtr& picture : page) painter.Draw(*picture, {100, 100, 148, 148});
    });
    window->Compose();
  }
}

// A frame of a full screen with all pictures ready.
void ShowFrame(benchmark::State& state) {
  const GamePictures source;
  const auto window = Window::Open(Window::Kind::Hidden, "Bench", source);
  std::vector<PicturePtr> page;
  for (int i = 0; i < 120; ++i) {
    page.push_back(window->GetPictures().Load(Format("{0}_Icon/icon_chara_sr_{0}", 1000 + i), Point{80, 80}));
    page.push_back(window->GetPictures().Write(Format("Lv.{0}", i), Label));
  }
  const auto draw = [&](Painter& painter) {
    for (int i = 0; i < 240; ++i) {
      const Point size = page[std::size_t(i)]->Facts.Size;
      painter.Draw(*page[std::size_t(i)], {float(i / 2 % 15 * 85), float(i / 30 * 85), size.X, size.Y});
    }
  };
  window->GetPictures().Finish();
  for (auto _ : state) {
    window->Frame(draw);
    window->Compose();
  }
}

BENCHMARK(MeasureText)->Unit(benchmark::kMicrosecond);
BENCHMARK(DrawText)->Unit(benchmark::kMicrosecond);
BENCHMARK(ShowPageOfIcons)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(ShowFrame)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
