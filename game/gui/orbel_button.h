// The game's button: a face of one of its designs, a label, and a sound.
#pragma once
#include "engine/ui/button.h"
#include "game/assets/sound_types.h"

class OrbelButton : public Button {
 public:
  SeType ClickSe = SeType::SELECT;

 protected:
  void Click() override;
};
