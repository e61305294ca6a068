// Music, effects and voices of the game. The type of a sound determines its sheet and its cue.
#pragma once
#include "engine/base/task.h"
#include "engine/media/sound.h"
#include "game/assets/sound_types.h"

class SoundManager : public Manager {
 public:
  SoundManager();

  // Volumes from 0 to 1. They are saved on this device once the server has accepted them.
  void SetBgmVolume(float volume) { _device.Music.SetVolume(volume); }
  void SetSeVolume(float volume) { _device.Effects.SetVolume(volume); }
  void SetVoiceVolume(float volume) { _device.Voices.SetVolume(volume); }
  void SetVolumesFromPrefs();
  void SaveVolumesToPrefs();

  void PlayBgm(const std::string& name);         // downloads it if necessary; the old music plays until then
  void PlayBuiltInBgm(const std::string& name);  // for music that comes with the program
  void StopBgm();
  void PauseBgm() { _isHushed = true, SettleBgm(); }
  void ResumeBgm() { _isHushed = false, SettleBgm(); }

  void PlaySe(SeType type, bool loop = false);
  void PlaySe(BattleSeType type, const std::string& additional = "");
  void PlayNote(const std::string& instrument, const std::string& note);  // one note of a staged scene
  int PlaySeForGacha(GachaSeType type);
  void PlayCue(const std::string& cue);  // plays an effect by its cue's name: SE_COM_GET
  void PlayOverdriveSe(int attackId);    // the overdrive's own sound, or the common one

  // Outside of fights only one voice speaks at a time. The next voice or a change of screens ends it.
  void PlayVoice(VoiceType type, int characterId, int patternId);  // downloads it if necessary
  void Say(int playback);                                          // makes this playback the current voice
  void Hush();

  void PlayVoice(const std::string& sheet, const std::string& cue);
  // Plays the voice only if it is installed. Else returns 0.
  int PlayVoiceImmediately(VoiceType type, int characterId, int patternId);
  int PlayBattleVoice(VoiceType type, int attackId);
  int PlayBuiltInVoice(VoiceType type);
  bool IsInstalledVoice(VoiceType type, int characterId, int patternId) const;

  // Downloads sheets that will be played immediately. After a few seconds it gives up, and missing sounds stay silent.
  Task<> Download(std::vector<std::string> sheets);

  void StopAllAtoms();
  void ResumeAllAtoms();

 private:
  int PlayInstalled(SoundPlayer& player, const std::string& sheet, const std::string& cue, bool loop = false);
  Task<> BePatient();
  Task<> FetchAndPlayOverdrive(int attackId);
  Task<> FetchAndPlayBgm(std::string name);
  void SettleBgm();
  Task<> FetchAndSay(std::string sheet, std::string cue);
  SoundDevice& _device;
  TaskSlot _music, _speech;                   // sounds that are still being downloaded
  int _voice = 0;                             // playback of the current voice
  bool _isHushed = false, _isHidden = false;  // music is paused while one of them is true
};
