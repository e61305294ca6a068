// Cards of the catalogue that something counts for.
#pragma once
#include "engine/ui/list.h"
#include "game/gui/popup_manager.h"
#include "game/icons/character_icon.h"

class CharacterIconPopup : public PopupWindowBase {
  PARTS(List, characterIconListView)

 public:
  void Fill(std::vector<const CharacterCardModel*> cards);  // none: every card
};
