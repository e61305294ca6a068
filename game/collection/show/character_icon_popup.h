// Cards of the catalogue that something counts for.
#pragma once
#include "engine/ui/list.h"
#include "game/character/show/character_icon.h"
#include "game/gui/popup_manager.h"

class CharacterIconPopup : public PopupWindowBase {
  PARTS(List, characterIconListView)

 public:
  void Fill(std::vector<const CharacterCardModel*> cards);  // none: every card
};
