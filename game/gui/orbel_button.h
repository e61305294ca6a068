// The game's button, with its design and its sound.
#pragma once
#include "engine/ui/button.h"
#include "game/assets/sound_types.h"

class OrbelButton : public Button {
 public:
  SeType ClickSe = SeType::SELECT;

 protected:
  void Click() override;
};
