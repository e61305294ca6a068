#include "game/gui/ui_effect_manager.h"

#include "game/core/stage.h"
#include "game/gui/popup_samples.h"

Task<> UIEffectManager::Play(UIEffectModel model, Node* over) {
  const Rect place = (over ? *over : App::Current().Root()).BoxOnScreen();
  const Ref<UIEffect> effect = App::Get<Stage>().Effects.Add<UIEffect>();
  effect->Start(model, place);
  std::erase_if(_effects, [](const auto& one) { return !one; });
  _effects.push_back(effect);
  co_await Until([effect] { return !effect; });
}

Ref<UIEffect> UIEffectManager::Stay(const UIEffectModel& model, Node& on) {
  const Ref<UIEffect> effect = on.Add<UIEffect>();
  effect->Set("float", "1");
  effect->Set("size", "100% 100%");
  effect->Start(model, {});
  std::erase_if(_effects, [](const auto& one) { return !one; });
  _effects.push_back(effect);
  return effect;
}

void UIEffectManager::ClearAll() {
  for (const auto& effect : _effects) {
    if (effect) effect->Destroy();
  }
  _effects.clear();
}

void UIEffectManager::ShowAll(bool on) {
  for (const auto& effect : _effects) {
    if (effect) effect->Show(on);
  }
}

extern constexpr PopupSamples UiEffectSamples = {
    {"UIEffect", [](PopupManager& by) { by.Run(App::Get<UIEffectManager>().Play(UIEffects::FeaturesLiberation)); }}};
