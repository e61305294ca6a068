#include "game/core/perf_hud.h"

#include <malloc.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <fstream>
#include <numeric>

#include "engine/scene/app.h"

namespace {

constexpr float RateSeconds = 0.5f, MemorySeconds = 1;
constexpr std::size_t Samples = 100;

struct Level {
  int Above;
  Color Tint;
};
constexpr Level Levels[] = {{29, Color::Hex(0x55DA66)}, {10, Color::Hex(0xECE058)}, {-1, Color::Hex(0xF95B5B)}};

long ResidentBytes() {
  long all = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> all >> resident;
  return resident * sysconf(_SC_PAGESIZE);
}

}  // namespace

void PerfHUD::Created() {
  _since = App::Current().Now();
  Every(RateSeconds, [this] { ShowRate(); });
  Every(MemorySeconds, [this] { ShowMemory(); });
}

void PerfHUD::ShowRate() {
  const double now = App::Current().Now();
  // Thirty frames in 1.00001 seconds are thirty a second.
  const int rate = int(std::exchange(_frames, 0) / std::max(now - std::exchange(_since, now), 0.001) + 0.01);
  if (_samples.size() == Samples) _samples.erase(_samples.begin());
  _samples.push_back(rate);
  _lowest = _lowest < 0 ? rate : std::min(_lowest, rate);
  _highest = std::max(_highest, rate);
  const double average = std::accumulate(_samples.begin(), _samples.end(), 0.0) / double(_samples.size());
  fps.SetColor(std::ranges::find_if(Levels, [&](const Level& level) { return rate > level.Above; })->Tint);
  fps.Set(Format("FPS: {0}\nAVG: {1}\nMIN: {2}  MAX: {3}", rate, int(std::nearbyint(average)), _lowest, _highest));
}

void PerfHUD::ShowMemory() {
  constexpr long Megabyte = 1 << 20;
  memory.Set(Format("MEM (total): {0} MB\nMEM (alloc): {1} MB", ResidentBytes() / Megabyte,
                    long(mallinfo2().uordblks) / Megabyte));
}
