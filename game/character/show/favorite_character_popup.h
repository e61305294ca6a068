// Asks before another card becomes the favourite, and makes it so. The answer is true once the server agreed.
#pragma once
#include "game/gui/popup_manager.h"
#include "game/icons/character_icon.h"

class FavoriteCharacterPopup : public PopupWindowBase {
  PARTS(Text, title, description)
  PARTS(CharacterIcon, before, after)
  PARTS(OrbelButton, okButton)

 public:
  using Answer = bool;
  void Fill(UserCharacterPtr now, UserCharacterPtr chosen);  // `now` may be missing

 private:
  Task<> Execute(std::string characterCd);
};

// Opens the popup, or tells that the card is the favourite already. True once it has become it.
Task<bool> MakeFavorite(UserCharacterPtr chosen);
