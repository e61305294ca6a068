#include "game/social/show/navi_chara_controller.h"

#include <algorithm>

#include "engine/device/random.h"
#include "game/core/display_texts.h"
#include "game/player/customize_manager.h"
#include "game/player/user_manager.h"
#include "game/tutorial/show/tutorial_view_manager.h"

namespace {
constexpr float IdleSeconds = 10, SpeechSeconds = 6, PauseSeconds = 1, FadeSeconds = 0.3f;
constexpr int LineLength = 11;
}  // namespace

void NaviCharaController::Created() {
  speech.Hide();
  button.OnClick([this] {
    if (!speech.IsShown()) PlayVoice(_scene);
  });
  if (App::Get<UserManager>().GetUser().IsFinishedTutorial()) _alone = PauseSeconds + FadeSeconds;
}

// Hides the navigator while the tutorial's guide speaks.
void NaviCharaController::Frame(float seconds) {
  _alone = App::Get<TutorialViewManager>().IsSpeaking() ? 0 : _alone + seconds;
  Motion.Alpha = std::clamp((_alone - PauseSeconds) / FadeSeconds, 0.0f, 1.0f);
}

void NaviCharaController::LoadNaviChara() {
  const auto& customize = App::Get<CustomizeManager>();
  const CustomizeItemModel* costume = customize.GetSettingItemBy(MiscEnums::CustomizeType::Costume);
  _naviCharaId = customize.GetSettingNaviCharaId();
  Show(_naviCharaId >= 0 && costume);
  if (!IsShown()) return;
  _costumeId = costume->CustomizeItemId;
  chara.Load(std::atoi(costume->AssetName.c_str()));  // its appearance
  _timer = Idle();
}

std::vector<const NaviVoiceModel*> NaviCharaController::LinesFor(MiscEnums::NaviCharaVoiceType scene) const {
  std::vector<const NaviVoiceModel*> lines;
  for (const NaviVoiceModel& line : NaviVoiceModels.Find(_naviCharaId)) {
    const bool fits = line.CustomizeCostume == -1 || line.CustomizeCostume == _costumeId;
    if (fits && line.VoiceScene == scene) lines.push_back(&line);
  }
  return lines;
}

void NaviCharaController::PlayVoice(MiscEnums::NaviCharaVoiceType scene) {
  auto lines = LinesFor(scene);
  if (lines.empty()) lines = LinesFor(MiscEnums::NaviCharaVoiceType::Mypage);
  if (!lines.empty()) _speaking = Speak(PickAtRandom(lines));
  _timer = Idle();
}

Task<> NaviCharaController::Speak(const NaviVoiceModel* line) {
  voiceText.Set(InLines(line->VoiceText, LineLength));
  chara.Play(line->Motion);
  speech.Show();
  speech.Motion = {.Scale = {0, 0}, .Pivot = {0, 1}};
  co_await speech.ScaleTo(1, 0.25f, Ease::OutBack);
  co_await Seconds(SpeechSeconds);
  co_await speech.FadeTo(0, 0.2f);
  speech.Hide();
  chara.Play("wait");
}

Task<> NaviCharaController::Idle() {
  co_await Seconds(IdleSeconds);
  PlayVoice(_scene);
}
