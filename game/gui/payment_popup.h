// The window of the store for machines that have none: what is bought, what it costs, and three ways to go on.
#pragma once
#include "game/gui/popup_manager.h"

class PaymentPopup : public PopupWindowBase {
  PARTS(Text, product, price)
  PARTS(OrbelButton, payButton, askButton)

 public:
  enum class Choice { Pay, AskFamily };
  using Answer = Choice;
  void Fill(std::string productName, int yen);
};
