#include "engine/media/sound.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <atomic>
#include <cmath>
#include <limits>

#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/media/cue_sheet.h"
#include "engine/scene/app.h"

namespace {

constexpr int MixerChannels = 48, FadeMilliseconds = 250, FadeOutMilliseconds = 30, FadeInMilliseconds = 60;
constexpr float Headroom = 0.5f;  // sounds are mixed at half their volume, so that several together do not clip
constexpr double Endless = std::numeric_limits<double>::infinity();
constexpr double Latency = 0.5;  // the device ends a sound a little later than the clock says
constexpr double OneMoment = 0.05, RemembersSong = 600;
constexpr float SecondsUntilNextTry = 2;  // while there is no device

int MixerVolume(float volume) { return int(std::lround(volume * Headroom * MIX_MAX_VOLUME)); }

// Runs after mixing: restores the full volume, and rounds off what would clip.
void BringToSize(void*, Uint8* bytes, int size) {
  constexpr float knee = 0.75f, rest = 0.98f - knee, full = 32768;
  auto* samples = reinterpret_cast<Sint16*>(bytes);
  for (int i = 0; i < size / 2; ++i) {
    const float sample = float(samples[i]) / full / Headroom, over = std::abs(sample) - knee;
    samples[i] = Sint16(full * (over <= 0 ? sample : std::copysign(knee + rest * std::tanh(over / rest), sample)));
  }
}
double Now() { return App::Current().Now(); }

// Hears SDL's events, on the thread that raises them. `which` is 0 for a device that was not in use.
int NoteLoss(void* isLost, SDL_Event* event) {
  if (event->type == SDL_AUDIODEVICEREMOVED && !event->adevice.iscapture && event->adevice.which != 0)
    *static_cast<std::atomic<bool>*>(isLost) = true;
  return 0;
}

// False when another App in this process plays sound: the mixer is shared, and each would stop the other's sounds.
bool OpenMixer(std::atomic<bool>& isLost) {
  int rate, channels;
  Uint16 format;
  if (Mix_QuerySpec(&rate, &format, &channels) != 0) return false;
  if (SDL_WasInit(SDL_INIT_AUDIO)) SDL_QuitSubSystem(SDL_INIT_AUDIO);  // drops the connection to a server that is gone
  // Decoded sounds outlive the device, so their format stays the same, and SDL converts it for each device.
  if (Mix_OpenAudioDevice(SoundDevice::Rate, AUDIO_S16SYS, 2, 1024, nullptr, 0) != 0) return false;
  isLost = false;
  SDL_AddEventWatch(NoteLoss, &isLost);
  Mix_AllocateChannels(MixerChannels);
  Mix_SetPostMix(BringToSize, nullptr);
  return true;
}

// Without channels, all functions of the closed mixer can still be called, and do nothing.
void CloseMixer(std::atomic<bool>& isLost) {
  SDL_DelEventWatch(NoteLoss, &isLost);
  // Another driver could take the device away from a sound server that is just starting again.
  SDL_SetHint(SDL_HINT_AUDIODRIVER, SDL_GetCurrentAudioDriver());
  Mix_AllocateChannels(0);
  Mix_CloseAudio();
}

// Plays on a free channel, at this volume from the first sample on. Below 0 when all channels are in use.
int PlayOnFreeChannel(Mix_Chunk* sound, bool loop, float volume) {
  const int channel = Mix_GroupAvailable(-1);
  if (channel < 0) return channel;
  Mix_Volume(channel, MixerVolume(volume));
  return Mix_PlayChannel(channel, sound, loop ? -1 : 0);
}

}  // namespace

struct SoundDevice::Sheet {
  struct Entry {
    Cue Of;
    std::shared_ptr<Mix_Chunk> Decoded = {};   // filled when it is first played as an effect or voice
    double Left = -RemembersSong, LeftAt = 0;  // when this music stopped, and at which place in it
  };
  std::map<std::string, Entry> Cues;
};

