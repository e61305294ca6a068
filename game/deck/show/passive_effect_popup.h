// What the members of a team do for each other.
#pragma once
#include "engine/ui/list.h"
#include "game/character/passive_effects.h"
#include "game/gui/popup_manager.h"
#include "game/icons/character_icon.h"

class PassiveEffectView : public Node {
 public:
  PARTS(CharacterIcon, icon)
  PARTS(Image, passiveEffectIcon)
  PARTS(Text, passiveEffectName, effectName, effectDescription)
};

class PassiveEffectPopup : public PopupWindowBase {
  PARTS(Text, warning)
  PARTS(List, listView)

 public:
  void Fill(const std::vector<UpdatedCharacterStatusContext>& contexts);
};
