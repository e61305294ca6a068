// An account moves to another device. At home one gets ready for it, at the title one takes the account over.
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
  Task<bool> Fill();  // not at all when the server cannot tell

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

// Whose data would come to this device.
class DataTransferPreviewConfirmPopup : public PopupWindowBase {
  PARTS(Text, playerName, level, displayId)
  PARTS(OrbelButton, okButton)

 public:
  using Answer = bool;
  void Fill(AccountTransferPreviewResponseModel account);
};

// Signs in with a passport. Gives its token.
class PassportPopup : public PopupWindowBase {
  PARTS(InputField, nameField, passwordField)
  PARTS(OrbelButton, newButton, okButton)
  void Created() override;
  Task<> SignIn(bool isNew);

 public:
  using Answer = std::string;
};
