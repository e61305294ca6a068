// The collection: an album with a part for each kind of thing, and what it adds to the game.
#pragma once
#include <set>

#include "game/collection/show/library_pages.h"
#include "game/gui/count_badge.h"
#include "game/gui/page_tab.h"
#include "game/gui/popup_manager.h"

class LibraryPopup : public PopupWindowBase {
  PARTS(Many<PageTab>, tabs)
  PARTS(Many<CountBadge>, badges)
  PARTS(LibCharacter, libCharacter)
  PARTS(LibSecretCharacter, libSecretCharacter)
  PARTS(LibAchievement, libAchievement)
  PARTS(LibTagSkill, libTagSkill)
  PARTS(LibItem, libItem)
  PARTS(LibBonus, libBonus)
  void Created() override;

 public:
  // Does not open when the collection cannot be had.
  Task<bool> Fill(LibraryEnums::Type part);

 private:
  Task<> SwitchTab(LibraryEnums::Type part);
  void ShowPart(LibraryEnums::Type part);
  std::set<LibraryEnums::Type> _opened;
};

Task<> OpenLibrary(LibraryEnums::Type part = LibraryEnums::Type::Card);
