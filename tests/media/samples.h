// Creates small sounds and movies for tests.
#pragma once
#include <cmath>
#include <string>
#include <vector>

#include "engine/base/record.h"
#include "engine/draw/canvas.h"
#include "engine/media/cue_sheet.h"
#include "tools/media_writer.h"

inline std::vector<float> Tone(float seconds) {
  std::vector<float> samples(std::size_t(seconds * 48000));
  for (std::size_t i = 0; i < samples.size(); ++i) samples[i] = 0.5f * std::sin(float(i) * 0.06f);
  return samples;
}

// Each cue is a tone of half a second. "long" lasts two seconds, and "late" begins with two seconds of silence.
inline std::string SheetWith(std::initializer_list<std::string> cues) {
  CueSheet sheet;
  for (const std::string& name : cues) {
    const float seconds = name == "long" ? 2 : 0.5f, silence = name == "late" ? 2 : 0;
    std::vector<float> tone = Tone(seconds);
    tone.insert(tone.begin(), std::size_t(silence * 48000), 0);
    MediaWriter writer({});
    writer.AddSound(tone, tone);
    sheet.Cues.push_back({name, silence + seconds, writer.Finish(), {0, silence}});
  }
  return ToMessagePack(sheet);
}

// Ten frames a second, each a little brighter than the last.
inline std::string MovieOf(int pictures) {
  MediaWriter writer({.Width = 64, .Height = 48, .FramesPerSecond = 10});
  const std::vector<float> tone = Tone(float(pictures) / 10);
  writer.AddSound(tone, tone);
  for (int i = 0; i < pictures; ++i) {
    Canvas canvas(64, 48);
    const auto light = std::uint8_t(20 * (i + 1));
    canvas.Box(0, 0, 64, 48, 0, Color{light, light, light});
    writer.AddPicture(canvas);
  }
  return writer.Finish();
}
