// A movie that is decoded while it plays, a few frames ahead, on a worker thread. The memory that it uses does not
// depend on its length.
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
    bool Loop = false;     // repeats the last file without end
    bool Sound = false;    // decode the sound, too
    bool Patient = false;  // At waits until its frame is decoded
  };
  // The files play one after another without a gap. A missing or damaged one ends at its last readable frame.
  Movie(std::vector<std::filesystem::path> files, Options options);
  Movie(const Movie&) = delete;
  ~Movie();

  struct Frame {
    double At = 0;  // seconds since the start
    int Width = 0, Height = 0, Pitch = 0;
    std::vector<std::uint8_t> Pixels = {};  // rows of blue, green, red, alpha
  };
  // The frame for this time since the start, valid until the next call. Null before the first frame is decoded.
  const Frame* At(double seconds);
  bool IsOver(double seconds);                 // true also when no file could be read
  bool IsDamaged() const { return _damaged; }  // a file was missing or damaged

  // The next samples, left and right in turn; silence when none are decoded.
  void TakeSound(std::int16_t* samples, std::size_t count);
  void Pause(bool on);  // affects the sound only; frames are given by their time

 private:
  class File;
  void Decode(const std::vector<std::filesystem::path>& files);
  void Add(Frame frame);
  void StartSound(double seconds);
  void AddSound(const std::int16_t* samples, std::size_t count);
  Frame Spare();  // reuses the memory of a frame that was shown

  const Options _options;
  std::mutex _lock;
  std::condition_variable _changed;
  std::deque<Frame> _frames;  // the first one is on the screen
  std::vector<Frame> _used;
  std::deque<std::int16_t> _sound;
  double _end = 0;  // time up to which all files are decoded
  std::int64_t _soundCount = 0, _soundSurplus = 0;
  bool _decoded = false, _paused = false;
  std::atomic<bool> _closed = false, _damaged = false;
  std::thread _worker;
};
