// Plays effects over everything else that players see, and keeps those that stay.
#pragma once
#include "engine/scene/app.h"
#include "game/gui/ui_effect.h"

class UIEffectManager : public Manager {
 public:
  // Over the whole screen or over one part of it, as that lies now. Goes on when the effect is over.
  Task<> Play(UIEffectModel effect, Node* over = nullptr);
  // Stays on the node, moves with it and ends with it.
  Ref<UIEffect> Stay(const UIEffectModel& effect, Node& on);

  void ClearAll();
  void HideAll() { ShowAll(false); }
  void DisplayAll() { ShowAll(true); }
  void Reset() override { ClearAll(); }

 private:
  void ShowAll(bool on);
  std::vector<Ref<UIEffect>> _effects;
};
