// The player's settings. Volumes are heard while they move; the rest counts a moment later: a program may end at any
// time.
#pragma once
#include "engine/ui/gauge.h"
#include "engine/ui/toggle.h"
#include "game/gui/popup_manager.h"
#include "game/player/config_model.h"

class UserConfigPopup : public PopupWindowBase {
  PARTS(Tabs, tabs)
  PARTS(Node, contentEnv, contentSound, contentNotice)
  PARTS(Choice, envQualityRadio, envTextSpeedRadio)
  PARTS(Toggle, envVoiceDownload, soundMute, noticeOfficial, noticeStamina, noticeEvent)
  PARTS(Slider, soundVoiceSlider, soundBgmSlider, soundSeSlider)
  PARTS(Text, soundVoiceVolLabel, soundBgmVolLabel, soundSeVolLabel)

 public:
  using Answer = ConfigModel;
  Task<> Save();

 private:
  void Created() override;
  void BindVolume(Slider& slider, Text& label, Value<float>& volume);
  ConfigModel Chosen() const;
  std::optional<ConfigModel> _saved;  // none while nobody knows what the server has
  Only _saving;
};

// Lets the player change the settings and tells the server what has changed.
Task<> OpenUserConfig();
