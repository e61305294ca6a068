// Plays effects above all screens and popups, and keeps track of permanent ones.
#pragma once
#include "engine/scene/app.h"
#include "game/gui/ui_effect.h"

class UIEffectManager : public Manager {
 public:
  // Plays over one node's current place or over the whole screen. Waits until the effect has ended.
  Task<> Play(UIEffectModel effect, Node* over = nullptr);
  // Attaches a permanent effect to a node.
  Ref<UIEffect> Stay(const UIEffectModel& effect, Node& on);

  void ClearAll();
  void HideAll() { ShowAll(false); }
  void DisplayAll() { ShowAll(true); }
  void Reset() override { ClearAll(); }

 private:
  void ShowAll(bool on);
  std::vector<Ref<UIEffect>> _effects;
};
