// Popups before a purchase: the contents of a product, the confirmation and the player's age.
#pragma once
#include "engine/ui/list.h"
#include "game/enums/shop_enums.h"
#include "game/gui/popup_manager.h"
#include "game/master/shop_rows.h"

// The contents of a product.
class ShopProductDetailPopup : public PopupWindowBase {
  PARTS(Image, thumbnail)
  PARTS(Text, name, description)
  PARTS(List, list)

 public:
  void Fill(const ShopModel* shop);
};

class ShopPurchaseConfirmPopup : public PopupWindowBase {
  PARTS(Image, thumbnail)
  PARTS(Text, name, description, price)
  PARTS(OrbelButton, purchaseButton)

 public:
  using Answer = bool;
  void Fill(const ShopModel* shop);
};

// Asks for the player's age, which limits the expenses in a month.
class ShopAgeConfirmPopup : public PopupWindowBase {
  PARTS(OrbelButton, less16AgeButton, age16To19Button, over20AgeButton)
  void Created() override;

 public:
  using Answer = bool;  // false: the server has not stored it

 private:
  Task<> Choose(ShopEnums::PurchaseAgeLimitType type);
};
