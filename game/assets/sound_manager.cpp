/*
 * Plays music, effects and voices on the three players of one sound device. A sheet must be added
 * to the device before a cue from it can play, and it comes either from the program's own files or
 * from the files that SoundAssetManager has installed. Functions that may have to download first
 * run as tasks; those for music and speech are kept in _music and _speech, so that a later call
 * can end them before they make a sound. The other functions start at once and stay silent when an
 * installed sheet is missing.
 */
#include "game/assets/sound_manager.h"

#include <algorithm>

#include "engine/base/format.h"
#include "engine/device/store.h"
#include "engine/ui/switched.h"
#include "game/assets/media_asset_manager.h"

namespace {

constexpr const char *Effects = "Sound/SE/SE.acb", *BattleEffects = "Sound/SE/SE_BATTLE.acb",
                     *GachaEffects = "Sound/SE/SE_GACHA.acb";

}  // namespace

SoundManager::SoundManager() : _device(App::Get<SoundDevice>()) {
  SetVolumesFromPrefs();
  App::Get<Switched>().Listen(this, [this](bool isTab) { PlaySe(isTab ? SeType::TAB : SeType::SELECT); });
  // Music stops while the window is minimised. Voices and effects still play, so that the player hears a friend's call
  // or an opponent.
  App::Current().Minimised().Listen(this, [this](bool isHidden) { _isHidden = isHidden, SettleBgm(); });
}

void SoundManager::SetVolumesFromPrefs() {
  const auto& preferences = App::Get<Preferences>();
  SetBgmVolume(preferences.GetFloat("BGM_VOLUME", 0.5f));
  SetSeVolume(preferences.GetFloat("SE_VOLUME", 0.5f));
  SetVoiceVolume(preferences.GetFloat("VOICE_VOLUME", 0.5f));
}

void SoundManager::SaveVolumesToPrefs() {
  // The volumes are read from the players themselves, so what is saved is what can be heard.
  auto& preferences = App::Get<Preferences>();
  preferences.Together([&] {
    preferences.SetFloat("BGM_VOLUME", _device.Music.Volume());
    preferences.SetFloat("SE_VOLUME", _device.Effects.Volume());
    preferences.SetFloat("VOICE_VOLUME", _device.Voices.Volume());
  });
}

// Returns the playback, or 0 when nothing was started: for an empty cue, a missing sheet or one
// that the device cannot load. The last is discarded, so that the next Install downloads it again.
int SoundManager::PlayInstalled(SoundPlayer& player, const std::string& sheet, const std::string& cue, bool loop) {
  auto& files = App::Get<SoundAssetManager>();
  if (cue.empty() || !files.IsInstalled(sheet)) return 0;
  if (!_device.AddSheet(sheet, files.GetInstalledPath(sheet))) {
    files.Discard(sheet);
    return 0;
  }
  return player.Play(sheet, cue, loop);
}

// The file of music that comes with the program.
static std::string BuiltIn(const std::string& name) { return "Sound/BGM/" + name + ".acb"; }

// The name is passed by value because the caller's string may be gone by the end of the download.
// It names both the sheet and the cue.
Task<> SoundManager::FetchAndPlayBgm(std::string name) {
  if (co_await App::Get<SoundAssetManager>().Install(name))
    PlayInstalled(_device.Music, name, name, true);
  else if (_device.AddSheet(name, BuiltIn(name)))  // the download may have failed, for example on a full disk
    _device.Music.Play(name, name, true);
  else
    co_return;
  ResumeBgm();
}

void SoundManager::PlayBgm(const std::string& name) {
  // Ends a pending request even if the wanted music is already playing. If A plays while B is
  // still loading and A is requested again, B must not start later.
  _music.End();
  if (_device.Music.IsPlaying() && _device.Music.CurrentCue() == name) return;
  _music = FetchAndPlayBgm(name);
}

// Does not wait for a download, so the music starts within this call.
void SoundManager::PlayBuiltInBgm(const std::string& name) {
  _music.End();
  if (_device.Music.IsPlaying() && _device.Music.CurrentCue() == name) return;
  _device.AddSheet(name, BuiltIn(name));
  _device.Music.Play(name, name, true);
  ResumeBgm();
}

// There are two independent reasons for silence, and music resumes only when neither holds.
// Restoring the window therefore does not start music that is hushed.
void SoundManager::SettleBgm() { _isHushed || _isHidden ? _device.Music.Pause() : _device.Music.Resume(); }

void SoundManager::StopBgm() {
  // Comes first, or a download that is still running would start its music after the stop.
  _music.End();
  _device.Music.Stop();
}

void SoundManager::PlayCue(const std::string& cue) {
  struct Sheet {
    std::string_view Start;
    const char *Name, *Path;
  };
  constexpr Sheet sheets[] = {
      {"SE_BATTLE", "SE_BATTLE", BattleEffects}, {"SE_GACHA", "SE_GACHA", GachaEffects}, {"", "SE", Effects}};
  // The first match wins, so the special beginnings stand before the empty one. That one matches
  // every cue, so a sheet is always found.
  const auto sheet = std::ranges::find_if(sheets, [&](const Sheet& one) { return cue.starts_with(one.Start); });
  _device.AddSheet(sheet->Name, sheet->Path);
  _device.Effects.Play(sheet->Name, cue);
}

