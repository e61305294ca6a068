// The common dialogs: a message and a question.
#pragma once
#include <string>

#include "game/gui/popup_manager.h"

class MessagePopup : public PopupWindowBase {
  PARTS(Text, title, message)

 public:
  void Fill(std::string titleText, std::string messageText, std::string button);
  void Fill(std::string titleText, MarkedText messageText, std::string button);
};

// A tap outside does not close it.
class ConfirmPopup : public PopupWindowBase {
  PARTS(Text, title, message)
  PARTS(OrbelButton, okButton)

 public:
  using Answer = bool;
  void Fill(std::string titleText, std::string messageText, std::string ok, std::string cancel);

 private:
  void Created() override;
};

// Shows a message and waits until the player has closed it.
Task<> Tell(std::string title, std::string message, std::string button = "閉じる");
Task<> Tell(std::string title, MarkedText message, std::string button = "閉じる");
// Asks a question. True when the player taps the `ok` button.
Task<bool> Ask(std::string title, std::string message, std::string ok = "OK", std::string cancel = "キャンセル");
