// Music, effects and voices. Sounds are cues in sheets, and a sheet is one file. Without a sound device all of it runs
// silently and takes as long.
//
//   auto& sound = App::Get<SoundDevice>();
//   sound.AddSheet("SE", "Sound/SE/SE.acb");
//   sound.Effects.Play("SE", "SE_COM_SELECT");
#pragma once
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

// One of the three: music, effects or voices.
class SoundPlayer {
 public:
  // Music replaces what played before, the others sound together. The same effect twice at one moment is one: it would
  // only be louder.
  enum class Kind { Music, Effects, Voices };
  SoundPlayer(SoundDevice& device, Kind kind) : _device(device), _kind(kind) {}

  // Gives a number for what now plays, or 0 when there is no such cue.
  int Play(const std::string& sheet, const std::string& cue, bool loop = false);
  bool IsPlaying() const;  // what pauses does not play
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
    std::shared_ptr<Mix_Chunk> Sound;  // none: it is music, or nothing is heard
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

// Belongs to an App. When two in one process want to be heard, the first one is.
class SoundDevice : public Manager {
 public:
  SoundDevice();  // heard when the App has a window
  explicit SoundDevice(bool heard);
  ~SoundDevice() override;

  SoundPlayer Music{*this, SoundPlayer::Kind::Music};
  SoundPlayer Effects{*this, SoundPlayer::Kind::Effects}, Voices{*this, SoundPlayer::Kind::Voices};

  // Makes the cues of a file known under the sheet's name. A relative path names a file that came with the program. The
  // first file of a name stays until it is removed. False when there is none or it is damaged.
  bool AddSheet(const std::string& name, const std::filesystem::path& file);
  void RemoveSheet(const std::string& name) { _sheets.erase(name); }  // what plays goes on to its end

  // A sound that is made while it plays, 48000 times a second a left and a right sample. Another thread calls `fill`
  // until the stream goes. Null when nothing is heard.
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

  bool _heard;
  std::map<std::string, std::shared_ptr<Sheet>> _sheets;
  std::unique_ptr<Song> _song, _nextSong;
  TaskSlot _change;
  int _lastNumber = 0;
};
