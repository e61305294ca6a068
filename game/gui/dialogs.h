// The common dialogs: something to read, or a question.
#pragma once
#include <string>

#include "game/gui/popup_manager.h"

// Title, message and one button.
class MessagePopup : public PopupWindowBase {
  PARTS(Text, title, message)

 public:
  void Fill(std::string titleText, std::string messageText, std::string button);
  void Fill(std::string titleText, MarkedText messageText, std::string button);
};

// Title, message and two buttons. A tap beside it does not answer.
class ConfirmPopup : public PopupWindowBase {
  PARTS(Text, title, message)
  PARTS(OrbelButton, okButton)

 public:
  using Answer = bool;
  void Fill(std::string titleText, std::string messageText, std::string ok, std::string cancel);

 private:
  void Created() override;
};

// Shows a message and goes on once the player has closed it.
Task<> Tell(std::string title, std::string message, std::string button = "閉じる");
Task<> Tell(std::string title, MarkedText message, std::string button = "閉じる");
// Asks and gives true for the confirming button.
Task<bool> Ask(std::string title, std::string message, std::string ok = "OK", std::string cancel = "キャンセル");
