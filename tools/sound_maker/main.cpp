// Creates the cue sheets from content/sound/: sound_maker FOLDER OUT
#include <algorithm>
#include <atomic>
#include <filesystem>
#include <functional>
#include <future>
#include <iostream>
#include <map>
#include <thread>

#include "engine/base/files.h"
#include "engine/media/cue_sheet.h"
#include "tools/media_writer.h"
#include "tools/sound_maker/cast.h"
#include "tools/sound_maker/score.h"

namespace {

// Collects the cues first and then renders them in parallel. Add must be finished before Work
// starts, because the workers read the job list without a lock.
class Studio {
 public:
  explicit Studio(std::filesystem::path to) : _to(std::move(to)) {}

  // When a cue's name occurs twice, the first one counts.
  void Add(const std::string& sheet, const std::string& cue, float quality, std::function<Track()> play) {
    // The part of the name before the first underscore is the folder: "a_b" goes to
    // Sound/a/a_b.acb. Without an underscore the whole name is used.
    const std::filesystem::path file = _to / "Sound" / sheet.substr(0, sheet.find('_')) / (sheet + ".acb");
    const auto [place, isNew] = _sheets[file].try_emplace(cue);
    // The pointer stays valid while more cues are added, since a std::map does not move its
    // elements.
    if (isNew) _jobs.push_back({&place->second, cue, quality, std::move(play)});
  }

  void Work() {
    std::atomic<std::size_t> next = 0;
    const auto work = [&] {
      // The atomic counter gives each job to exactly one worker. Each job writes to its own cue,
      // so the results need no lock.
      for (std::size_t i = next++; i < _jobs.size(); i = next++) {
        const Job& job = _jobs[i];
        const Track take = job.Play();
        MediaWriter writer({.SoundQuality = job.Quality});
        writer.AddSound(take.Left, take.Right);
        *job.To = {job.Name, float(take.Left.size()) / Rate, writer.Finish(), take.Sections};
      }
    };
    // hardware_concurrency may return 0 when the number is unknown.
    std::vector<std::future<void>> workers(std::max(1u, std::thread::hardware_concurrency()));
    for (auto& worker : workers) worker = std::async(std::launch::async, work);
    // Waits for the workers and passes on an exception from a job, so no file is written after a
    // failure.
    for (auto& worker : workers) worker.get();
    for (auto& [file, cues] : _sheets) {
      CueSheet content;
      // The map is sorted, so the order of the cues does not depend on which worker finished
      // first.
      for (auto& [name, cue] : cues) content.Cues.push_back(std::move(cue));
      std::filesystem::create_directories(file.parent_path());
      if (!WriteFile(file, ToMessagePack(content))) throw std::runtime_error("cannot write " + file.string());
    }
  }

 private:
  struct Job {
    // Points into _sheets, which owns the cue.
    Cue* To;
    std::string Name;
    float Quality;
    std::function<Track()> Play;
  };
  std::filesystem::path _to;
  std::map<std::filesystem::path, std::map<std::string, Cue>> _sheets;
  std::vector<Job> _jobs;
};

void Run(const std::filesystem::path& from, const std::filesystem::path& to) {
  // The jobs keep only handles to nodes of these documents and a reference to `band`, so all of
  // them must live until Work returns.
  const pugi::xml_document instruments = ReadXml(from / "instruments.xml"), effects = ReadXml(from / "effects.xml"),
                           music = ReadXml(from / "music.xml"), voices = ReadXml(from / "voices.xml");
  const Band band = ReadInstruments(instruments.first_child());
  Studio studio(to);
  for (const pugi::xml_node& song : music.first_child().children())
    studio.Add(song.name(), song.name(), 1.5f, [=, &band] { return PlaySong(song, band); });
  for (const pugi::xml_node& sheet : effects.first_child().children()) {
    for (const pugi::xml_node& cue : sheet.children())
      studio.Add(sheet.name(), cue.name(), 3, [=, &band] { return PlayEffect(cue, band); });
  }
  // The line is copied into the job, because the list is gone after this loop.
  for (const Line& line : ReadLines(voices.first_child()))
    studio.Add(line.Sheet, line.Cue, 2, [=] { return SpeakLine(line); });
  studio.Work();
}

}  // namespace

int main(int count, char** arguments) {
  // The program's own name counts as the first argument.
  if (count != 3) {
    std::cerr << "Usage: sound_maker content/sound OUT\n";
    return 1;
  }
  try {
    Run(arguments[1], arguments[2]);
    return 0;
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
