#include "game/player/volumes.h"

#include "engine/device/store.h"
#include "game/assets/sound_manager.h"
#include "game/player/user_manager.h"

static constexpr const char* MutedKey = "SOUND_MUTED";

bool IsMuted() { return App::Get<Preferences>().GetInt(MutedKey) != 0; }

// Until the account's settings are known, the volumes are those that were heard last on this device.
void BindVolumes(UserManager& user) {
  auto& sound = App::Get<SoundManager>();
  user.BgmVolume().Listen(&user, [&sound](float volume) { sound.SetBgmVolume(IsMuted() ? 0 : volume); });
  user.SeVolume().Listen(&user, [&sound](float volume) { sound.SetSeVolume(IsMuted() ? 0 : volume); });
  user.VoiceVolume().Listen(&user, [&sound](float volume) { sound.SetVoiceVolume(IsMuted() ? 0 : volume); });
  sound.SetVolumesFromPrefs();
}

void Mute(bool isMuted) {
  if (isMuted == IsMuted()) return;
  App::Get<Preferences>().SetInt(MutedKey, isMuted);
  auto& user = App::Get<UserManager>();
  auto& sound = App::Get<SoundManager>();
  sound.SetBgmVolume(isMuted ? 0 : user.BgmVolume().Get());
  sound.SetSeVolume(isMuted ? 0 : user.SeVolume().Get());
  sound.SetVoiceVolume(isMuted ? 0 : user.VoiceVolume().Get());
  sound.SaveVolumesToPrefs();
}
