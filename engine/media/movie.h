// A movie that is decoded while it plays, a few frames ahead, on a thread of its own. However long it is, it needs the
// same memory.
#pragma once
#include <atomic>
#include <condition_variable>
#include <cstdint>
#include <deque>
#include <filesystem>
#include <mutex>
#include <thread>
#include <vector>

class Movie {
 public:
  struct Options {
    bool Loop = false;     // the last file repeats for ever
    bool Sound = false;    // somebody takes it
    bool Patient = false;  // At waits until its frame is decoded
  };
  // The files play one after another without a gap. One that is missing or damaged ends where nothing more can be read.
  Movie(std::vector<std::filesystem::path> files, Options options);
  Movie(const Movie&) = delete;
  ~Movie();

  struct Frame {
    double At = 0;  // seconds since the start
    int Width = 0, Height = 0, Pitch = 0;
    std::vector<std::uint8_t> Pixels = {};  // rows of blue, green, red, alpha
  };
  // What is to be seen so long after the start, until the next call. Null before the first frame is decoded.
  const Frame* At(double seconds);
  bool IsOver(double seconds);                 // also when nothing of it could be read
  bool IsDamaged() const { return _damaged; }  // a file that was to be played could not be read

  // The next samples, left and right; silence where there are none.
  void TakeSound(std::int16_t* samples, std::size_t count);
  void Pause(bool on);  // its sound; pictures come as they are asked for

 private:
  class File;
  void Decode(const std::vector<std::filesystem::path>& files);
  void Add(Frame frame);
  void StartSound(double seconds);
  void AddSound(const std::int16_t* samples, std::size_t count);
  Frame Spare();  // a used one, or a new one

  const Options _options;
  std::mutex _lock;
  std::condition_variable _changed;
  std::deque<Frame> _frames;  // the first one is seen
  std::vector<Frame> _used;
  std::deque<std::int16_t> _sound;
  double _end = 0;  // of what is decoded
  std::int64_t _soundCount = 0, _soundSurplus = 0;
  bool _decoded = false, _paused = false;
  std::atomic<bool> _closed = false, _damaged = false;
  std::thread _worker;
};
