// Draws the game's movies: movie_maker SOUNDS OUT [FILM], or one picture: movie_maker --shot FILM SECOND PNG
#include <cmath>
#include <filesystem>
#include <future>
#include <iostream>
#include <optional>
#include <vector>

#include "engine/base/files.h"
#include "tools/media_writer.h"
#include "tools/movie_maker/film.h"
#include "tools/sound_maker/score.h"

namespace {

// Renders films frame by frame into movie files, or a single frame into a PNG. Run chooses the
// mode from the words given; for movies it shoots each wanted film in a task of its own, and Make
// spreads that film's frames over further tasks. Errors are exceptions: they pass through the
// futures' get up to main, which prints them and returns 1.
constexpr int FramesPerSecond = 30, Workers = 8;

void DrawFrame(const Film& film, Studio& studio, Canvas& canvas, float second) {
  Pen pen{canvas};
  pen.Push();
  film.Draw(pen, studio, second);
  pen.Pop();
}

// Each worker draws every eighth frame. They are written in order.
std::string Make(const Film& film, const Track* sound) {
  MediaWriter writer({.Width = int(FilmWidth),
                      .Height = int(FilmHeight),
                      .FramesPerSecond = FramesPerSecond,
                      .Sound = sound != nullptr});
  if (sound) writer.AddSound(sound->Left, sound->Right);
  // A worker has its own studio and canvas, so tasks share neither. Drawn stands last because
  // members are destroyed in reverse order: its destructor waits for a running task before the
  // canvas and studio go away.
  struct Worker {
    Studio Own{1};
    Canvas To{int(FilmWidth), int(FilmHeight)};
    std::future<void> Drawn;
  };
  std::vector<Worker> workers(Workers);
  const int count = int(std::lround(film.Seconds * FramesPerSecond));
  const auto start = [&](int frame) {
    Worker& worker = workers[std::size_t(frame % Workers)];
    // The writing loop asks for frames up to count + 7; those past the end start nothing.
    if (frame < count)
      worker.Drawn = std::async(std::launch::async, [&film, &worker, frame] {
        DrawFrame(film, worker.Own, worker.To, float(frame) / FramesPerSecond);
      });
  };
  for (int frame = 0; frame < Workers; ++frame) start(frame);
  for (int frame = 0; frame < count; ++frame) {
    Worker& worker = workers[std::size_t(frame % Workers)];
    // get waits for the picture and rethrows a drawing error. start comes last, as it lets frame +
    // 8 draw over this same canvas.
    worker.Drawn.get();
    writer.AddPicture(worker.To);
    start(frame + Workers);
  }
  return writer.Finish();
}

const Film& Find(std::string_view name) {
  for (const Film& film : Films()) {
    if (film.Name == name) return film;
  }
  throw std::runtime_error("no film " + std::string(name));
}

int Run(const std::vector<std::string>& words) {
  if (words.size() == 4 && words[0] == "--shot") {
    Canvas canvas{int(FilmWidth), int(FilmHeight)};
    Studio studio(1);
    DrawFrame(Find(words[1]), studio, canvas, std::stof(words[2]));
    return canvas.WritePng(words[3]) ? 0 : 1;
  }
  if (words.size() < 2) throw std::runtime_error("Usage: movie_maker content/sound OUT [FILM]");
  const std::filesystem::path sounds = words[0], out = words[1];
  const pugi::xml_document instruments = ReadXml(sounds / "instruments.xml"), scores = ReadXml(sounds / "movies.xml");
  const Band band = ReadInstruments(instruments.first_child());
  const auto shoot = [&](const Film& film) {
    // A film's name may contain folders: "a/b" gives out/a/b.usm, and its score is the element
    // "b". Without a score the film is silent.
    const std::filesystem::path file = out / (std::string(film.Name) + ".usm");
    std::filesystem::create_directories(file.parent_path());
    std::optional<Track> sound;
    if (const auto score = scores.first_child().child(file.stem().c_str()))
      sound = PlayEffect(score, band, film.Seconds);
    if (!WriteFile(file, Make(film, sound ? &*sound : nullptr)))
      throw std::runtime_error("cannot write " + file.string());
  };
  // Declared after shoot, band and scores, so that if something throws, these futures wait for
  // their tasks while those objects still exist.
  std::vector<std::future<void>> shootings;
  for (const Film& film : Films()) {
    if (words.size() < 3 || words[2] == film.Name)
      shootings.push_back(std::async(std::launch::async, [&film, &shoot] { shoot(film); }));
  }
  for (auto& shooting : shootings) shooting.get();
  return 0;
}

}  // namespace

int main(int count, char** arguments) {
  try {
    return Run({arguments + 1, arguments + count});
  } catch (const std::exception& error) {
    std::cerr << error.what() << "\n";
    return 1;
  }
}
