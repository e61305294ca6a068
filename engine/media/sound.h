// Music, effects and voices. A sound is a cue in a sheet, and a sheet is one file. Without a sound device everything
// runs silently and takes the same time.
//
//   auto& sound = App::Get<SoundDevice>();
//   sound.AddSheet("SE", "Sound/SE/SE.acb");
//   sound.Effects.Play("SE", "SE_COM_SELECT");
#pragma once
#include <atomic>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/task.h"

class SoundDevice;
struct Cue;
struct Mix_Chunk;

// Plays sounds of one kind.
class SoundPlayer {
 public:
  // New music replaces the old; effects and voices play at the same time. The same effect started twice at one moment
  // plays once, as the second would only make it louder.
  enum class Kind { Music, Effects, Voices };
  SoundPlayer(SoundDevice& device, Kind kind) : _device(device), _kind(kind) {}

  // Returns the number of this playback, or 0 when there is no such cue.
  int Play(const std::string& sheet, const std::string& cue, bool loop = false);
  bool IsPlaying() const;  // false while paused
  bool IsPlaying(int playback) const;
  void Pause();
  void Resume();
  void Stop();
  void Stop(int playback);
  float Volume() const { return _volume; }
  void SetVolume(float volume);  // 0 to 1
  const std::string& CurrentCue() const { return _currentCue; }

 private:
  friend class SoundDevice;
  struct Playback {
    int Number;
    const Cue* Of;
    double Begins, Ends;
    std::shared_ptr<Mix_Chunk> Sound;  // null for music, and when there is no sound device
    int Channel;
    bool Heard() const;
  };
  SoundDevice& _device;
  const Kind _kind;
  std::vector<Playback> _playbacks;
  std::string _currentCue;
  float _volume = 0.5f;
  double _pausedAt = -1;
};

// Belongs to an App. When two Apps in one process want to play sound, the first one does.
class SoundDevice : public Manager {
 public:
  SoundDevice();  // plays only when the App has a window
  explicit SoundDevice(bool heard);
  ~SoundDevice() override;

  SoundPlayer Music{*this, SoundPlayer::Kind::Music};
  SoundPlayer Effects{*this, SoundPlayer::Kind::Effects}, Voices{*this, SoundPlayer::Kind::Voices};

  // Loads a cue sheet under this name. Relative paths name files that came with the program. When the name is in use
  // already, its first file stays. False when the file is missing or damaged.
  bool AddSheet(const std::string& name, const std::filesystem::path& file);
  void RemoveSheet(const std::string& name) { _sheets.erase(name); }  // sounds that play go on to their end

  // A sound that is computed while it plays: 48000 pairs of samples a second, left and right. Another thread calls
  // `fill` until the stream is destroyed. Null without a sound device.
  using Fill = std::function<void(std::int16_t* samples, std::size_t count)>;
  class Stream;
  std::shared_ptr<Stream> Open(Fill fill);
  static constexpr int Rate = 48000;
  bool IsHeard() const { return _heard; }

 private:
  friend class SoundPlayer;
  struct Sheet;
  struct Song;
  void Change(std::unique_ptr<Song> next);
  Task<> FadeOver();
  Task<> KeepOpen();

  std::atomic<bool> _isLost = false;  // the device, since the mixer was opened
  const bool _heard;
  std::map<std::string, std::shared_ptr<Sheet>> _sheets;
  std::unique_ptr<Song> _song, _nextSong;
  TaskSlot _change;
  int _lastNumber = 0;
};