void SoundManager::PlaySe(SeType type, bool loop) {
  if (type == SeType::None) return;
  _device.AddSheet("SE", Effects);
  _device.Effects.Play("SE", ToFileName(type), loop);
}

void SoundManager::PlaySe(BattleSeType type, const std::string& additional) {
  _device.AddSheet("SE_BATTLE", BattleEffects);
  _device.Effects.Play("SE_BATTLE", ToFileName(type, additional));
}

void SoundManager::PlayNote(const std::string& instrument, const std::string& note) {
  _device.AddSheet("SE_STAGE", "Sound/SE/SE_STAGE.acb");
  _device.Effects.Play("SE_STAGE", instrument + "_" + note);
}

// Returns the playback, which the caller can use to stop the sound, or 0 for None.
int SoundManager::PlaySeForGacha(GachaSeType type) {
  if (type == GachaSeType::None) return 0;
  _device.AddSheet("SE_GACHA", GachaEffects);
  return _device.Effects.Play("SE_GACHA", ToFileName(type));
}

// Attack 12 has its own cue, "SE_BATTLE_ATTACK_OVERDRIVE_12", in the sheet "SE_12". When that
// sheet cannot be installed, the common overdrive effect plays instead.
Task<> SoundManager::FetchAndPlayOverdrive(int attackId) {
  const std::string sheet = Format("SE_{0}", attackId);
  if (co_await App::Get<SoundAssetManager>().Install(sheet))
    PlayInstalled(_device.Effects, sheet, Format("SE_BATTLE_ATTACK_OVERDRIVE_{0}", attackId));
  else
    PlaySe(BattleSeType::ATTACK_OVERDRIVE);
}

// The task is not kept in a member, so a later attack does not replace it.
void SoundManager::PlayOverdriveSe(int attackId) { Run(FetchAndPlayOverdrive(attackId)); }

// Keeps the task in _speech, where Hush can end it before the voice starts.
void SoundManager::PlayVoice(VoiceType type, int characterId, int patternId) {
  _speech = FetchAndSay(ToSheetName(type, characterId, patternId), ToFileName(type, characterId, patternId));
}

Task<> SoundManager::FetchAndSay(std::string sheet, std::string cue) {
  if (co_await App::Get<SoundAssetManager>().Install(sheet)) Say(PlayInstalled(_device.Voices, sheet, cue));
}

void SoundManager::Say(int playback) {
  // Stores the new playback and stops the one it replaces, so that one line cuts off the last. A
  // playback of 0 started nothing, so the old voice goes on.
  if (playback != 0) _device.Voices.Stop(std::exchange(_voice, playback));
}

void SoundManager::Hush() {
  // A voice that is still being downloaded must be ended as well, or it would speak after the
  // hush.
  _speech.End();
  _device.Voices.Stop(std::exchange(_voice, 0));
}

// The playback is not stored in _voice, so Hush and the next Say do not stop it.
void SoundManager::PlayVoice(const std::string& sheet, const std::string& cue) {
  PlayInstalled(_device.Voices, sheet, cue);
}

// Never downloads: a voice that came seconds late would no longer fit. Returns 0 when the sheet is
// not installed.
int SoundManager::PlayVoiceImmediately(VoiceType type, int characterId, int patternId) {
  return PlayInstalled(_device.Voices, ToSheetName(type, characterId, patternId),
                       ToFileName(type, characterId, patternId));
}

int SoundManager::PlayBattleVoice(VoiceType type, int attackId) {
  return PlayInstalled(_device.Voices, Format("Voice_{0}", attackId), ToFileName(type, attackId, 0));
}

int SoundManager::PlayBuiltInVoice(VoiceType type) {
  // This sheet comes with the program, so it needs no download. The numbers in its name match the
  // character 1 and pattern 0 below.
  _device.AddSheet("Voice_1_0", "Sound/Voice/Voice_1_0.acb");
  return _device.Voices.Play("Voice_1_0", ToFileName(type, 1, 0));
}

bool SoundManager::IsInstalledVoice(VoiceType type, int characterId, int patternId) const {
  return App::Get<SoundAssetManager>().IsInstalled(ToSheetName(type, characterId, patternId));
}

Task<> SoundManager::BePatient() { co_await Seconds(10, Clock::Real); }

Task<> SoundManager::Download(std::vector<std::string> sheets) {
  // Waits until the sheets are there, but no longer than ten seconds, so that a slow connection
  // does not hold up the caller. Sheets may therefore still be missing afterwards.
  co_await First(App::Get<SoundAssetManager>().InstallAll(std::move(sheets)), BePatient());
}

void SoundManager::StopAllAtoms() {
  // Music has its own reasons to pause, so it goes through PauseBgm, while the other two players
  // are paused directly.
  PauseBgm();
  for (SoundPlayer* player : {&_device.Effects, &_device.Voices}) player->Pause();
}
void SoundManager::ResumeAllAtoms() {
  ResumeBgm();
  for (SoundPlayer* player : {&_device.Effects, &_device.Voices}) player->Resume();
}
