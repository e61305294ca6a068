// Music, effects and voices of the game. The kind of a sound gives the names of its sheet and its cue.
#pragma once
#include "engine/base/task.h"
#include "engine/media/sound.h"
#include "game/assets/sound_types.h"

class SoundManager : public Manager {
 public:
  SoundManager();

  // Volumes from 0 to 1. This device remembers those that the server has accepted.
  void SetBgmVolume(float volume) { _device.Music.SetVolume(volume); }
  void SetSeVolume(float volume) { _device.Effects.SetVolume(volume); }
  void SetVoiceVolume(float volume) { _device.Voices.SetVolume(volume); }
  void SetVolumesFromPrefs();
  void SaveVolumesToPrefs();

  void PlayBgm(const std::string& name);         // fetches it first, if need be; the music before plays on meanwhile
  void PlayBuiltInBgm(const std::string& name);  // came with the program
  void StopBgm();
  void PauseBgm() { _isHushed = true, SettleBgm(); }
  void ResumeBgm() { _isHushed = false, SettleBgm(); }

  void PlaySe(SeType type, bool loop = false);
  void PlaySe(BattleSeType type, const std::string& additional = "");
  void PlayNote(const std::string& instrument, const std::string& note);  // of a staged scene
  int PlaySeForGacha(GachaSeType type);
  void PlayCue(const std::string& cue);  // an effect by its name: SE_COM_GET
  void PlayOverdriveSe(int attackId);    // its own sound, or the one that all overdrives share

  // Outside fights one voice speaks at a time: the next one ends it, and so does another screen.
  void PlayVoice(VoiceType type, int characterId, int patternId);  // fetches it first, if need be
  void Say(int playback);                                          // what has just begun is that voice
  void Hush();

  void PlayVoice(const std::string& sheet, const std::string& cue);
  // At once or not at all: 0 when the voice was not fetched yet.
  int PlayVoiceImmediately(VoiceType type, int characterId, int patternId);
  int PlayBattleVoice(VoiceType type, int attackId);
  int PlayBuiltInVoice(VoiceType type);
  bool IsInstalledVoice(VoiceType type, int characterId, int patternId) const;

  // Gets sheets ready that are to be heard at once. A slow line is not waited for: what is missing then stays silent.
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
  TaskSlot _music, _speech;                   // that are still being fetched
  int _voice = 0;                             // who speaks
  bool _isHushed = false, _isHidden = false;  // the music waits for who paused it, and for the window
};
