// The player's settings. Volumes are heard while they move; what is chosen counts as soon as the finger has gone.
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

 private:
  void Created() override;
  void Frame(float seconds) override;
  void BindVolume(Slider& slider, Text& label, Value<float>& volume);
  ConfigModel Chosen() const;
  ConfigModel _chosen;
};
