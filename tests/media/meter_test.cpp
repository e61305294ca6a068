#include "tools/sound_meter/meter.h"

#include <gtest/gtest.h>

namespace {

Track Tone(float loud, float turns, bool loops) {
  Track take(2, loops);
  for (std::size_t i = 0; i < take.Left.size(); ++i)
    take.Left[i] = take.Right[i] = loud * std::sin(Turn * turns * float(i) / float(take.Left.size()));
  return take;
}
using Faults = std::vector<std::string>;

TEST(SoundMeter, FindsAudibleFaults) {
  struct Case {
    const char* Name;
    Track Take;
    Faults Wrong;
  };
  for (const Case& one : {Case{"BGM_1", Tone(0.095f, 880, true), {}},
                          {"BGM_1", Tone(0.095f, 880.5f, true), {"clicks"}},  // the loop's end does not fit its start
                          {"BGM_1", Tone(0.3f, 880, true), {"too loud"}},
                          {"VOX_HIT", Tone(0.01f, 880, false), {"too soft"}},
                          {"VOX_HIT", Tone(1, 880, false), {"too loud", "clips", "clicks"}},
                          {"VOX_HIT", Tone(0.14f, 880.25f, false), {"clicks"}}}) {  // ends abruptly
    EXPECT_EQ(FaultsOf(one.Name, Measure(one.Take)), one.Wrong) << one.Name << " " << Measure(one.Take).Click;
  }
}

}  // namespace
