// Shows the sheets with a new stamp one after another, at the first start of a day.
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
  void Dismiss() override { Tap(); }  // Escape and Enter act as a tap
  void Confirm() override { Tap(); }
  void Tap();
  void Next();
  void ShowSheet(const UserLoginBonusModel& bonus);

  LoginBonusManager::Bonuses _loginBonuses;
  std::size_t _next = 0;
  int _shownDay = 0;  // the TotalReceivedDay of the current sheet
};

// Ends when the player has seen all sheets; at once when there is none.
Task<> ShowLoginBonusesIfNeeded();
