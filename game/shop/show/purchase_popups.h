// The questions around a purchase: what is in it, whether the player wants it, and how old the player is.
#pragma once
#include "engine/ui/list.h"
#include "game/enums/shop_enums.h"
#include "game/gui/popup_manager.h"
#include "game/master/shop_rows.h"

// What a product contains.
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

// Whoever is younger may spend less in a month.
class ShopAgeConfirmPopup : public PopupWindowBase {
  PARTS(OrbelButton, less16AgeButton, age16To19Button, over20AgeButton)
  void Created() override;

 public:
  using Answer = bool;  // false: the server does not know it

 private:
  Task<> Choose(ShopEnums::PurchaseAgeLimitType type);
};
