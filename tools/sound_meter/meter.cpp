#include "tools/sound_meter/meter.h"

#include <algorithm>

namespace {

constexpr float Full = -0.05f, MostClick = 1, Longest = 5.5f;

struct Kind {
  std::string_view Start;
  float Loud, Spread;
};
// The first matching prefix counts. Blows and steps are quiet, decisive moments of a fight are loud.
constexpr Kind Kinds[] = {{"BGM_", -21, 0.7f},
                          {"VOX_", -17, 1},
                          {"SE_BATTLE_ATTACK_SKILL", -18, 1},
                          {"SE_BATTLE_ATTACK_OVERDRIVE", -16, 1},
                          {"SE_BATTLE_ATTACK_", -21, 1.5f},
                          {"SE_BATTLE_HIT_", -17.5f, 2},
                          {"SE_BATTLE_MOVE_", -26, 1},
                          {"SE_BATTLE_", -18, 3.5f},
                          {"SE_COM_TITLE_1", -17, 1},
                          {"SE_COM_", -22, 4.2f},
                          {"SE_RESULT_EXP", -23, 1},  // repeats while a gauge fills
                          {"SE_", -19, 5.5f},
                          {"", -18, 3}};

float Decibels(double power) { return float(10 * std::log10(std::max(power, 1e-12))); }

}  // namespace

Measures Measure(const Track& take) {
  Measures measures{.Seconds = float(take.Left.size()) / Rate};
  measures.Loud = Loudness(take.Left, take.Right, take.Loops ? 0 : 0.2f);
  const std::size_t size = take.Left.size();
  // A click is a change of slope that is much sharper than all others in the sound.
  const auto bend = [&](const Samples& side, std::size_t i) {
    const auto at = [&](std::size_t place) { return place < size ? side[place] : take.Loops ? side[place % size] : 0; };
    return std::abs(at(i) - 2 * at(i + size * take.Loops - 1) + at(i + size * take.Loops - 2));
  };
  for (const Samples* side : {&take.Left, &take.Right}) {
    float peak = 0, usual = 0.01f, edge = 0;
    for (std::size_t i = 0; i < size; ++i) {
      peak = std::max(peak, std::abs((*side)[i]));
      if (i >= 2) usual = std::max(usual, bend(*side, i));
    }
    // The end of a loop has to fit its start. Other sounds may begin abruptly, but have to fade out.
    const std::size_t seam = take.Loops ? 0 : size;
    for (const std::size_t i : {seam, seam + 1}) edge = std::max(edge, bend(*side, i));
    measures.Peak = std::max(measures.Peak, peak);
    measures.Click = std::max(measures.Click, edge / usual);
  }
  measures.Peak = Decibels(double(measures.Peak) * measures.Peak);
  return measures;
}

std::vector<std::string> FaultsOf(const std::string& name, const Measures& measures) {
  std::vector<std::string> faults;
  const Kind& kind = *std::ranges::find_if(Kinds, [&](const Kind& one) { return name.starts_with(one.Start); });
  const float off = measures.Loud - kind.Loud;
  if (std::abs(off) > kind.Spread) faults.push_back(off > 0 ? "too loud" : "too soft");
  if (measures.Peak > Full) faults.push_back("clips");
  if (measures.Click > MostClick) faults.push_back("clicks");
  if (measures.Seconds > Longest && !name.starts_with("BGM_")) faults.push_back("too long");
  return faults;
}
