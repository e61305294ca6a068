// What a player sees first each day: every sheet with a new stamp, one after another.
#pragma once
#include "game/gui/fighter_view.h"
#include "game/gui/popup_manager.h"
#include "game/rewards/login_bonus_manager.h"
#include "game/rewards/show/login_bonus_sheet.h"

class LoginBonusReceiveEffectPopup : public PopupWindowBase {
  PARTS(Image, backgroundImage)
  PARTS(Button, backgroundButton)
  PARTS(OrbelButton, shopButton)
  PARTS(FighterView, character)
  PARTS(Node, speech)
  PARTS(Text, characterText, received)
  PARTS(LoginBonusSheetView, sheetView)
  void Created() override;
  void OnOpen() override { Next(); }
  void Dismiss() override { Tap(); }  // both keys go on, as a tap does
  void Confirm() override { Tap(); }
  void Tap();
  void Next();
  void ShowSheet(const UserLoginBonusModel& bonus);

  LoginBonusManager::Bonuses _loginBonuses;
  std::size_t _next = 0;
  int _shownDay = 0;  // of the sheet
};

// Goes on once the player has seen them all; at once when there is none.
Task<> ShowLoginBonusesIfNeeded();
