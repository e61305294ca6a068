// The home screen.
#pragma once
#include "engine/ui/text.h"
#include "game/gui/orbel_button.h"
#include "game/gui/scene_view.h"

class MypageView : public BaseSceneView {
  PARTS(Text, userName, level, gold, gem)
  PARTS(OrbelButton, titleButton)

 public:
  Task<> Initialize() override;
  bool BackScene() override { return true; }

 private:
  void ShowPlayer();
};
