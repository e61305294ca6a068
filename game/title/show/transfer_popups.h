// Popups for moving an account: its id and password are prepared from the home screen, and entered at the title of the
// new device.
#pragma once
#include "engine/ui/input_field.h"
#include "game/gui/popup_manager.h"
#include "game/title/account_transfer.h"

class DataTransferSelectPopup : public PopupWindowBase {
  PARTS(OrbelButton, normalButton, passportButton)
  PARTS(Node, linked)

 public:
  void Fill(bool isFromTitle);

 private:
  void ShowLink();
  Task<> ChangeLink();
};

// The id and the password of the player's own account.
class DataTransferPreparePopup : public PopupWindowBase {
  PARTS(Text, id, password)
  PARTS(OrbelButton, passwordButton)

 public:
  Task<bool> Fill();  // false when the request failed: the popup does not open

 private:
  void ShowState(const AccountTransferCheckResponseModel& state);
  Task<> SetPassword();
};

class DataTransferPrepareInputPopup : public PopupWindowBase {
  PARTS(InputField, passwordField, confirmField)
  PARTS(OrbelButton, confirmButton)
  void Created() override;
  Task<> SetPassword();

 public:
  using Answer = AccountTransferPrepareResponseModel;
};

class DataTransferPrepareCompletedPopup : public PopupWindowBase {
  PARTS(Text, id, password)

 public:
  void Fill(AccountTransferPrepareResponseModel prepared);
};

class DataTransferPreviewPopup : public PopupWindowBase {
  PARTS(InputField, idField, passwordField)
  PARTS(OrbelButton, okButton)
  void Created() override;
  Task<> TakeOver();
};

// Shows the owner of the account before it is taken over.
class DataTransferPreviewConfirmPopup : public PopupWindowBase {
  PARTS(Text, playerName, level, displayId, passwordNote)
  PARTS(OrbelButton, okButton)

 public:
  using Answer = bool;
  void Fill(AccountTransferPreviewResponseModel account, bool isByPassport = false);
};

// Signs in with a passport. The answer is its token.
class PassportPopup : public PopupWindowBase {
  PARTS(InputField, nameField, passwordField)
  PARTS(OrbelButton, newButton, okButton)
  void Created() override;
  Task<> SignIn(bool isNew);

 public:
  using Answer = std::string;
};
