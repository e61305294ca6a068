#include "game/player/show/user_config_popup.h"

#include <algorithm>

#include "engine/base/format.h"
#include "engine/scene/touch_router.h"
#include "game/assets/sound_manager.h"
#include "game/gui/popup_samples.h"
#include "game/player/user_manager.h"
#include "game/player/volumes.h"

// Whole percent, cut. 53 % as a share lies a hair below it, and must come back as 53.
static int Percent(float volume) { return int(std::clamp(volume * 100 + 0.001f, 0.0f, 100.0f)); }

void UserConfigPopup::Created() {
  auto& user = App::Get<UserManager>();
  const ConfigModel& config = user.Config();
  tabs.SetTexts({"ゲーム", "サウンド", "お知らせ"});
  tabs.Index.Listen(this, [this](int tab) {
    Node* const contents[] = {&contentEnv, &contentSound, &contentNotice};
    for (int i = 0; i < 3; ++i) contents[i]->Show(i == tab);
  });

  envQualityRadio.SetTexts({"かるい", "きれい"});
  envQualityRadio.Index = config.GameQuality;
  envTextSpeedRadio.SetTexts({"ゆっくり", "ふつう", "はやい"});
  envTextSpeedRadio.Index = config.AdvTextSpeed;
  envVoiceDownload.On = config.IsVoiceDownload;

  BindVolume(soundBgmSlider, soundBgmVolLabel, user.BgmVolume());
  BindVolume(soundSeSlider, soundSeVolLabel, user.SeVolume());
  BindVolume(soundVoiceSlider, soundVoiceVolLabel, user.VoiceVolume());
  // A sample, since nothing else sounds here.
  auto& sound = App::Get<SoundManager>();
  soundSeSlider.LetGo.Listen(this, [&sound] { sound.PlaySe(SeType::GET); });
  soundVoiceSlider.LetGo.Listen(this, [&sound] { sound.Say(sound.PlayBuiltInVoice(VoiceType::TITLE)); });
  soundMute.On = IsMuted();
  soundMute.On.Listen(this, Mute);

  noticeOfficial.On = config.IsReceiveOfficialNotice;
  noticeStamina.On = config.IsReceiveCreditNotice;
  noticeEvent.On = config.IsReceiveEventNotice;
  _chosen = Chosen();
}

void UserConfigPopup::Frame(float) {
  const bool isMoving = App::Get<TouchRouter>().IsTouched() && !IsClosing();
  if (isMoving || Chosen() == _chosen) return;
  _chosen = Chosen();
  App::Get<UserManager>().ChangeConfig(_chosen);
}

void UserConfigPopup::BindVolume(Slider& slider, Text& label, Value<float>& volume) {
  slider.Value = volume.Get();
  slider.Value.Listen(this, [&label, &volume](float share) {
    volume = share;
    label.Set(Format("{0}%", Percent(share)));
  });
}

ConfigModel UserConfigPopup::Chosen() const {
  return {.GameQuality = envQualityRadio.Index,
          .AdvTextSpeed = envTextSpeedRadio.Index,
          .IsVoiceDownload = envVoiceDownload.On,
          .VoiceVolume = Percent(soundVoiceSlider.Value),
          .BgmVolume = Percent(soundBgmSlider.Value),
          .SeVolume = Percent(soundSeSlider.Value),
          .IsReceiveOfficialNotice = noticeOfficial.On,
          .IsReceiveCreditNotice = noticeStamina.On,
          .IsReceiveEventNotice = noticeEvent.On};
}

extern constexpr PopupSamples UserConfigSamples = {
    {"UserConfigPopup", [](PopupManager& by) { by.Run(Open<UserConfigPopup>()); }, true}};