// A piece of music, decoded while it plays. When it comes back it resumes at its next section: players who change
// screens often would only hear beginnings otherwise.
struct SoundDevice::Song {
  Song(std::shared_ptr<Sheet> sheet, Sheet::Entry& entry, bool loop)
      : Of(std::move(sheet)),
        Entry(entry),
        Music(Mix_LoadMUS_RW(SDL_RWFromConstMem(entry.Of.Sound.data(), int(entry.Of.Sound.size())), 1)),
        Loops(loop) {
    if (!Music) Log::Warn("music cannot be played: {0}", Mix_GetError());
  }
  ~Song() { Mix_FreeMusic(Music); }
  void Start() {
    const auto next = std::ranges::upper_bound(Entry.Of.Sections, float(Entry.LeftAt));
    const bool goesOn = Now() - Entry.Left < RemembersSong && next != Entry.Of.Sections.end();
    const int rises = goesOn ? FadeInMilliseconds : 0;  // fades in, as starting in the middle would click
    if (Music) Mix_FadeInMusicPos(Music, Loops ? -1 : 1, rises, goesOn ? *next - float(rises) / 1000 : 0);
  }
  void Leave() { Entry.Left = Now(), Entry.LeftAt = Music ? Mix_GetMusicPosition(Music) : 0; }
  std::shared_ptr<Sheet> Of;  // owns the bytes that are played
  Sheet::Entry& Entry;
  Mix_Music* Music;
  bool Loops;
};

class SoundDevice::Stream {
 public:
  explicit Stream(Fill fill, float volume) : _fill(std::move(fill)) {
    _channel = PlayOnFreeChannel(&_silence, true, volume);
    if (_channel < 0) return;
    const auto replace = [](int, void* samples, int bytes, void* self) {
      static_cast<Stream*>(self)->_fill(static_cast<std::int16_t*>(samples), std::size_t(bytes) / 4);
    };
    Mix_RegisterEffect(_channel, replace, nullptr, this);
  }
  Stream(const Stream&) = delete;
  ~Stream() {
    if (Mix_GetChunk(_channel) == &_silence) Mix_HaltChannel(_channel);
  }

 private:
  Fill _fill;
  std::vector<Uint8> _nothing = std::vector<Uint8>(Rate / 10 * 4);
  Mix_Chunk _silence{0, _nothing.data(), Uint32(_nothing.size()), MIX_MAX_VOLUME};
  int _channel;
};

// ---- device ----------------------------------------------------------------------------------------------------

SoundDevice::SoundDevice() : SoundDevice(App::Current().Options().Windowed && !App::Current().Options().ByHand) {}
SoundDevice::SoundDevice(bool heard) : _heard(heard && OpenMixer(_isLost)) {
  if (heard && !_heard) Log::Info("no sound: {0}", Mix_GetError());
  Music.SetVolume(Music.Volume());
  if (_heard) Run(KeepOpen());
}

SoundDevice::~SoundDevice() {
  if (_heard) CloseMixer(_isLost);
}

// Opens the mixer again after the sound server has restarted or the device was unplugged. Until there is a device,
// everything runs silently.
Task<> SoundDevice::KeepOpen() {
  for (;;) {
    co_await Until([this] { return _isLost.load(); });
    CloseMixer(_isLost);
    while (!OpenMixer(_isLost)) co_await Seconds(SecondsUntilNextTry, Clock::Real);
    Music.SetVolume(Music.Volume());
    if (_song && !_change.Running()) Change(std::make_unique<Song>(_song->Of, _song->Entry, _song->Loops));
  }
}

bool SoundDevice::AddSheet(const std::string& name, const std::filesystem::path& file) {
  if (_sheets.contains(name)) return true;
  const auto bytes = ReadFile(MediaFolder() / file);
  auto content = bytes ? FromMessagePack<CueSheet>(*bytes) : std::nullopt;
  if (!content) {
    Log::Warn("no sound sheet {0}", file.string());
    return false;
  }
  auto sheet = std::make_shared<Sheet>();
  for (Cue& cue : content->Cues) {
    if (!(cue.Seconds >= 0)) cue.Seconds = 0;  // also replaces NaN
    std::string key = cue.Name;
    sheet->Cues.emplace(std::move(key), Sheet::Entry{std::move(cue)});
  }
  _sheets.emplace(name, std::move(sheet));
  return true;
}

std::shared_ptr<SoundDevice::Stream> SoundDevice::Open(Fill fill) {
  return _heard ? std::make_shared<Stream>(std::move(fill), Effects.Volume()) : nullptr;
}

// A song that stops abruptly clicks, so it fades out before the next one starts.
void SoundDevice::Change(std::unique_ptr<Song> next) {
  _nextSong = std::move(next);
  if (_song) _song->Leave();
  if (Mix_PausedMusic()) Mix_HaltMusic();
  Mix_FadeOutMusic(FadeMilliseconds);
  if (!_change.Running()) _change = FadeOver();
}

