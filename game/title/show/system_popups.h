// Popups for a maintenance, an outdated version, a lost connection and a banned account.
#pragma once
#include "game/gui/popup_manager.h"
#include "game/net/base_data_model.h"

// Closed by its button, which makes the caller ask the server again.
class MaintenancePopup : public PopupWindowBase {
  PARTS(Text, title, maintenance)
  PARTS(OrbelButton, reloadButton)

 public:
  void Fill(MaintenanceModel model);

 private:
  void Created() override;
};
std::string MaintenanceText(const MaintenanceModel& model);

// Cannot be closed: the player has to install the new version.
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
