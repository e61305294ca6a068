// Plays what content/sound/ describes into cue sheets: sound_maker FOLDER OUT [--levels]
#include <cstdio>
#include <filesystem>
#include <future>
#include <iostream>

#include "engine/base/files.h"
#include "engine/media/cue_sheet.h"
#include "tools/media_writer.h"
#include "tools/sound_maker/score.h"

namespace {

struct Made {
  Cue Of;
  Report Levels;
};
Made Make(const pugi::xml_node& cue, const Band& band, bool music) {
  const Recording take = music ? PlaySong(cue, band) : PlayEffect(cue, band);
  MediaWriter writer({.SoundQuality = music ? 1.5f : 3.f});
  writer.AddSound(take.Left, take.Right);
  const Report levels = Measure(take);
  return {{cue.name(), levels.Seconds, writer.Finish()}, levels};
}

void Print(const Made& made) {
  const Report& levels = made.Levels;
  std::printf("%-28s %7.2f s %7zu bytes  peak %5.1f  mean %5.1f  loud %5.1f dB  centre %5.0f Hz  seam %4.1f\n",
              made.Of.Name.c_str(), levels.Seconds, made.Of.Sound.size(), levels.Peak, levels.Mean, levels.Loud,
              levels.Centroid, levels.Seam);
}

int Run(const std::filesystem::path& from, const std::filesystem::path& to, bool levels) {
  const pugi::xml_document instruments = ReadXml(from / "instruments.xml"), effects = ReadXml(from / "effects.xml"),
                           music = ReadXml(from / "music.xml");
  const Band band = ReadInstruments(instruments.first_child());
  struct Sheet {
    std::filesystem::path File;
    std::vector<std::future<Made>> Cues;
  };
  std::vector<Sheet> sheets;
  const auto start = [&](const pugi::xml_node& cue, bool isMusic) {
    sheets.back().Cues.push_back(std::async(std::launch::async, [=, &band] { return Make(cue, band, isMusic); }));
  };
  for (const pugi::xml_node& song : music.first_child().children()) {
    sheets.push_back({to / "Sound/BGM" / (std::string(song.name()) + ".acb"), {}});
    start(song, true);
  }
  for (const pugi::xml_node& sheet : effects.first_child().children()) {
    const std::string name = sheet.name();
    sheets.push_back({to / "Sound" / name.substr(0, name.find('_')) / (name + ".acb"), {}});
    for (const pugi::xml_node& cue : sheet.children()) start(cue, false);
  }
  for (Sheet& sheet : sheets) {
    CueSheet content;
    for (auto& cue : sheet.Cues) {
      Made made = cue.get();
      if (levels) Print(made);
      content.Cues.push_back(std::move(made.Of));
    }
    std::filesystem::create_directories(sheet.File.parent_path());
    if (!WriteFile(sheet.File, ToMessagePack(content))) throw std::runtime_error("cannot write " + sheet.File.string());
  }
  return 0;
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 3) {
    std::cerr << "Usage: sound_maker content/sound OUT [--levels]\n";
    return 1;
  }
  try {
    return Run(arguments[1], arguments[2], count > 3);
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