Task<> SoundDevice::FadeOver() {
  co_await Until([] { return !Mix_PlayingMusic(); });
  _song = std::move(_nextSong);
  if (_song) _song->Start();
  if (Music._pausedAt >= 0) Mix_PauseMusic();
}

// ---- players ---------------------------------------------------------------------------------------------------

bool SoundPlayer::Playback::Heard() const { return Sound && Channel >= 0 && Mix_GetChunk(Channel) == Sound.get(); }

int SoundPlayer::Play(const std::string& sheetName, const std::string& cueName, bool loop) {
  _currentCue = cueName;
  Resume();
  std::erase_if(_playbacks, [now = Now()](const Playback& one) { return one.Ends + Latency < now; });
  const auto sheet = _device._sheets.find(sheetName);
  if (sheet == _device._sheets.end()) return 0;
  const auto found = sheet->second->Cues.find(cueName);
  if (found == sheet->second->Cues.end()) {
    Log::Warn("sheet {0} has no sound {1}", sheetName, cueName);
    return 0;
  }
  auto& entry = found->second;
  const Cue& cue = entry.Of;
  const auto isSame = [&](const Playback& one) { return one.Of == &cue && Now() - one.Begins < OneMoment; };
  if (const auto same = std::ranges::find_if(_playbacks, isSame); _kind == Kind::Effects && same != _playbacks.end())
    return same->Number;
  Playback playback{++_device._lastNumber, &cue, Now(), loop ? Endless : Now() + cue.Seconds, nullptr, -1};
  if (_kind == Kind::Music) {
    _playbacks.clear();
    if (_device._heard) _device.Change(std::make_unique<SoundDevice::Song>(sheet->second, entry, loop));
  } else if (_device._heard) {
    auto& decoded = entry.Decoded;
    if (!decoded) {
      decoded.reset(Mix_LoadWAV_RW(SDL_RWFromConstMem(cue.Sound.data(), int(cue.Sound.size())), 1), Mix_FreeChunk);
      if (!decoded) Log::Warn("sound {0} cannot be played: {1}", cueName, Mix_GetError());
    }
    playback.Sound = decoded;
    if (decoded) playback.Channel = PlayOnFreeChannel(decoded.get(), loop, _volume);
  }
  _playbacks.push_back(std::move(playback));
  return _playbacks.back().Number;
}

bool SoundPlayer::IsPlaying() const {
  return _pausedAt < 0 && std::ranges::any_of(_playbacks, [](const Playback& one) { return one.Ends > Now(); });
}

bool SoundPlayer::IsPlaying(int playback) const {
  return _pausedAt < 0 &&
         std::ranges::any_of(
             _playbacks, [&](const Playback& one) { return one.Number == playback && one.Ends > Now(); });
}

void SoundPlayer::Pause() {
  if (_pausedAt >= 0) return;
  _pausedAt = Now();
  if (_kind == Kind::Music && _device._heard) Mix_PauseMusic();
  for (const Playback& one : _playbacks) {
    if (one.Heard()) Mix_Pause(one.Channel);
  }
}

void SoundPlayer::Resume() {
  if (_pausedAt < 0) return;
  const double paused = Now() - std::exchange(_pausedAt, -1);
  if (_kind == Kind::Music && _device._heard) Mix_ResumeMusic();
  for (Playback& one : _playbacks) {
    one.Ends += paused;
    if (one.Heard()) Mix_Resume(one.Channel);
  }
}

void SoundPlayer::Stop() {
  if (_kind == Kind::Music && _device._heard) _device.Change(nullptr);
  while (!_playbacks.empty()) Stop(_playbacks.back().Number);
  _pausedAt = -1;
}

void SoundPlayer::Stop(int playback) {
  const auto found = std::ranges::find(_playbacks, playback, &Playback::Number);
  if (found == _playbacks.end()) return;
  // Stopping abruptly clicks, so it fades out. A paused channel would never finish fading.
  if (found->Heard() && Mix_Paused(found->Channel)) Mix_HaltChannel(found->Channel);
  if (found->Heard()) Mix_FadeOutChannel(found->Channel, FadeOutMilliseconds);
  _playbacks.erase(found);
}

void SoundPlayer::SetVolume(float volume) {
  _volume = std::clamp(volume, 0.f, 1.f);
  if (!_device._heard) return;
  if (_kind == Kind::Music) Mix_VolumeMusic(MixerVolume(_volume));
  for (const Playback& one : _playbacks) {
    if (one.Heard()) Mix_Volume(one.Channel, MixerVolume(_volume));
  }
}
