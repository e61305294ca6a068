// Asks before the guild is asked for help with a panel of a card's sheet.
#pragma once
#include "game/gui/enemy_icon.h"
#include "game/gui/popup_manager.h"
#include "game/icons/character_icon.h"

class GuildRequestConfirmPopup : public PopupWindowBase {
  PARTS(EnemyIcon, icon)
  PARTS(OrbelButton, okButton)

 public:
  using Answer = bool;
  void Fill(UserCharacterPtr card, int sheet, int panel);

 protected:
  void Created() override {
    okButton.OnClick([this] { Reply(true); });
  }
};
