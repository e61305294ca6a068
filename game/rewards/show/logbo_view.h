// The screen of all login bonuses: a tab for each, and the sheet of the chosen one. Those that can still be bought are
// locked.
#pragma once
#include "engine/ui/list.h"
#include "game/core/calendar.h"
#include "game/gui/fighter_view.h"
#include "game/gui/orbel_button.h"
#include "game/gui/scene_view.h"
#include "game/rewards/login_bonus_manager.h"
#include "game/rewards/show/login_bonus_sheet.h"

class LoginBonusTabCell : public Node {
 public:
  PARTS(OrbelButton, button)
  PARTS(Text, remainTimeText)
  PARTS(Node, lockRoot)
};

class LogboView : public BaseSceneView {
  PARTS(Image, backgroundImage)
  PARTS(List, tabs)
  PARTS(FighterView, character)
  PARTS(LoginBonusSheetView, sheetView)
  PARTS(Text, message)

 public:
  Task<> Initialize() override;

 private:
  void ShowRecord() override;
  void ShowBonuses();
  void ShowTabs();
  void DisplaySheet(int loginBonusId);
  void OnAddNewUserLoginBonus(const std::shared_ptr<UserLoginBonusModel>& bonus);

  LoginBonusManager::Bonuses _loginBonuses;
  int _current = -1;
  ShownDay _day;
};
