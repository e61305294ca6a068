// Measures all sounds of the game. Fails when one is too loud or too soft for its kind, clips or clicks:
//   sounds [part of a name]
#include <SDL_mixer.h>

#include <cstdio>
#include <filesystem>

#include "engine/base/files.h"
#include "engine/media/cue_sheet.h"
#include "tools/sound_meter/meter.h"

namespace {

Track Decode(const Cue& cue, bool loops) {
  // The final 1 lets SDL_mixer close the stream itself, even when loading fails.
  Mix_Chunk* sound = Mix_LoadWAV_RW(SDL_RWFromConstMem(cue.Sound.data(), int(cue.Sound.size())), 1);
  Track take(0, loops);
  if (!sound) return take;
  // Loading converts to the format that main opened: 16 bits, left and right in turn. Dividing by
  // 32768 maps the samples to -1 up to just below 1.
  const auto* samples = reinterpret_cast<const Sint16*>(sound->abuf);
  for (std::size_t i = 0; i < sound->alen / sizeof(Sint16); i += 2) {
    take.Left.push_back(float(samples[i]) / 32768);
    take.Right.push_back(float(samples[i + 1]) / 32768);
  }
  Mix_FreeChunk(sound);
  return take;
}

}  // namespace

int main(int count, char** arguments) {
  // The dummy driver needs no sound card. It has to be chosen before the audio is opened.
  SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
  if (Mix_OpenAudio(Rate, AUDIO_S16SYS, 2, 1024) != 0) return 1;
  int faulty = 0, total = 0;
  for (const auto& file : std::filesystem::recursive_directory_iterator(MediaFolder() / "Sound")) {
    const auto bytes = file.path().extension() == ".acb" ? ReadFile(file.path()) : std::nullopt;
    const auto sheet = bytes ? FromMessagePack<CueSheet>(*bytes) : std::nullopt;
    // Skips other file types and files that don't parse as a cue sheet.
    if (!sheet) continue;
    for (const Cue& cue : sheet->Cues) {
      if (count > 1 && cue.Name.find(arguments[1]) == cue.Name.npos) continue;
      // Music is measured as a loop, so Measure checks the seam between its end and its start
      // instead of a fade.
      const Track take = Decode(cue, cue.Name.starts_with("BGM_"));
      const Measures measures = Measure(take);
      std::string faults;
      for (const std::string& fault : FaultsOf(cue.Name, measures)) faults += "  " + fault;
      ++total, faulty += !faults.empty();
      // With a name part every match is printed, otherwise just the faulty sounds.
      if (count > 1 || !faults.empty())
        std::printf("%-32s %6.2f s  peak %5.1f  loud %5.1f dB  click %4.2f %s\n", cue.Name.c_str(), measures.Seconds,
                    measures.Peak, measures.Loud, measures.Click, faults.c_str());
    }
  }
  if (total == 0) std::fprintf(stderr, "No sound has such a name. Usage: sounds [PART OF A NAME]\n");
  std::printf("%d sounds, %d with faults\n", total, faulty);
  // An empty selection fails too, so a mistyped name can't pass as success.
  return faulty > 0 || total == 0;
}
