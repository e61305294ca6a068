// A memory that the player has found by fighting in an unusual way.
#pragma once
#include "game/gui/popup_manager.h"

class SecretCardPopup : public PopupWindowBase {
  PARTS(Image, picture)
  PARTS(Text, name, description)

 public:
  void Fill(int secretCardId);
};
