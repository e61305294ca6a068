// Asks for the amount of a product, and lists the products for which there was no room.
#pragma once
#include "game/collection/exchange_manager.h"
#include "game/gui/popup_manager.h"
#include "game/gui/step_button.h"
#include "game/icons/contentable_icon.h"
#include "game/rewards/show/present_popups.h"

class ExchangeShopConfirmPopup : public PopupWindowBase {
  PARTS(ContentableIcon, contentIcon)
  PARTS(Image, haveItem, spendItem)
  PARTS(Text, description, itemName, currentHave, warning, exchangeUnit, spend, have)
  PARTS(StepButton, addButton, removeButton)
  PARTS(OrbelButton, maxButton, minButton, ok)
  void Created() override;

 public:
  using Answer = std::int64_t;  // units
  void Fill(int shopId, int productId);

 private:
  void Choose(std::int64_t units);
  std::int64_t _units = 1, _most = 1, _medals = 0;
  int _price = 0;
};

// Lists the products that went to the present box.
class ExchangeShopResultPopup : public PresentBoxReceiveResultPopup {};
