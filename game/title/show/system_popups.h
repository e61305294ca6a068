// What the player reads when the server cannot serve the game: closed, a newer version, no connection, a stopped
// account.
#pragma once
#include "game/gui/popup_manager.h"
#include "game/net/base_data_model.h"

// The answer says that the maintenance is over.
class MaintenancePopup : public PopupWindowBase {
  PARTS(Text, title, maintenance)
  PARTS(OrbelButton, reloadButton)

 public:
  void Fill(MaintenanceModel model);

 private:
  void Created() override;
};
std::string MaintenanceText(const MaintenanceModel& model);

// Stays open: there is nothing to do but to fetch the new version.
class AppVersionPopup : public PopupWindowBase {
  PARTS(Text, title, description)
  PARTS(OrbelButton, toStore)
  void Created() override;
};

// The answer is true to try again, false to go back to the title.
class ConnectionErrorPopup : public PopupWindowBase {
  PARTS(OrbelButton, retryButton, rebootButton)
  void Created() override;

 public:
  using Answer = bool;
};

class AccountBanPopup : public PopupWindowBase {
  PARTS(Text, title, description)
  PARTS(OrbelButton, button)
  void Created() override;
};
